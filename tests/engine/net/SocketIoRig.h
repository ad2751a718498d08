/*
 * Listens on a free loopback port and hands the test each request of the client as a Line, which
 * is answered as plain HTTP or goes on as a WebSocket. NextRequest accepts connections until one
 * fits and leaves the others in waiting, so the test may ask for requests in another order than
 * they arrive. It blocks without running frames; of the methods here, RunUntil is the one that
 * moves the app's loop. NextPost finds its request by the session id s1, which the client must
 * have got from Handshake.
 */
#pragma once
#include "engine/device/Descriptor.h"
#include "engine/net/WebSocketFrames.h"
#include "tests/AppRig.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <thread>

/// An app in real time, and a Socket.IO server that the test plays by hand, request by request. What doesn't come
/// within seconds fails the test.
///
///     auto& poll = rig.NextPoll();
///     poll.Answer(rig.Handshake());
struct SocketIoRig : CaughtLog {
    /// One request on a connection of its own.
    struct Line {
        explicit Line(int socket) : socket(socket) {
            const int on = 1;
            setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
            while (head.find("\r\n\r\n") == head.npos) head += Read();
            // The last Read may have brought the start of the body along. Without a
            // Content-Length, atoi makes 0 of the empty text and nothing more is awaited.
            body = head.substr(head.find("\r\n\r\n") + 4);
            while (std::ssize(body) < std::atoi(Header("Content-Length").c_str())) body += Read();
        }

        // Upper and lower case must match. The line break in front keeps a name from matching the
        // end of a longer one. The 4 covers that break and the ": ", so the value of
        // "Content-Length" starts 18 characters after at.
        std::string Header(const std::string& name) const {
            const std::size_t at = head.find("\r\n" + name + ": ");
            const std::size_t start = at + name.size() + 4;
            return at == head.npos ? "" : head.substr(start, head.find('\r', start) - start);
        }
        void Answer(const std::string& text, int status = 200) {
            Write(fmt::format("HTTP/1.1 {} X\r\nConnection: close\r\nContent-Length: {}\r\n\r\n{}", status, text.size(),
                              text));
        }

        // As a WebSocket
        void Accept() {
            Write(fmt::format("HTTP/1.1 101 X\r\nSec-WebSocket-Accept: {}\r\n\r\n",
                              engine::WebSocketFrames::AcceptFor(Header("Sec-WebSocket-Key"))));
        }
        void Send(const std::string& packet) {
            frames.Send(packet);
            Write(std::exchange(frames.output, {}));
        }
        // One Read may bring part of a packet or several at once; those left over stay in packets
        // for the next call.
        std::string NextPacket() {
            while (packets.empty()) std::ranges::move(frames.Receive(Read()), std::back_inserter(packets));
            std::string packet = packets.front();
            packets.pop_front();
            return packet;
        }
        void Cut() { shutdown(socket, SHUT_RDWR); }

        engine::Descriptor socket;
        std::string head, body;

    private:
        // Ten seconds of silence, a closed connection and an error all end in the exception, so no
        // loop around Read can hang on a dead client.
        std::string Read() {
            char piece[4096];
            const ssize_t count = HasInput(socket) ? recv(socket, piece, sizeof piece, 0) : 0;
            if (count <= 0) throw std::runtime_error("the client sends nothing more");
            return {piece, static_cast<std::size_t>(count)};
        }
        // Without MSG_NOSIGNAL, writing to a client that has gone would raise SIGPIPE and end the
        // whole test process.
        void Write(const std::string& bytes) { send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL); }

        engine::WebSocketFrames frames{engine::WebSocketFrames::Side::Server};
        std::deque<std::string> packets;
    };

    explicit SocketIoRig(bool virtualTime = false) : app({.virtualTime = virtualTime}) {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        auto* any = reinterpret_cast<sockaddr*>(&address);
        // The port in address is 0, so bind picks a free one; getsockname must follow to write it
        // back for the url.
        if (bind(listener, any, size) || listen(listener, 16) || getsockname(listener, any, &size)) {
            throw std::runtime_error("there is no free port");
        }
        url = fmt::format("http://127.0.0.1:{}/", ntohs(address.sin_port));
    }

    // Also true when the other side has closed, and on the listener when a connection waits to be
    // accepted.
    static bool HasInput(int socket, int milliseconds = 10'000) {
        pollfd wanted{.fd = socket, .events = POLLIN};
        return poll(&wanted, 1, milliseconds) == 1;
    }

    static std::string Handshake(const std::string& upgrades = "", int pingTimeout = 20'000) {
        return fmt::format(R"(0{{"sid":"s1","upgrades":[{}],"pingInterval":1,"pingTimeout":{}}})", upgrades,
                           pingTimeout);
    }

    /// The oldest request that wasn't taken yet and has this in its head.
    Line& NextRequest(const std::string& text) {
        for (std::size_t i = 0;; ++i) {
            if (i == waiting.size()) {
                if (!HasInput(listener)) throw std::runtime_error("no request came with " + text);
                // A std::list never moves its elements, so the pointers in waiting and the
                // references given to tests stay good as more requests come. Taking a request
                // removes it from waiting but not from here.
                waiting.push_back(&lines.emplace_back(accept(listener, nullptr, nullptr)));
            }
            Line& line = *waiting[i];
            if (line.head.find(text) == line.head.npos) continue;
            waiting.erase(waiting.begin() + i);
            return line;
        }
    }
    Line& NextPoll() { return NextRequest("GET /socket.io/?EIO=4&transport=polling"); }
    Line& NextSocket() { return NextRequest("GET /socket.io/?EIO=4&transport=websocket"); }
    std::string NextPost() {
        Line& post = NextRequest("POST /socket.io/?EIO=4&transport=polling&sid=s1");
        post.Answer("ok");
        return post.body;
    }

    void RunUntil(const std::function<bool()>& isDone) {
        for (int frame = 0; !isDone(); ++frame) {
            if (frame == 10'000) throw std::runtime_error("it doesn't happen");
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            app.GetLoop().RunFrame(0.001);
        }
    }

    engine::App app;
    engine::Descriptor listener{socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)};
    std::string url;
    std::list<Line> lines;
    std::vector<Line*> waiting;
};
