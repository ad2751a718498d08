#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"

#include <string>
#include <vector>

namespace game {

struct SpellIndicatorControllerInfo {
    std::string controllerName;
    engine::Ref<engine::SceneObject> indicatorPrefab;
    REFLECT(SpellIndicatorControllerInfo, controllerName, indicatorPrefab)
};

/// Templates of aim marks by name.
class ScriptableSpellIndicatorControllerConfig : public engine::DataAsset {
public:
    std::vector<SpellIndicatorControllerInfo> items;
    REFLECT(ScriptableSpellIndicatorControllerConfig, items)
};

} // namespace game
