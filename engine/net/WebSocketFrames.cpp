/*
 * Runs wslay's event interface on memory instead of a socket. Receive lends its bytes through
 * `input`, the receive callback feeds them to the library, and finished texts gather in `received`
 * until Receive returns them. All that has to go out, replies to pings included, is appended to
 * `output` for the owner to send. A failure in either direction stays in `hasFailed`, so HasEnded
 * is the one place to ask whether the connection can go on.
 */
#include "engine/net/WebSocketFrames.h"

#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"

#include <openssl/sha.h>
#include <wslay/wslay.h>

namespace engine {

std::string WebSocketFrames::AcceptFor(std::string_view key) {
    const std::string proof = std::string(key) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11"; // RFC 6455
    unsigned char hash[SHA_DIGEST_LENGTH];
    SHA1(reinterpret_cast<const unsigned char*>(proof.data()), proof.size(), hash);
    return ToBase64({reinterpret_cast<const char*>(hash), sizeof hash});
}

WebSocketFrames::WebSocketFrames(Side side) {
    const wslay_event_callbacks callbacks{
        .recv_callback = [](wslay_event_context* context, std::uint8_t* bytes, std::size_t room, int,
                            void* self) -> ssize_t {
            std::string_view& input = static_cast<WebSocketFrames*>(self)->input;
            if (input.empty()) {
                // WOULDBLOCK ends the library's reading without a failure. A frame that is cut off
                // here goes on with the bytes of the next Receive.
                wslay_event_set_error(context, WSLAY_ERR_WOULDBLOCK);
                return -1;
            }
            const std::size_t count = input.copy(reinterpret_cast<char*>(bytes), room);
            input.remove_prefix(count);
            return static_cast<ssize_t>(count);
        },
        .send_callback = [](wslay_event_context*, const std::uint8_t* bytes, std::size_t count, int,
                            void* self) -> ssize_t {
            // Taking all bytes at once means that the library never has to keep the rest of a
            // frame for later.
            static_cast<WebSocketFrames*>(self)->output.append(reinterpret_cast<const char*>(bytes), count);
            return static_cast<ssize_t>(count);
        },
        .genmask_callback =
            [](wslay_event_context*, std::uint8_t* bytes, std::size_t count, void*) {
                RandomBytes(count).copy(reinterpret_cast<char*>(bytes), count);
                return 0;
            },
        .on_msg_recv_callback =
            [](wslay_event_context*, const wslay_event_on_msg_recv_arg* message, void* self) {
                if (message->opcode != WSLAY_TEXT_FRAME) return;
                static_cast<WebSocketFrames*>(self)->received.emplace_back(message->msg,
                                                                           message->msg + message->msg_length);
            }};
    auto* initialize = side == Side::Client ? wslay_event_context_client_init : wslay_event_context_server_init;
    // The library keeps `this` for its callbacks, so the object must stay at its address.
    if (initialize(&context, &callbacks, this) != 0) throw std::bad_alloc();
    wslay_event_config_set_max_recv_msg_length(context, largestMessage);
}

WebSocketFrames::~WebSocketFrames() {
    wslay_event_context_free(context);
}

std::vector<std::string> WebSocketFrames::Receive(std::string_view bytes) {
    input = bytes;
    // Reading may queue a pong or a close reply, and the send moves it to `output`.
    if (wslay_event_recv(context) != 0 || wslay_event_send(context) != 0) hasFailed = true;
    // The view must not outlive the caller's bytes.
    input = {};
    return std::exchange(received, {});
}

void WebSocketFrames::Send(std::string_view text) {
    const wslay_event_msg message{WSLAY_TEXT_FRAME, reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
    if (wslay_event_queue_msg(context, &message) != 0 || wslay_event_send(context) != 0) hasFailed = true;
}

bool WebSocketFrames::HasEnded() const {
    // Reading also stops after the peer's close frame or a message over the limit, where
    // wslay_event_recv itself reports no error.
    return hasFailed || !wslay_event_want_read(context);
}

} // namespace engine
