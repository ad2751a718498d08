#include "game/flow/GameSteps.h"

#include "engine/core/Scenes.h"
#include "engine/net/HttpClient.h"
#include "engine/play/PlaySteps.h"
#include "engine/screens/Popup.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/FeatureUnlockConfig.h"
#include "game/flow/RunSteps.h"
#include "game/flow/autoplay/ComeHome.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/meta/menu/rating/MainMenuReviewHandler.h"
#include "game/meta/shop/rewards/RewardHeroPanel.h"
#include "game/player/ScriptableUserData.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/ui/windows/BaseUIManager.h"
#include "game/ui/windows/LoadingScreen.h"

using namespace engine;

namespace game {
namespace {

constexpr double screenSettles = 1; // seconds until a screen has come in and can be pressed

void ComeToLogin(Play& play) {
    play.WaitFor("LoginWindow", 30);
    SkipAirdropNews();
    play.Run(2);
    TutorialSystem::Instance().CompleteAll();
    MainMenuReviewHandler::SetReviewed(); // a script that lets hours pass expects no prompt for a rating
    if (play.IsShown("terms")) play.Tap("terms/btnAccept");
}

void EnterLobby(Play& play) {
    play.WaitFor("btnTapToPlay", 30);
    UnlockFeatures();
    play.Run(screenSettles);
    play.Tap("btnTapToPlay");
    play.WaitUntil([&] { return play.IsShown("MainMenuWindow") || play.IsShown("RewardHeroPanel"); }, 30);
    play.Run(screenSettles);
    auto* reveal = PanelM::GetPanel<RewardHeroPanel>(); // of the heroes that come with an account
    if (!reveal) return;
    reveal->TurnOff();
    play.Run(screenSettles);
}

void PlayAsGuest(Play& play, StepArguments&) {
    ComeToLogin(play);
    if (play.IsShown("btnLoginAsGuest")) {
        play.Tap("btnLoginAsGuest");
        if (play.IsShown("guestNotice")) play.Tap("guestNotice/btnAccept");
    }
    EnterLobby(play);
}

struct MakersAccount {
    std::string name, password;
};
const PerApp<std::optional<MakersAccount>> lastAccount;

void FillIn(Play& play, const MakersAccount& account) {
    play.Type("ipfLogin", account.name + "@example.org");
    play.Type("ipfPassword", account.password);
}

/// Makes an account of the maker as on the page that the browser would show, and types it into the sign-in form.
void FillInNewAccount(Play& play, const std::string& serverUrl) {
    const std::string name = ToHex(RandomBytes(6));
    const std::string password = ToHex(RandomBytes(8));
    const auto registering = httpClient->Send(
        {.method = "POST",
         .url = serverUrl + "sign-in",
         .body = fmt::format("type=REGISTER&email={}%40example.org&password={}&redirect_uri=nimbara%3A%2F%2Fx", name,
                             password)});
    play.WaitUntil([&] { return !registering.IsRunning(); });
    *lastAccount = MakersAccount{name, password};
    FillIn(play, **lastAccount);
}

void GoHome(Play& play, StepArguments&) {
    std::function<void()> fillIn;
    if (*lastAccount) fillIn = [&play] { FillIn(play, **lastAccount); };
    ComeHome(play, fillIn);
}

void PlayAsMember(Play& play, const std::string& serverUrl) {
    ComeToLogin(play);
    FillInNewAccount(play, serverUrl);
    play.Tap("btnLogin");
    EnterLobby(play);
}

void RenewLogin(Play& play, StepArguments&) {
    const auto renewing = API::APIGame->RefreshToken(LoginSavedDataHerlper::GetSavedData().refreshToken);
    play.WaitUntil([&] { return !renewing.IsRunning(); });
    const std::string token = renewing.Result()->access_token;
    LoginSavedDataHerlper::Edit([&](LoginSavedData& saved) { saved.accessToken = token; });
    APIManager::Data().tokenData.access_token = token;
}

bool IsHeldByAManager(UINameType screen, bool isWindow) {
    return std::ranges::any_of(FindAll<BaseUIManager>(),
                               [&](BaseUIManager* manager) { return manager->Holds(screen, isWindow); });
}

bool IsListedAsPopup(UINameType screen) {
    return std::ranges::any_of(FindAll<BaseUIManager>(), [&](const BaseUIManager* manager) {
        return std::ranges::count(manager->listResPopup, screen) > 0;
    });
}

void OpenScreen(Play& play, StepArguments& arguments) {
    const std::string_view name = arguments.Word();
    const std::optional<UINameType> screen = EnumFromName<UINameType>(name);
    if (const auto popup = EnumFromName<UIId::UIPopupName>(name); popup && !screen) {
        SpecialExtensionUI::ShowPopup(*popup);
        return play.Run(screenSettles);
    }
    if (!screen) throw PlayFailure(fmt::format("there is no screen '{}'", name));
    if (IsListedAsPopup(*screen)) {
        SpecialExtensionUI::ShowAfPopup(*screen);
    } else if (IsHeldByAManager(*screen, true)) {
        SpecialExtensionUI::ShowAfWindow(*screen);
    } else {
        throw PlayFailure(fmt::format("{} can't be opened in this scene", name));
    }
    play.Run(screenSettles);
}

void FoundGuild(Play& play, StepArguments& arguments) {
    const auto looks = Json::From(GuildInfoMetadata{.description = "Founded by a script", .avatar = "guild_icon_fish"});
    const auto founding = SdkGuildHelper::CreateGuild(std::string(arguments.Rest()), 0.001, looks, 30, 20);
    play.WaitUntil([&] { return !founding.IsRunning(); }, 30);
    founding.Result();
}

bool CanBeCancelled(const WindowScreen& screen) {
    const auto* loading = dynamic_cast<const LoadingScreen*>(&screen);
    return loading && loading->btnCancel->GetObject().IsActive();
}

std::string OpenLoadingScreen() {
    using enum UINameType;
    for (BaseUIManager* manager : FindAll<BaseUIManager>()) {
        for (UINameType name : {SceneLoadingScreen, LoadingScreen, ApiLoadingScreen}) {
            const WindowScreen* screen = manager->GetWindow(name);
            if (!screen || !screen->IsActive()) continue;
            if (!CanBeCancelled(*screen)) return std::string(EnumName(name));
        }
    }
    return "";
}

} // namespace

void SkipAirdropNews() {
    ControllerPopup::ShowAirDropPopup();
    for (Popup* popup : FindAll<Popup>()) {
        if (popup->PopupName() == EnumName(UIId::UIPopupName::AirdropPopupInformation)) popup->InstantHide();
    }
}

void UnlockFeatures() {
    std::vector<int>& unlocked = ScriptableUserData::GetInstance()->SavedData.unlockedFeatureIds;
    unlocked.clear();
    for (const auto* feature : ContentManager::Instance()->Storage.FeatureLockConfigs.Rows()) {
        unlocked.push_back(feature->FeatureLockID);
    }
}

void AddGameSteps(PlaySteps& steps, const std::string& serverUrl) {
    steps.whatBlocks = OpenLoadingScreen;
    steps.Add("guest", PlayAsGuest);
    steps.Add("member", [serverUrl](Play& play, StepArguments&) { PlayAsMember(play, serverUrl); });
    steps.Add("account", [serverUrl](Play& play, StepArguments&) { FillInNewAccount(play, serverUrl); });
    steps.Add("home", GoHome);
    steps.Add("renew", RenewLogin);
    steps.Add("open", OpenScreen);
    steps.Add("found", FoundGuild);
    AddRunSteps(steps);
}

} // namespace game
