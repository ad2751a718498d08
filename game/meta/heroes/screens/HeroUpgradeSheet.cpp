/*
 * Draws a hero's current stats and level beside those of its next step, and carries that step out.
 * HeroProgress decides what the step is: a level while the hero is below its cap, a rarity once it
 * is at the cap. Show stores the hero and Refresh draws it; a button press runs TakeStep, which
 * checks the step, sends it to the server, draws again and then posts the events. Refresh reads
 * the stored hero unchecked, so Show has to accept one first.
 */
#include "game/meta/heroes/screens/HeroUpgradeSheet.h"

#include "engine/core/Log.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/HeroModels.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/AttributionEventData.h"
#include "game/meta/heroes/HeroProgress.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

#include <cmath>

using namespace engine;

namespace game {

// At the level cap the line compares caps, not levels, because the next step raises the rarity and
// with it the cap.
static void ShowLevelLine(HeroUpgradeStatItem& line, const HeroProgress& now) {
    line.ActiveNextStat(!now.IsComplete());
    if (now.IsComplete()) return line.SetCurLevel("Max Level");
    if (now.IsMaxLevel()) {
        line.SetCurLevel(fmt::format("Max Level {}", now.LevelCap()));
        line.SetNextLevel(fmt::format("Max Level {}", now.AfterStep().LevelCap()));
    } else {
        line.SetCurLevel(now.level);
        line.SetNextLevel(now.level + 1);
    }
}

static void PostLevelMilestone(int level) {
    constexpr int spacing = 10, last = 60;
    // Level 30 posts "first_level30_anyhero"; levels 35 and 70 post nothing.
    if (level % spacing == 0 && level <= last)
        PostAttributionEvent({.eventName = fmt::format("first_level{}_anyhero", level)});
}

void HeroUpgradeSteps::OnCreated() {
    // Both buttons run the same step. TakeStep looks at the hero, not at the button, to choose
    // between level and rarity.
    for (const auto& button : {btnLevelUp, btnUpgrade}) button->onClick.Add(this, [this] { Start(Shown(TakeStep())); });
}

void HeroUpgradeSteps::Show(std::shared_ptr<HeroInfoViewModel> shown) {
    if (!shown || !shown->CharacterData()) return;
    hero = std::move(shown);
    Refresh();
}

void HeroUpgradeSteps::Refresh() {
    constexpr float leastChange = 0.001f;
    const HeroProgress progress(*hero->HeroData);
    const std::vector<Stat> curStats = progress.Stats();
    const std::vector<Stat> nextStats = progress.AfterStep().Stats();
    for (const auto& line : heroUpgradeStatItems) {
        const Stat* now = FindStat(curStats, line->idStat);
        const Stat* next = FindStat(nextStats, line->idStat);
        if (now) line->SetCurStat(*now);
        // The flag marks a stat that really changes. Differences below a thousandth count as
        // rounding noise, and a stat absent from the current list is not marked.
        if (next) line->SetNextStat(*next, now && std::abs(next->Total() - now->Total()) >= leastChange);
        line->ActiveNextStat(!progress.IsComplete());
    }
    ShowLevelLine(*levelItem, progress);
    btnLevelUp->GetObject().SetActive(!progress.IsMaxLevel());
    btnUpgrade->GetObject().SetActive(progress.IsMaxLevel() && !progress.IsMaxRarity());
    partItemUpgrade->Init(*hero);
}

Task<> HeroUpgradeSteps::TakeStep() {
    // This copy keeps the hero alive, and the step tied to it, even if Show replaces the member
    // while the requests run.
    const auto raised = hero;
    if (!raised) co_return;
    const HeroProgress before(*raised->HeroData);
    const bool isRankUp = before.IsMaxLevel();
    if (isRankUp && !before.NextRarity())
        co_return Log::Error("UpLevel error, levelUpData not found {}", before.character);
    if (!isRankUp && !before.NextLevel())
        co_return Log::Error("UpLevel error, levelUpData not found {} {}", before.character, before.level);
    if (!before.CanAffordStep()) co_return ToastNew::Show("Insufficient Item");
    {
        ApiLoading loading;
        co_await (isRankUp ? raised->PostRarityUpHero() : raised->PostLevelUpHero());
        // An exception from either request ends the step here, so nothing is redrawn and no event
        // is posted.
        co_await APIManager::Data().VmMyInfo->FetchMyInfo();
    }
    Refresh();
    APIEventManager::Dispatcher().PostEvent(EventID::LevelUpHero);
    if (!isRankUp) PostLevelMilestone(raised->HeroData->level);
}

void PanelHeroUpgrade::Open() {
    APanel::Open();
    steps->Show(APIManager::Data().VmListHero->SelectedHero());
}

} // namespace game
