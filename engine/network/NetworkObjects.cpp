/*
 * Keeps two tables: spawned objects by network id, and objects that stand in the scene by a key
 * made from their path. Both ways of adding, copying a template and taking over a standing object,
 * end in Add, which points the components back at their table entry; Remove and the destructor cut
 * these links through Detach. AddFromScene finds only what an earlier SearchScene has listed.
 * Hooks and call handlers may change the tables while they run, so the code around them works with
 * ids and looks the entries up again.
 */
#include "engine/network/NetworkObjects.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Scenes.h"

#include <algorithm>
#include <fmt/format.h>

namespace engine {

// Components of the scene can outlive this table, and their `spawned` pointers lead into its
// entries.
NetworkObjects::~NetworkObjects() {
    for (auto& [id, object] : objects) Detach(object);
}

std::vector<std::uint16_t> NetworkObjects::Ids() const {
    std::vector<std::uint16_t> ids;
    for (const auto& [id, object] : objects) ids.push_back(id);
    return ids;
}

NetworkObject* NetworkObjects::Find(std::uint16_t id) {
    auto found = objects.find(id);
    return found == objects.end() ? nullptr : &found->second;
}

NetworkComponent* NetworkObjects::Find(std::uint16_t id, std::uint8_t componentIndex) {
    NetworkObject* object = Find(id);
    return object && componentIndex < object->components.size() ? object->components[componentIndex].Get() : nullptr;
}

NetworkObject* NetworkObjects::AddCopy(std::uint16_t id, std::string_view templatePath, const TimedPose& place) {
    Ref<SceneObject> original = Assets::TryLoad<SceneObject>(templatePath);
    // Tested on the template, before anything is instantiated, so a refusal leaves no stray copy
    // in the scene.
    if (!original || !original->GetInChildren<NetworkComponent>(true)) return nullptr;
    SceneObject& copy = Instantiate(*original);
    copy.GetTransform().SetPose(place.position, place.rotation);
    return &Add(id, copy, copy.GetAllInChildren<NetworkComponent>(true));
}

NetworkObject* NetworkObjects::AddFromScene(std::uint16_t id, std::uint32_t sceneKey) {
    SceneObject* standing = InScene(sceneKey);
    if (!standing) return nullptr;
    std::vector<NetworkComponent*> components = standing->GetComponents<NetworkComponent>();
    // Add marks an object's components together, so the first one answers for the rest.
    if (components.empty() || components.front()->IsSpawned()) return nullptr;
    NetworkObject& object = Add(id, *standing, components);
    object.sceneKey = sceneKey;
    return &object;
}

// The id has to be free, since an entry already under it would be replaced without Detach. The
// components keep a pointer to the entry, which holds because std::map doesn't move its entries
// when others come and go.
NetworkObject& NetworkObjects::Add(std::uint16_t id, SceneObject& object,
                                   const std::vector<NetworkComponent*>& components) {
    NetworkObject& added = objects[id] = {.id = id, .object = &object, .pose = object.GetComponent<NetworkPose>()};
    for (NetworkComponent* component : components) {
        component->spawned = &added;
        component->componentIndex = static_cast<std::uint8_t>(added.components.size());
        added.components.emplace_back(component);
    }
    return added;
}

void NetworkObjects::RunCall(WireReader& message,
                             const std::function<void(const NetworkComponent&, const CallInfo&)>& check) {
    auto id = message.Raw<std::uint16_t>();
    auto index = message.Raw<std::uint8_t>();
    auto number = message.Raw<std::uint8_t>();
    // An entry can outlast its scene object until the server next looks for destroyed ones, so
    // both are tested. A wrong component or call number on a living object is an error instead.
    if (!Find(id) || !Find(id)->object) return;
    NetworkComponent* component = Find(id, index);
    if (!component || number >= component->remoteCalls.size()) throw BadMessage("no such call");
    const CallInfo& call = *component->remoteCalls[number];
    try {
        // Runs before the handler reads its arguments, so a refused call has no effect.
        check(*component, call);
        call.receive(*component, message);
    } catch (const BadMessage& error) {
        // The call's name is put in front while the type is kept, so a malformed message can still
        // be told from a failing handler.
        throw BadMessage(fmt::format("{}: {}", call.Name(), error.what()));
    } catch (const std::exception& error) {
        if (WasCancelled(error)) throw;
        throw std::runtime_error(fmt::format("{}: {}", call.Name(), error.what()));
    }
}

void NetworkObjects::Tell(std::uint16_t id, const char* name, Hook hook) {
    // A hook may despawn its object, so each component is looked up anew.
    for (std::size_t i = 0; Find(id) && i < Find(id)->components.size(); ++i) {
        if (NetworkComponent* component = Find(id)->components[i].Get()) {
            RunNetworkHook(name, [&] { (component->*hook)(); });
        }
    }
}

void NetworkObjects::Remove(std::uint16_t id, Hook stopHook) {
    NetworkObject* object = Find(id);
    // The flag is tested and set in one step. A stop hook that removes its own object returns
    // here, and the entry stays valid until the erase below.
    if (!object || std::exchange(object->isStopping, true)) return;
    Tell(id, "The stop hook of a networked object", stopHook);
    // Comes before the destruction and the erase, so no component is left pointing at an entry
    // that is gone.
    Detach(*object);
    if (!object->sceneKey) Destroy(object->object);
    objects.erase(id);
}

void NetworkObjects::RemoveAll(Hook stopHook) {
    for (std::uint16_t id : Ids()) Remove(id, stopHook);
}

void NetworkObjects::Detach(NetworkObject& object) {
    for (const Ref<NetworkComponent>& component : object.components) {
        if (component) component->spawned = nullptr;
    }
}

const std::vector<std::uint32_t>& NetworkObjects::SearchScene() {
    // Also true for an empty table. While one listed object lives, the keys of those that have
    // gone stay taken, so later namesakes don't inherit them.
    bool isAnotherScene = std::ranges::none_of(sceneObjects, [](const auto& entry) { return bool(entry.second); });
    if (isAnotherScene) {
        sceneObjects.clear();
        sceneKeys.clear();
    }
    for (SceneObject* root : App::Current().GetScenes().Active().Roots()) SearchBelow(*root, "");
    return sceneKeys;
}

void NetworkObjects::SearchBelow(SceneObject& object, const std::string& parentPath) {
    if (object.IsGoing()) return;
    std::string path = parentPath + '/' + object.Name();
    auto* component = object.GetComponent<NetworkComponent>();
    auto isThis = [&](const auto& entry) { return entry.second == &object; };
    if (component && component->IsMirrored() && !component->IsSpawned() && std::ranges::none_of(sceneObjects, isThis)) {
        // An object Door below the root Hall has the path /Hall/Door. If that hashed to 100, a
        // second Door there would get 3101 and a third 96132.
        std::uint32_t key = NameHash(path);
        while (sceneObjects.contains(key)) key = key * 31 + 1; // namesakes are told apart by their order
        sceneObjects[key] = &object;
        sceneKeys.push_back(key);
    }
    for (SceneObject* child : object.Children()) SearchBelow(*child, path);
}

SceneObject* NetworkObjects::InScene(std::uint32_t sceneKey) {
    auto found = sceneObjects.find(sceneKey);
    return found != sceneObjects.end() && found->second && !found->second->IsGoing() ? found->second.Get() : nullptr;
}

} // namespace engine
