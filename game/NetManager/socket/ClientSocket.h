#pragma once

#include "engine/base/Log.h"
#include "game/NetManager/socket/LineReader.h"
#include "game/NetManager/socket/TcpSocket.h"

namespace net {

// The connection to one of the servers. It waits in the state New until the socket thread opens it.
struct ClientSocket : TcpSocket {
    ClientSocket(std::string ip, unsigned short port, int retry)
        : TcpSocket(retry)
        , ip(std::move(ip))
        , port(port)
    {
        engine::log(engine::LogLevel::Information, "ClientSocket::ClientSocket()");
    }
    ~ClientSocket() { engine::log(engine::LogLevel::Information, "ClientSocket::~ClientSocket()"); }

    const std::string ip;
    const unsigned short port;
    LineReader lines;
    bool connected = false; // since it was told so, until it is told that it broke
};

} // namespace net
