#include "practice/LineServer.h"

#include <arpa/inet.h>
#include <poll.h>
#include <stdexcept>
#include <sys/socket.h>
#include <unistd.h>
#include <utility>
#include <vector>

namespace practice {

LineServer::LineServer(unsigned short port)
    : listener_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
{
    const int yes = 1;
    setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(port);
    auto* const any = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (bind(listener_, any, size) != 0 || listen(listener_, SOMAXCONN) != 0
        || getsockname(listener_, any, &size) != 0) {
        close(listener_);
        throw std::runtime_error("cannot listen on port " + std::to_string(port));
    }
    port_ = ntohs(address.sin_port);
}

LineServer::~LineServer()
{
    dropAll();
    close(listener_);
}

void LineServer::serve(int milliseconds)
{
    std::vector<pollfd> polled = { { listener_, POLLIN, 0 } };
    for (const auto& [client, begun] : clients_)
        polled.push_back({ client, POLLIN, 0 });
    if (poll(polled.data(), polled.size(), milliseconds) <= 0)
        return;
    if (polled.front().revents)
        clients_[accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC)];
    for (const pollfd& each : polled)
        if (each.fd != listener_ && each.revents && clients_.contains(each.fd) && !read(each.fd)) {
            close(each.fd);
            clients_.erase(each.fd);
        }
}

// False when the client has gone.
bool LineServer::read(int client)
{
    char bytes[4096];
    const ssize_t length = recv(client, bytes, sizeof bytes, 0);
    if (length <= 0)
        return false;
    std::string& begun = clients_[client];
    begun.append(bytes, static_cast<std::size_t>(length));
    for (std::size_t end; (end = begun.find('\n')) != begun.npos;) {
        const std::string line = begun.substr(0, end + 1);
        begun.erase(0, end + 1);
        if (onLine)
            onLine(client, line);
        if (!clients_.contains(client))
            return true; // dropped in answer to its line
    }
    return true;
}

void LineServer::send(int client, std::string_view bytes)
{
    while (!bytes.empty()) {
        const ssize_t sent = ::send(client, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (sent <= 0)
            return;
        bytes.remove_prefix(static_cast<std::size_t>(sent));
    }
}

void LineServer::sendToAll(std::string_view bytes)
{
    for (const auto& [client, begun] : clients_)
        send(client, bytes);
}

void LineServer::dropAll()
{
    for (const auto& [client, begun] : std::exchange(clients_, {}))
        close(client);
}

} // namespace practice
