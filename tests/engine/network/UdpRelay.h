#pragma once
#include "engine/device/Descriptor.h"

#include <arpa/inet.h>
#include <array>
#include <cstdint>
#include <random>
#include <string>
#include <string_view>
#include <system_error>

/// Stands between one client and a server on loopback, and keeps every datagram that it passes on.
class UdpRelay {
public:
    /// Any address that begins with 127 is this machine's.
    explicit UdpRelay(std::uint16_t serverPort, const char* ownAddress = "127.0.0.1")
        : server(AddressOf("127.0.0.1", serverPort)), own(AddressOf(ownAddress, 0)) {
        socklen_t size = sizeof own;
        auto* name = reinterpret_cast<sockaddr*>(&own);
        if (bind(port, name, size) != 0 || getsockname(port, name, &size) != 0)
            throw std::system_error(errno, std::generic_category(), "the relay gets no port");
    }

    /// Where the client connects.
    std::uint16_t Port() const { return ntohs(own.sin_port); }

    void Forward() {
        std::array<char, 4096> buffer{};
        sockaddr_in from{};
        socklen_t size = sizeof from;
        while (true) {
            ssize_t count = recvfrom(port, buffer.data(), buffer.size(), 0, reinterpret_cast<sockaddr*>(&from), &size);
            if (count < 0) return;
            const std::string_view datagram(buffer.data(), count);
            overheard += datagram;
            if (losesOneIn > 0 && random() % losesOneIn == 0) continue;
            if (from.sin_port == server.sin_port) {
                bytesToClient += headersOfIpAndUdp + datagram.size();
                Send(client, datagram);
            } else {
                client = from;
                SendToServer(datagram);
            }
        }
    }

    void SendToServer(std::string_view datagram) { Send(server, datagram); }

    int losesOneIn = 0;
    std::string overheard;         // of both directions
    std::size_t bytesToClient = 0; // with all headers

private:
    static constexpr std::size_t headersOfIpAndUdp = 20 + 8;

    static sockaddr_in AddressOf(const char* host, std::uint16_t number) {
        return {.sin_family = AF_INET, .sin_port = htons(number), .sin_addr = {inet_addr(host)}};
    }
    void Send(const sockaddr_in& to, std::string_view datagram) {
        sendto(port, datagram.data(), datagram.size(), 0, reinterpret_cast<const sockaddr*>(&to), sizeof to);
    }

    engine::Descriptor port{socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)};
    sockaddr_in server, own, client{};
    std::minstd_rand random;
};
