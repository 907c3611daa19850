#pragma once

namespace net {

// Writes what went wrong with a socket to the log.
class SocketLog {
public:
    // `error` is the system's number; 0: the other side closed the connection.
    static void error(int descriptor, const char* call, int error);
};

} // namespace net
