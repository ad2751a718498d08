#include "game/meta/menu/profile/OtherUserProfilePopup.h"

#include "engine/core/Loop.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/Failures.h"
#include "game/core/UINameType.h"
#include "game/meta/heroes/screens/HeroInfoSheet.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace game {

void OtherUserProfilePopup::Open(std::int32_t userID, std::string userName) {
    auto properties = std::make_shared<OtherUserProfilePopupProperties>();
    properties->userID = userID;
    properties->userName = std::move(userName);
    SpecialExtensionUI::ShowAfPopup(UINameType::OtherUserProfilePopup, properties);
}

void OtherUserProfilePopup::AddListeners() {
    btnBack->onClick.Add(this, &OtherUserProfilePopup::UI_Close);
    btnReport->onClick.Add(this, [] { ToastNew::ShowToastMaintenance(); });
    state->btnRetry->onClick.Add(this, &OtherUserProfilePopup::LoadData);
}

void OtherUserProfilePopup::OnPropertiesSet() {
    txtUserName->text = Properties().userName;
    Start(LoadData());
}

Task<> OtherUserProfilePopup::LoadData() {
    const CancelToken replaced = loading.Restart();
    heroArea->SetActive(false);
    if (Properties().userID == 0) co_return state->ShowEmpty("There is no such player");
    state->Hide();
    co_await Reported(ShowHeroOfUser(replaced), [this, replaced](const std::exception& failure) {
        if (replaced.IsCancelled()) return;
        state->ShowFailed("This player's hero can't be shown");
        ExtensionException::ShowException(failure);
    });
}

Task<> OtherUserProfilePopup::ShowHeroOfUser(CancelToken cancel) {
    constexpr double settleTime = 0.1; // seconds in which the model takes its pose
    ApiLoading loadingScreen;
    const auto roster = co_await API::APIGame->GetUserDetailInfo(Properties().userID);
    if (cancel.IsCancelled()) co_return;
    const auto heroes = roster ? roster->data : decltype(roster->data)();
    const auto shown = std::ranges::find_if(heroes, [](const auto& hero) { return hero && hero->shown; });
    if (shown == heroes.end()) throw std::runtime_error("This player shows no hero");
    const std::shared_ptr<HeroDataModel> hero = *shown;

    heroArea->SetActive(true);
    if (auto* sheet = sheetContainer->Open<HeroInfoSheet>()) sheet->Setup(std::make_shared<HeroInfoViewModel>(hero));
    panelHeroGeneralInfo->Setup({.vmHeroInfo = std::make_shared<HeroInfoViewModel>(hero), .isOtherUserProfile = true});
    panelHeroGeneralInfo->Open();
    co_await charVisual->ShowCharacter(hero->ingame_id, hero->equipped);
    co_await Delay(settleTime);
}

} // namespace game
