/*
 * Fetches the adventures, lists them in recycled cells and opens the detail screen of the one that
 * is clicked. The window keeps its own copies of the rows, and each cell holds a shared pointer to
 * the row it shows. When a cell's countdown runs out it posts `onReset`, which asks the refresher
 * to run `FetchAfterReset`; that fetches the plays and the adventures again and refills the list.
 * Banners load in tasks that outlive a refill, so they check that the cell still shows the same
 * row.
 */
#include "game/meta/menu/adventure/AdventureWindow.h"

#include "engine/core/Loop.h"
#include "engine/data/TextFormat.h"
#include "engine/ui/Sprite.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/DungeonPlayDataModel.h"
#include "game/content/helpers/AdventureHelper.h"
#include "game/core/time/ServiceTime.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/SpriteOr.h"
#include "game/widgets/adventure/AdventureDetailWindowProperties.h"

using namespace engine;

namespace game {
namespace {

Task<> OpenAdventure(std::shared_ptr<const AdventureConfig> adventure) {
    // This layout needs the user's data before it opens. The loading sign is gone by the time the
    // window shows, as `loading` ends with this block.
    if (adventure->DetailLayoutType == UINameType::AdventureDetailLayout2) {
        ApiLoading loading;
        co_await APIManager::Data().GameViewModel->FetchAdventureV2UserData();
    }
    SpecialExtensionUI::ShowAfWindow(adventure->DetailLayoutType,
                                     std::make_shared<AdventureDetailWindowProperties>(adventure));
}

// A deadline of 0 means that the adventure has no reset. One that equals the current time counts
// as missed: with a deadline of 1000, the answer is true from second 1000 on.
bool HasMissedAReset(const DungeonGameViewModel& games) {
    return std::ranges::any_of(games.adventureConfigs(), [&](const AdventureConfig& adventure) {
        const std::int64_t deadline = games.NextResetOf(adventure.ID);
        return deadline != 0 && deadline <= ServiceTime::CurrentUnixTime();
    });
}

Task<> FetchAdventures(std::shared_ptr<DungeonGameViewModel> games) {
    ApiLoading loading;
    if (HasMissedAReset(*games)) co_await games->FetchDungeonUserData(); // the plays have come back meanwhile
    co_await games->FetchAllDungeon();
}

} // namespace

// A cell

void AdventureModeSelectionItem::SetData(std::shared_ptr<const game::AdventureConfig> adventure) {
    const DungeonGameViewModel& games = *APIManager::Data().GameViewModel;
    // Has to be read before `AdventureConfig` is replaced below. A cell refilled with the same
    // banner keeps its picture while the banner loads again, so a refresh does not make it blink.
    const bool hasBanner = AdventureConfig && AdventureConfig->BannerImagePath == adventure->BannerImagePath;
    AdventureConfig = adventure;
    textLocked->text = games.GetAdventureUnlockText(*adventure);
    const bool isOpen = adventure->Active && textLocked->text.empty();
    contentHolder->SetActive(isOpen);
    lockHolder->SetActive(!isOpen);
    textAdventureName->text = adventure->Name;
    if (!hasBanner) imageAdventureMode->picture = nullptr;
    Start(Logged(LoadBanner(adventure)));

    const auto record = games.GetDungeonProgress(adventure->DungeonID);
    const int plays = AdventureHelper::CalculateCurrentPlayCount(*adventure, record.get());
    // A negative RetryCount has no number to show, so the label stands without one.
    textSweepTime->text = adventure->RetryCount < 0 ? "Time Remaining" : FormatText(textSweepCountFormat, plays);

    // A recycled cell may still count down for its former row. Without the stop and the clearing,
    // an adventure with no deadline would go on showing that time.
    reset.Stop();
    textReset->text.clear();
    if (const std::int64_t deadline = games.NextResetOf(adventure->ID)) {
        reset.Start(deadline, [this](std::int64_t left) { SetResetTime(left); }, [this] { onReset.Post(); });
    }
}

Task<> AdventureModeSelectionItem::LoadBanner(std::shared_ptr<const game::AdventureConfig> adventure) {
    // A banner is painted when it is first loaded, so those in sight take one frame each.
    constexpr int mostInSight = 4;
    // Cells 0, 1, 2 and 3 wait 1, 2, 3 and 4 frames, and cell 4 starts again with 1.
    for (int wait = Index() % mostInSight + 1; wait > 0; --wait) co_await NextFrame();
    // The cell may have been given another row during the wait. The pointers are compared, not the
    // ids, so only the task of the latest `SetData` paints.
    if (adventure == AdventureConfig) {
        imageAdventureMode->picture = PaintedSprite(adventure->BannerImagePath)->picture;
    }
}

void AdventureModeSelectionItem::SetResetTime(std::int64_t seconds) {
    textReset->text = FormatText(textResetFormat, Countdown::Clock(seconds));
}

void AdventureModeSelectionItem::Emphase() {
    // The tween ends wherever the pulse happens to be, so the starting scale is kept and put back
    // when `OnDisabled` kills it.
    const glm::vec3 scale = GetTransform().LocalScale();
    TweenScale(*this, scale * 1.05f, 0.2f)
        .SetEase(Ease::Linear)
        .SetLoops(Tween::endless, LoopKind::Yoyo)
        .SetIdle()
        .OnKill([this, scale] { GetTransform().SetLocalScale(scale); });
}

/// The list may only have been covered, and is then not filled anew.
void AdventureModeSelectionItem::OnEnabled() {
    if (AdventureConfig) Start(Logged(LoadBanner(AdventureConfig)));
}

void AdventureModeSelectionItem::OnDisabled() {
    KillTweens(*this);
    imageAdventureMode->picture = nullptr; // so that it can go when memory is short
}

// The window

Task<> AdventureWindow::Open(MenuRequest request) {
    // Back from an adventure leads here, so a list that is known opens without the server too.
    const auto games = APIManager::Data().GameViewModel;
    // A failed fetch ends here only when no adventures are known from before.
    if (!co_await Shown(FetchAdventures(games)) && games->adventureConfigs().empty()) co_return;
    request.Open(std::make_shared<AdventureWindowProperties>());
}

Button* AdventureWindow::GetFirstButtonMode() const {
    // The cast gives null for a null cell too, so an absent first cell needs no check of its own.
    const auto* first = dynamic_cast<AdventureModeSelectionItem*>(modeItemScroller->CellAt(0));
    return first ? first->button.Get() : nullptr;
}

void AdventureWindow::OnSetProperties(AdventureWindowProperties&) {
    // The list is read anew just below, so a refresh that was asked for earlier is no longer
    // needed.
    refresher.Withdraw();
    ReadAdventures();
    modeItemScroller->ReloadData();
    Start(OfferTutorial());
}

void AdventureWindow::ReadAdventures() {
    adventureConfigs.clear();
    for (const AdventureConfig& row : APIManager::Data().GameViewModel->adventureConfigs()) {
        // Each row gets a shared copy, so a cell, a banner task or an opened detail window keeps
        // its row when the view model's list changes.
        adventureConfigs.push_back(std::make_shared<AdventureConfig>(row));
    }
    adventureConfigs.empty() ? state->ShowEmpty("There are no adventures yet") : state->Hide();
}

Task<> AdventureWindow::FetchAfterReset() {
    const auto games = APIManager::Data().GameViewModel;
    co_await games->FetchDungeonUserData();
    co_await games->RefreshAllDungeon();
    refresher.Withdraw(); // several adventures end in the same second
    ReadAdventures();
    modeItemScroller->ReloadInPlace();
}

Task<> AdventureWindow::OfferTutorial() {
    co_await Delay(0.2);
    TutorialSystem& tutorials = TutorialSystem::Instance();
    if (!tutorials.IsCompleteTut(E_Tutorial::Tutorial5)) tutorials.ActiveTut(E_Tutorial::Tutorial5, 2);
}

ListCell& AdventureWindow::GetCellView(RecyclingList& list, int index, int) {
    AdventureModeSelectionItem& cell = list.TakeCell(*modeItemPrefab);
    cell.SetData(adventureConfigs[index]);
    return cell;
}

void AdventureWindow::OnCellMade(RecyclingList&, ListCell& made) {
    auto& cell = static_cast<AdventureModeSelectionItem&>(made);
    // Cells are wired once, when they are made, and filled many times. The row is therefore read
    // at the click, which gives the adventure shown at that moment.
    cell.button->onClick.Add(this, [&cell] { Start(Shown(OpenAdventure(cell.AdventureConfig))); });
    cell.onReset.Add(this, [this] { refresher.Request(); });
}

} // namespace game
