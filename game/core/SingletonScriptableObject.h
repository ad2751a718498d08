#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/TypeName.h"

namespace game {

/// Base of data assets of which there is one, named after its class, in the folder "ScriptableObjects".
template <class T>
class SingletonScriptableObject : public engine::DataAsset {
public:
    /// None when there is no such asset.
    static T* GetInstance() {
        engine::Ref<T>& found = *instance;
        if (!found) found = engine::Assets::Load<T>("ScriptableObjects/" + engine::TypeName<T>());
        return found.Get();
    }

private:
    inline static const engine::PerApp<engine::Ref<T>> instance;
};

} // namespace game
