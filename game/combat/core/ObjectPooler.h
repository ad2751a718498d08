#pragma once
#include "engine/core/Component.h"

#include <functional>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <vector>

namespace game {

class ObjectPooler;

/// A component that an `ObjectPooler` hands out again and again.
class IPoolableObject {
public:
    /// None for objects that were placed in the scene.
    engine::Ref<ObjectPooler> Pool;
    /// Handed out, and `Init` has not run yet.
    bool Allocated = false;
    /// Hidden, from `Release` until the next `Init`.
    bool Released = false;

    /// Places the object and shows it.
    virtual void Init(const glm::vec3& position, const glm::quat& rotation);
    /// Destroys the object, or hides it. The pool calls this when the object comes back and again when it leaves, so an
    /// override must bear being called twice, and before the first `Init`.
    virtual void Release(bool shouldDestroy);
    /// Destroys the object.
    void RemoveFromPool();

protected:
    ~IPoolableObject() = default;
};

/// Recycles copies of one template, the oldest first, and grows without limit. An object that comes back begins a new
/// life: references to it are empty, and its tasks and tweens have ended. The objects belong to their scene.
///
///     ObjectPooler texts(*textTemplate);
///     auto& text = texts.GetObject<TextFloater>();
///     text.Init(position, rotation);
///     ...
///     text.Pool->ReleasePoolObject(text);
class ObjectPooler : public engine::Destroyable {
public:
    struct Options {
        int madeInAdvance = 0;
        bool destroyOnRelease = false;
    };
    /// `create` makes one more object.
    explicit ObjectPooler(std::function<IPoolableObject&()> create);
    ObjectPooler(std::function<IPoolableObject&()> create, Options options);
    /// A pool of copies of a component that implements `IPoolableObject`.
    explicit ObjectPooler(const engine::Component& original);
    ObjectPooler(const engine::Component& original, Options options);

    /// A hidden object, reserved for the caller, who calls `Init` on it.
    IPoolableObject& GetObject();
    template <class T>
    T& GetObject() {
        return dynamic_cast<T&>(GetObject());
    }

    /// Takes an object back. Does nothing when it is back already.
    void ReleasePoolObject(IPoolableObject& object);
    /// Takes all objects back; none is destroyed.
    void ReleaseAll();
    /// Destroys all objects, also those in use.
    void ClearPool();

private:
    IPoolableObject& Make();
    static void PutToRest(IPoolableObject& object);

    std::function<IPoolableObject&()> CreateObject;
    std::vector<engine::Ref<IPoolableObject>> pool; // in the order in which they were made
    bool useDestroyAction;
};

} // namespace game
