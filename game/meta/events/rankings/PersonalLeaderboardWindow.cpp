/*
 * Switches between two boards that share one player panel. Choosing a tab starts a fetch, and only
 * when it succeeds does the other board close and the chosen one open, so the former ranking stays
 * visible meanwhile. currentTab is what was chosen and shownTab is what is really open;
 * ShowFailure brings the two back together.
 */
#include "game/meta/events/rankings/PersonalLeaderboardWindow.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/session/APIData.h"
#include "game/session/PersonalLeaderboardViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {
namespace {

Task<> FetchBoardOf(PersonalLeaderboardWindow::Tab tab) {
    // Lives in the coroutine's frame, so it lasts until the fetch has ended or failed.
    ApiLoading loading;
    const auto boards = APIManager::Data().PersonalLeaderboardViewModel;
    if (tab == PersonalLeaderboardWindow::Tab::Hero) {
        co_await boards->FetchPersonalHeroLeaderboard();
    } else {
        co_await boards->FetchPersonalCampaignLeaderboard();
    }
}

Task<> SendIntroduction(std::string text) {
    ApiLoading loading;
    co_await APIManager::Data().PersonalLeaderboardViewModel->UpdatePersonalIntroduction(std::move(text));
}

Task<bool> OnUserEditDescription(Ref<PersonalLeaderboardWindow> window, std::string text) {
    if (!co_await Shown(SendIntroduction(text))) co_return false;
    // The window may be gone after the wait, hence the check. Both boards are told because each
    // keeps its own copy of the player's entry.
    if (window) {
        for (auto* board : {&*window->leaderboardCampaign, &*window->leaderboardHero}) board->SetOwnIntroduction(text);
    }
    co_return true;
}

} // namespace

void PersonalLeaderboardWindow::AddListeners() {
    tabBar->onSelectTab.Add(this, &PersonalLeaderboardWindow::OnSelectTab);
    state->btnRetry->onClick.Add(this, [this] { OnSelectTab(static_cast<int>(currentTab)); });
    userInfoViewPanel->onUserEndEdit = std::bind_front(OnUserEditDescription, Ref(this));
}

void PersonalLeaderboardWindow::OnSetProperties(PersonalLeaderboardWindowProperties&) {
    if (!tabBar->IsInitialized) tabBar->InitializeTabs();
    tabBar->SelectTab(static_cast<int>(currentTab), false);
    if (!SpecialExtensionGame::MyInfoData()) return; // the boards need a login
    InitShowUserInfo();
    OnSelectTab(static_cast<int>(currentTab));
}

void PersonalLeaderboardWindow::InitShowUserInfo() {
    OwnLeaderboardInfo own = OwnLeaderboardInfo::Read();
    // The profile's introduction is held back here; the board fills it in once it opens.
    own.userDescription.clear();
    own.rank = 1; // until a board shows the real one
    userInfoViewPanel->Open();
    userInfoViewPanel->Show(own);
}

// A tab without a board is still remembered as current, but it starts no load and leaves a running
// one alone.
void PersonalLeaderboardWindow::OnSelectTab(int tab) {
    currentTab = static_cast<Tab>(tab);
    if (currentTab == Tab::Campaign || currentTab == Tab::Hero) Start(OpenTab(currentTab, tabLoads.Restart()));
}

Task<> PersonalLeaderboardWindow::OpenTab(Tab tab, CancelToken cancel) {
    state->Hide();
    if (!co_await Shown(FetchBoardOf(tab)).Within(cancel)) co_return ShowFailure();
    // The other board is closed first, as both write to the same panel.
    BoardOf(tab == Tab::Hero ? Tab::Campaign : Tab::Hero).Close();
    BoardOf(tab).Open();
    shownTab = tab;
}

void PersonalLeaderboardWindow::ShowFailure() {
    if (shownTab && !BoardOf(*shownTab).state->HasNotice()) {
        // The former board stays, so its tab is the chosen one again.
        currentTab = *shownTab;
        return tabBar->SelectTab(static_cast<int>(currentTab), false);
    }
    // An empty board would say that nobody is ranked.
    if (shownTab) BoardOf(*shownTab).Close();
    // Forgets the closed board, so a further failure doesn't return to its tab.
    shownTab.reset();
    state->ShowFailed();
}

} // namespace game
