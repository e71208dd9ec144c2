#pragma once
#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>

namespace engine {

/// A bare socket on this machine, to say what no honest peer would say.
class RawPeer {
  public:
    /// Each machine is another address of this one.
    static RawPeer ConnectTo(uint16_t port, uint32_t machine = 0) {
        RawPeer peer;
        sockaddr_in own = End(0), end = End(port);
        own.sin_addr.s_addr = htonl(INADDR_LOOPBACK + machine);
        if (bind(peer.socket_, reinterpret_cast<sockaddr*>(&own), sizeof(own)) != 0) ADD_FAILURE() << "bind";
        if (connect(peer.socket_, reinterpret_cast<sockaddr*>(&end), sizeof(end)) != 0) ADD_FAILURE() << "connect";
        return peer;
    }
    /// Takes the place of a server; Accept gives its next client.
    static RawPeer Listen() {
        RawPeer peer;
        sockaddr_in end = End(0);
        socklen_t size = sizeof(end);
        if (bind(peer.socket_, reinterpret_cast<sockaddr*>(&end), size) != 0) ADD_FAILURE() << "bind";
        listen(peer.socket_, 8);
        getsockname(peer.socket_, reinterpret_cast<sockaddr*>(&end), &size);
        peer.port = ntohs(end.sin_port);
        return peer;
    }
    RawPeer Accept() const { return RawPeer(accept(socket_, nullptr, nullptr)); }

    RawPeer(RawPeer&& other) noexcept : port(other.port), socket_(std::exchange(other.socket_, -1)) {}
    ~RawPeer() {
        if (socket_ >= 0) close(socket_);
    }

    void Say(const std::string& bytes) const {
        if (send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL) < 0) return;  // it may have hung up already
    }
    /// Waits until the other side has gone; whether the line broke instead of being closed.
    bool IsBroken() const {
        char byte;
        ssize_t count;
        while ((count = recv(socket_, &byte, 1, 0)) > 0) {
        }
        return count < 0 && errno == ECONNRESET;
    }
    /// What comes until nothing has come for that long.
    std::string Hear(int quietMilliseconds) const {
        std::string heard;
        pollfd ready{socket_, POLLIN, 0};
        char buffer[4096];
        while (poll(&ready, 1, quietMilliseconds) > 0) {
            ssize_t count = recv(socket_, buffer, sizeof(buffer), 0);
            if (count <= 0) break;
            heard.append(buffer, static_cast<size_t>(count));
        }
        return heard;
    }
    /// What comes until this is among it; less when the other side has gone or says nothing for a minute.
    std::string HearUntil(const std::string& wanted) const {
        std::string heard;
        char buffer[4096];
        for (pollfd ready{socket_, POLLIN, 0}; heard.find(wanted) == std::string::npos;) {
            const ssize_t count = poll(&ready, 1, 60'000) > 0 ? recv(socket_, buffer, sizeof(buffer), 0) : 0;
            if (count <= 0) break;
            heard.append(buffer, static_cast<size_t>(count));
        }
        return heard;
    }
    /// It has nothing more to say.
    void Finish() const { shutdown(socket_, SHUT_WR); }
    /// Both sides begin with the same bytes.
    std::string Greet() const {
        std::string greeting(8, 0);
        if (recv(socket_, greeting.data(), greeting.size(), MSG_WAITALL) != 8) ADD_FAILURE() << "no greeting";
        Say(greeting);
        return greeting;
    }

    uint16_t port = 0;

  private:
    RawPeer() : socket_(socket(AF_INET, SOCK_STREAM, 0)) {}
    explicit RawPeer(int socket) : socket_(socket) {}
    static sockaddr_in End(uint16_t port) {
        sockaddr_in end{};
        end.sin_family = AF_INET;
        end.sin_port = htons(port);
        end.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        return end;
    }

    int socket_;
};

}  // namespace engine
