#pragma once
#include "game/content/rows/AdventureConfig.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"

#include <memory>

namespace game {

/// Opens the floors of a tower, or its challenges: from the list of adventures, and after a run.
struct AdventureDetailWindowProperties : BaseMenuWindowProperties {
    std::shared_ptr<const AdventureConfig> adventureConfig;

    explicit AdventureDetailWindowProperties(std::shared_ptr<const AdventureConfig> adventure = nullptr)
        : adventureConfig(std::move(adventure)) {
        if (adventureConfig) HeaderBarWindowName = adventureConfig->Name;
        ShouldHeaderBarShowWindowName = true;
        ShouldHeaderBarShowButtonBack = true;
        ShouldHeaderBarShowCurrencyButtons = true;
        ShouldHeaderBarShowOptionButtons = true;
        OnBackAction = [] { SpecialExtensionUI::ShowAfWindow(UINameType::AdventureWindow); };
    }
};

} // namespace game
