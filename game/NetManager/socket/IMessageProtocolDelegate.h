#pragma once

// Hears of the connections, on the socket thread.
class IMessageProtocolDelegate {
public:
    virtual ~IMessageProtocolDelegate() = default;
    virtual void onConnectSuccess(unsigned connection) = 0;
    virtual void onConnectFail(unsigned connection) = 0;
    virtual void onConnectBroken(unsigned connection) = 0;
    virtual void onReconnectSuccess(unsigned connection) = 0;
};
