#pragma once
#include "engine/core/Component.h"
#include "engine/trees/Tree.h"

#include <memory>
#include <string_view>

namespace engine {

class TreeAsset;

/// Lets a behaviour tree drive its object: one tick a frame. Switched off, the tree waits where it is.
class BehaviorTree : public Component {
public:
    REFLECT(BehaviorTree, asset)

    /// Makes this user's own copy of the tree; it runs from the next frame on. Throws `BadTree`.
    void SetTree(Ref<TreeAsset> newAsset);
    const Ref<TreeAsset>& GetAsset() const { return asset; }

    /// Gives up what is running and begins anew.
    void Restart();

    /// Sets a variable that the steps of the tree use. Names that none of them uses are ignored: false.
    template <class T>
    bool SetVariable(std::string_view name, T value) {
        T* variable = tree ? tree->Variables().Get<T>(name) : nullptr;
        if (variable) *variable = std::move(value);
        return variable != nullptr;
    }
    /// None when no step uses a variable of that name and type.
    template <class T>
    const T* GetVariable(std::string_view name) const {
        return tree ? tree->Variables().Get<T>(name) : nullptr;
    }

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    Ref<TreeAsset> asset;
    std::shared_ptr<Tree> tree;
};

} // namespace engine
