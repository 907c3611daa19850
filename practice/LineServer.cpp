/*
 * Serves line-based clients on the loopback interface from a single poll() loop. Each call of
 * serve() sends what is left over, reads, passes finished lines to onLine, drops clients that have
 * gone and takes in new ones at the end. The map of clients holds the unfinished input and unsent
 * output by descriptor. Callbacks may send or drop in the middle of this, so the code checks again
 * whether a client is still there after calling out.
 */
#include "practice/LineServer.h"

#include <arpa/inet.h>
#include <cerrno>
#include <poll.h>
#include <stdexcept>
#include <sys/socket.h>
#include <unistd.h>
#include <vector>

namespace practice {

namespace {

constexpr std::size_t longestLine = 1 << 20;
constexpr std::size_t mostUnsent = 1 << 24;

// To be asked right after the failed call, before another one changes errno.
bool mayTryAgain()
{
    return errno == EAGAIN || errno == EWOULDBLOCK || errno == EINTR;
}

} // namespace

LineServer::LineServer(unsigned short port)
    : listener_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0))
{
    const int yes = 1;
    setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(port);
    auto* const any = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    // A socket that could not be created fails here, too, in bind(). getsockname() fills in the
    // port that the system chose for port 0.
    if (bind(listener_, any, size) != 0 || listen(listener_, SOMAXCONN) != 0
        || getsockname(listener_, any, &size) != 0) {
        // The destructor does not run when the constructor throws.
        close(listener_);
        throw std::runtime_error("cannot listen on port " + std::to_string(port));
    }
    port_ = ntohs(address.sin_port);
}

LineServer::~LineServer()
{
    // The owner may be half destroyed by now and is not to be called.
    onGone = nullptr;
    dropAll();
    close(listener_);
}

void LineServer::serve(int milliseconds)
{
    std::vector<pollfd> polled = { { listener_, POLLIN, 0 } };
    // POLLOUT is asked for only while something is unsent; a socket is writable nearly all the
    // time, and poll() would return at once.
    for (const auto& [client, talk] : clients_)
        polled.push_back({ client, static_cast<short>(talk.unsent.empty() ? POLLIN : POLLIN | POLLOUT), 0 });
    if (poll(polled.data(), polled.size(), milliseconds) <= 0)
        return;
    for (const pollfd& each : polled) {
        // A callback for an earlier client may have dropped this one.
        if (each.fd == listener_ || !each.revents || !clients_.contains(each.fd))
            continue;
        // A hang-up or an error goes to read() as well, where recv() reports it.
        const bool isThere =
            (!(each.revents & POLLOUT) || flush(each.fd)) && (!(each.revents & ~POLLOUT) || read(each.fd));
        if (!isThere)
            drop(each.fd);
    }
    // Comes after the loop, as a new client may get the number of a descriptor closed in it and
    // would be taken for the old one.
    if (polled.front().revents)
        accept();
}

void LineServer::accept()
{
    const int client = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
    if (client >= 0)
        clients_[client];
}

// False when the client has gone.
bool LineServer::read(int client)
{
    char bytes[4096];
    const ssize_t length = recv(client, bytes, sizeof bytes, 0);
    if (length < 0)
        return mayTryAgain();
    if (length == 0)
        return false;
    std::string& begun = clients_[client].begun;
    begun.append(bytes, static_cast<std::size_t>(length));
    for (std::size_t end; (end = begun.find('\n')) != begun.npos;) {
        // The line is cut off before the callback: "ab\ncd" hands on "ab\n" and leaves "cd". If
        // the callback drops this client, `begun` is gone with it, hence the check below.
        const std::string line = begun.substr(0, end + 1);
        begun.erase(0, end + 1);
        if (onLine)
            onLine(client, line);
        if (!clients_.contains(client))
            return true; // dropped in answer to its line
    }
    return begun.size() <= longestLine;
}

void LineServer::send(int client, std::string_view bytes)
{
    const auto found = clients_.find(client);
    if (found == clients_.end())
        return;
    found->second.unsent += bytes;
    // Dropping here would erase from the map while sendToAll() walks through it.
    if (!flush(client))
        shutdown(client, SHUT_RDWR); // the next look at its socket drops it
}

// False when the client has gone or lets everything lie.
bool LineServer::flush(int client)
{
    std::string& unsent = clients_[client].unsent;
    while (!unsent.empty()) {
        // Without MSG_NOSIGNAL, writing to a closed connection would raise SIGPIPE, which ends the
        // process by default.
        const ssize_t sent = ::send(client, unsent.data(), unsent.size(), MSG_NOSIGNAL);
        if (sent < 0)
            return mayTryAgain() && unsent.size() <= mostUnsent;
        unsent.erase(0, static_cast<std::size_t>(sent));
    }
    return true;
}

void LineServer::sendToAll(std::string_view bytes)
{
    for (const auto& [client, talk] : clients_)
        send(client, bytes);
}

void LineServer::drop(int client)
{
    // Erased before the callback, so that a second drop() finds nothing and the descriptor is
    // closed once.
    if (clients_.erase(client) == 0)
        return;
    close(client);
    if (onGone)
        onGone(client);
}

void LineServer::dropAll()
{
    // Starts from the beginning each time, because onGone may drop others.
    while (!clients_.empty())
        drop(clients_.begin()->first);
}

} // namespace practice
