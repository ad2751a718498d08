#pragma once
#include "engine/network/Wire.h"

#include <functional>

/// What server and client say to each other.
///
/// A packet of calls holds the messages of one frame, each behind its length. A packet of poses holds twelve bytes for
/// each object: its id and its pose. The server's packets of both kinds begin with its frame, in four bytes.
namespace engine {

/// The first byte of a message. A client may send only the first two.
enum class MessageKind : std::uint8_t {
    Call,            // object, component, number, arguments
    Broadcast,       // hash of the record's name, record
    Welcome,         // the client's connection
    Spawn,           // object, owner, template path, place
    SceneObject,     // object, owner, scene key
    SceneObjectGone, // scene key
    Despawn,         // object
    Owner,           // object, owner
    Value,           // object, component, number, value
};

/// A message that begins with these fields of fixed width.
template <class... Fields>
WireWriter MessageOf(MessageKind kind, Fields... fields) {
    WireWriter message;
    message.Raw(kind);
    (message.Raw(fields), ...);
    return message;
}

/// Where an object was in one of the server's frames.
struct TimedPose {
    double frame = 0;
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
};

/// Ten bytes.
void WritePose(WireWriter& writer, const TimedPose& pose);
TimedPose ReadPose(WireReader& reader, double frame);

/// FNV-1a: the same in every build.
std::uint32_t NameHash(std::string_view name);

/// Runs the game's code on the network's behalf. What it throws ends only this call; returns the text of a failure.
std::optional<std::string> FailureOf(const std::function<void()>& work);
/// The same for a hook or an event, whose failure is a fault of the program.
void RunNetworkHook(const char* name, const std::function<void()>& hook);

} // namespace engine
