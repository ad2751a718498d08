#pragma once
#include "game/ui/windows/BaseMenuWindowProperties.h"

#include <memory>

namespace game {

class HeroInfoViewModel;

struct HeroSelectionWindowProperties : BaseMenuWindowProperties {
    std::shared_ptr<HeroInfoViewModel> vmHeroInfo; // whom it shows first
};

} // namespace game
