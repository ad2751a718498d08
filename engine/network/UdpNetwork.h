#pragma once
#include "engine/network/Transport.h"

namespace engine {

/// Real sockets: ENet over IPv4, with the calls under TLS 1.3 and the poses under DTLS 1.2. It reads the real clock.
///
/// A client is `Connected` only when the server has proved its key: the one of the fingerprint if there is one, else
/// one that the system's authorities vouch for under the host's name. ENet's own headers are not protected, so someone
/// on the path can cut a connection, but can neither read a message nor forge one.
class UdpNetwork final : public TransportFactory {
public:
    std::unique_ptr<Transport> Listen(const ListenOptions& options) override;
    std::unique_ptr<Transport> Connect(const ServerAddress& server) override;
};

} // namespace engine
