#pragma once
#include "game/content/rows/AdventureConfig.h"
#include "game/core/UINameType.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"

#include <memory>

namespace game {

/// Opens the floors of a tower, or its challenges: from the list of adventures, and after a run.
struct AdventureDetailWindowProperties : BaseMenuWindowProperties {
    std::shared_ptr<const AdventureConfig> adventureConfig;

    explicit AdventureDetailWindowProperties(std::shared_ptr<const AdventureConfig> adventure = nullptr)
        : BaseMenuWindowProperties(adventure ? adventure->Name : "", UINameType::AdventureWindow),
          adventureConfig(std::move(adventure)) {}
};

} // namespace game
