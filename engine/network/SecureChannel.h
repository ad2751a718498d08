#pragma once
#include "engine/network/Connection.h"

struct bio_st;
struct ssl_ctx_st;
struct ssl_st;

namespace engine {

/// What one side shows or checks in its handshakes. Throws `std::runtime_error` when it can't be made.
class Credentials {
public:
    static Credentials OfServer(const ListenOptions& options);
    static Credentials ToCheck(const ServerAddress& server);

    /// Of a server: SHA-256 of its public key, in hex.
    const std::string& Fingerprint() const { return *fingerprint; }

private:
    friend class SecureChannel;
    Credentials();

    std::shared_ptr<ssl_ctx_st> stream, datagrams;
    std::shared_ptr<std::string> fingerprint = std::make_shared<std::string>(); // a client's contexts point to it
    bool isServer = false;
};

/// One TLS or DTLS session without a socket: whoever holds it carries its bytes, and those of the handshake reliably.
/// The credentials must outlive it.
class SecureChannel {
public:
    enum class Flow { Stream, Datagrams };
    SecureChannel(const Credentials& credentials, Flow flow);

    bool IsOpen() const;
    /// Takes bytes from the peer and returns the plain text in them. Throws `std::runtime_error` when the peer is not
    /// to be trusted. A forged datagram is ignored.
    std::string Open(std::string_view sealed);
    std::string Seal(std::string_view plain);
    /// What has to go to the peer. During the handshake there may be something at the start and after every `Open`.
    std::string TakeOutput();

private:
    std::unique_ptr<ssl_st, void (*)(ssl_st*)> session;
    bio_st* in; // the session owns both
    bio_st* out;
};

} // namespace engine
