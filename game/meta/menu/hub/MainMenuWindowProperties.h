#pragma once
#include "game/ui/windows/BaseMenuWindowProperties.h"

#include <functional>

namespace game {

struct MainMenuWindowProperties : BaseMenuWindowProperties {
    bool showBeginnerDailyReward = false;   // the rewards of a new player's first days
    std::function<void()> onOpenDailyLogin; // opens them

    explicit MainMenuWindowProperties(bool showBeginnerDailyReward = false, std::function<void()> onOpenDailyLogin = {})
        : showBeginnerDailyReward(showBeginnerDailyReward), onOpenDailyLogin(std::move(onOpenDailyLogin)) {
        ShouldHeaderBarShowCurrencyButtons = ShouldHeaderBarShowOptionButtons = true;
    }
};

} // namespace game
