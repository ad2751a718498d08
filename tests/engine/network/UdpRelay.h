#pragma once
#include "engine/device/Descriptor.h"

#include <arpa/inet.h>
#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <random>
#include <string>
#include <string_view>
#include <system_error>

/// Stands between one client and a server on loopback, and keeps every datagram that it passes on. It can be as slow
/// and as lossy as a home's line.
class UdpRelay {
public:
    /// Any address that begins with 127 is this machine's.
    explicit UdpRelay(std::uint16_t serverPort, const char* ownAddress = "127.0.0.1")
        : server(AddressOf("127.0.0.1", serverPort)), own(AddressOf(ownAddress, 0)) {}

    /// Where the client connects.
    std::uint16_t Port() const { return inside.number; }

    /// From now on the server sees the client at another port, as when a phone changes its network.
    void MoveToAnotherPort() { outside.emplace(own); }

    /// Passes on what is due by `now`, in seconds of the test's own clock.
    void Forward(double now = 0) {
        while (Receive(inside, now) || Receive(*outside, now)) {
        }
        for (auto next = underWay.begin(); next != underWay.end() && next->first <= now; next = underWay.erase(next)) {
            const auto& [isForClient, datagram] = next->second;
            isForClient ? SendToClient(datagram) : SendToServer(datagram);
        }
    }

    void SendToServer(std::string_view datagram) { outside->Send(server, datagram); }

    int losesOneIn = 0;
    bool isBroken = false;         // loses all
    double delay = 0;              // seconds, one way
    double jitter = 0;             // and up to so much more
    std::string overheard;         // of both directions
    std::size_t bytesToClient = 0; // with all headers

private:
    struct Socket {
        explicit Socket(sockaddr_in at) : file(socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
            socklen_t size = sizeof at;
            auto* name = reinterpret_cast<sockaddr*>(&at);
            if (bind(file, name, size) != 0 || getsockname(file, name, &size) != 0)
                throw std::system_error(errno, std::generic_category(), "the relay gets no port");
            number = ntohs(at.sin_port);
        }
        void Send(const sockaddr_in& to, std::string_view datagram) {
            sendto(file, datagram.data(), datagram.size(), 0, reinterpret_cast<const sockaddr*>(&to), sizeof to);
        }

        engine::Descriptor file;
        std::uint16_t number = 0;
    };

    static sockaddr_in AddressOf(const char* host, std::uint16_t number) {
        return {.sin_family = AF_INET, .sin_port = htons(number), .sin_addr = {inet_addr(host)}};
    }

    /// False when there is no more.
    bool Receive(Socket& side, double now) {
        std::array<char, 4096> buffer{};
        sockaddr_in from{};
        socklen_t size = sizeof from;
        auto* name = reinterpret_cast<sockaddr*>(&from);
        const ssize_t count = recvfrom(side.file, buffer.data(), buffer.size(), 0, name, &size);
        if (count < 0) return false;
        // A server of another test may still say goodbye to who had this port before.
        if (&side != &inside && from.sin_port != server.sin_port) return true;
        const std::string datagram(buffer.data(), count);
        overheard += datagram;
        if (&side == &inside) client = from;
        if (isBroken || (losesOneIn > 0 && random() % losesOneIn == 0)) return true;
        const double due = now + delay + jitter * static_cast<double>(random() % 1000) / 1000;
        underWay.emplace(due, std::pair(&side != &inside, datagram));
        return true;
    }

    void SendToClient(std::string_view datagram) {
        constexpr std::size_t headersOfIpAndUdp = 20 + 8;
        bytesToClient += headersOfIpAndUdp + datagram.size();
        inside.Send(client, datagram);
    }

    sockaddr_in server, own, client{};
    Socket inside{own};
    std::optional<Socket> outside{own};
    std::multimap<double, std::pair<bool, std::string>> underWay; // by the time when it is due; true for the client
    std::minstd_rand random;
};
