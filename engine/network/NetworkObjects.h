#pragma once
#include "engine/network/Messages.h"
#include "engine/network/NetworkPose.h"

namespace engine {

/// A scene object that is spawned: the original on the server, or its mirror on a client.
struct NetworkObject {
    std::uint16_t id = noObject;
    Ref<SceneObject> object;
    std::vector<Ref<NetworkComponent>> components;
    Ref<NetworkPose> pose;
    ConnectionId owner = ConnectionId::None;
    std::optional<std::uint32_t> sceneKey; // none for the copy of a template
    bool isStopping = false;

    // Only the server needs the rest.
    struct KeptCall {
        std::uint8_t component, number;
        std::string message;
    };
    std::string templatePath;
    bool endsWithOwner = false;
    std::vector<KeptCall> keptCalls; // the newest last
    TimedPose lastMove;
};

/// The spawned objects of one app, by id.
class NetworkObjects {
public:
    ~NetworkObjects();

    auto begin() { return objects.begin(); }
    auto end() { return objects.end(); }
    /// For a walk during which objects come and go.
    std::vector<std::uint16_t> Ids() const;
    NetworkObject* Find(std::uint16_t id);
    NetworkComponent* Find(std::uint16_t id, std::uint8_t componentIndex);

    /// None when there is no such template, or nothing networked in it.
    NetworkObject* AddCopy(std::uint16_t id, std::string_view templatePath, const TimedPose& place);
    /// None when the scene's object is gone, or spawned already.
    NetworkObject* AddFromScene(std::uint16_t id, std::uint32_t sceneKey);

    /// Reads a call and runs its handler, unless `check` throws. A call that crossed its object's end is dropped
    /// quietly.
    void RunCall(WireReader& message, const std::function<void(const NetworkComponent&, const CallInfo&)>& check);

    using Hook = void (NetworkComponent::*)();
    void Tell(std::uint16_t id, const char* name, Hook hook);
    /// Runs the stop hook and destroys a copy. An object of the scene stays there.
    void Remove(std::uint16_t id, Hook stopHook);
    void RemoveAll(Hook stopHook);

    /// Gives keys to the scene's networked objects that have none yet, and returns all keys in the scene's order. A key
    /// comes from the names of the object and its ancestors, so server and client find the same ones.
    const std::vector<std::uint32_t>& SearchScene();
    /// None when it was never found, or is gone.
    SceneObject* InScene(std::uint32_t sceneKey);

private:
    NetworkObject& Add(std::uint16_t id, SceneObject& object, const std::vector<NetworkComponent*>& components);
    void SearchBelow(SceneObject& object, const std::string& parentPath);
    static void Detach(NetworkObject& object);

    std::map<std::uint16_t, NetworkObject> objects;
    std::map<std::uint32_t, Ref<SceneObject>> sceneObjects;
    std::vector<std::uint32_t> sceneKeys;
};

} // namespace engine
