#include "game/meta/menu/hub/MainMenuWindow.h"

#include "engine/core/Log.h"
#include "engine/tween/UiTweens.h"
#include "game/account/services/RemoteConfigService.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/Refresher.h"
#include "game/backend/models/AccountModels.h"
#include "game/content/rows/CharacterData.h"
#include "game/core/AppThemeConfig.h"
#include "game/core/AppVersion.h"
#include "game/core/AppVersionInfo.h"
#include "game/meta/events/EventGameManager.h"
#include "game/meta/events/airdrop/AirdropWindow.h"
#include "game/meta/events/airdrop/ApiAirdrop.h"
#include "game/meta/menu/hub/MenuTutorials.h"
#include "game/meta/menu/hub/UIFeatureUnlockHandler.h"
#include "game/meta/menu/quests/QuestHelper.h"
#include "game/meta/menu/rating/MainMenuReviewHandler.h"
#include "game/meta/shop/rewards/RewardHeroPanel.h"
#include "game/sdk/QuorrentTechModels.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/DailyAddBuffViewModel.h"
#include "game/session/DailyRewardViewModel.h"
#include "game/session/DayViewModel.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/QuestViewModel.h"
#include "game/session/ShopViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ControllerSprite.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/widgets/header/HeaderBarPanel.h"
#include "game/widgets/heroes/HeroSelectionWindowProperties.h"

using namespace engine;

namespace game {
namespace {

constexpr float columnFadeTime = 0.1f; // seconds

void Opens(const Ref<Button>& button, UINameType window) {
    button->onClick.Add(button.Get(), [window] { SpecialExtensionUI::ShowAfWindow(window); });
}
void OpensPopup(const Ref<Button>& button, UIId::UIPopupName popup) {
    button->onClick.Add(button.Get(), [popup] { SpecialExtensionUI::ShowPopup(popup); });
}
void OpensView(const Ref<Button>& button, WindowSignal view) {
    button->onClick.Add(button.Get(), [view] { SpecialExtensionUI::ShowWindow(view); });
}

std::shared_ptr<DataMyInfo> Player() {
    return APIManager::Data().VmMyInfo->MyInfo();
}

} // namespace

void MainMenuWindow::OnCreated() {
    const AppThemeConfig* theme = AppThemeConfig::GetInstance();
    if (theme && !theme->mainmenuBackground.empty()) imgBackground->sprite = theme->mainmenuBackground;
    canvasGroupBtnRight->alpha = 0;
    BaseMainMenuWindow::OnCreated();
}

void MainMenuWindow::AddListeners() {
    using UIId::UIPopupName;
    Opens(buttonCampaign, UINameType::ChapterSelectionWindow);
    Opens(buttonOpenGuild, UINameType::GuildWindow);
    Opens(buttonLeaderboard, UINameType::PersonalLeaderboardWindow);
    Opens(buttonWorldBoss->button, UINameType::WorldBossWindow);
    buttonAdBuff->onClick.Add(this, [] { SpecialExtensionUI::ShowAfPopup(UINameType::AdBuffPopup); });
    OpensPopup(buttonEventOverview, UIPopupName::EventOverviewPopup);
    OpensPopup(buttonGrowthPack, UIPopupName::TriggerPackGrowthPopup);
    OpensPopup(buttonGoldPack, UIPopupName::TriggerPackGoldPopup);
    OpensPopup(buttonEquipPack, UIPopupName::TriggerPackEquipPopup);
    OpensPopup(buttonDay7Pack, UIPopupName::TriggerPackSevenDayPopup);
    OpensView(buttonRenting, WindowSignal::Renting);
    OpensView(buttonBattlePass->GetComponent<engine::Button>(), WindowSignal::AirdropBattlePass);

    buttonAdventure->onClick.Add(this, [] { QuestHelper::GoToAdventure(); });
    buttonPvp->onClick.Add(this, &MainMenuWindow::OnPvpClicked);
    buttonHeroes->onClick.Add(this, &MainMenuWindow::OnHeroesClicked);
    buttonUserInfo->onClick.Add(this, &MainMenuWindow::OnUserInfoClicked);
    buttonMissions->onClick.Add(this, &MainMenuWindow::OnMissionsClicked);
    buttonDailyLogin->onClick.Add(this, &MainMenuWindow::OnDailyLoginClicked);
    buttonReferral->onClick.Add(this, &MainMenuWindow::OnOpenReferral);
    buttonAirdrop->GetComponent<engine::Button>()->onClick.Add(this, &MainMenuWindow::OnAirdropClicked);
    buttonWorldBoss->onWorldBossOpen = [this] { Start(ShowWorldBoss()); };
    inTransitionFinished.Add(this, [] { MainMenuReviewHandler::Activate(); });
    outTransitionFinished.Add(this, [] { MainMenuReviewHandler::Disable(); });

    APIData& session = APIManager::Data();
    session.VmMyInfo->PropertyChanged.Add(this, &MainMenuWindow::OnProfileChanged);
    session.QuestViewModel->PropertyChanged.Add(this, &MainMenuWindow::OnProfileChanged);
    session.ShopViewModel->PropertyChanged.Add(this, &MainMenuWindow::ShowOfferPacks);
    onNewDay->Add(this, [this] {
        if (IsActive()) Start(ShowNewDay());
    });
    onCaughtUp->Add(this, [this] {
        chapterCard->Reload(); // a run may have arrived late
        if (!IsActive()) return;
        Start(ShowAirdrop());
        ShowToday();
    });
}

void MainMenuWindow::AddBtnsListener(Component& owner, const std::function<void()>& onClick) {
    for (auto* button : GetAllInChildren<engine::Button>(true)) button->onClick.Add(&owner, onClick);
}

void MainMenuWindow::RemoveBtnsListener(Component& owner) {
    for (auto* button : GetAllInChildren<engine::Button>(true)) button->onClick.RemoveAllOf(&owner);
}

// Loading

void MainMenuWindow::OnStarted() {
    RewardHeroPanel::RevealNewHeroes();
}

void MainMenuWindow::OnEnabled() {
    Start(ShowAirdrop());
    Start(ReloadRoster());
}

// What was finished or claimed in a popup changes the red dots.
void MainMenuWindow::OnUncovered() {
    BaseMainMenuWindow::OnUncovered();
    RefreshProfile();
    Start(CheckQuests(checkingQuests.Restart()));
}

void MainMenuWindow::OnSetProperties(MainMenuWindowProperties&) {
    if (HeaderBarPanel::Instance()) Start(HeaderBarPanel::Instance()->RefreshUnreadMails());
    Start(LoadData());
}

Task<> MainMenuWindow::LoadData() {
    buttonAdBuff->GetObject().SetActive(false);
    adBuffHolder->ApplyData(APIManager::Data().DailyAdBuffViewModel->GetCurrentAffectedAdBuff());
    const auto switches = RemoteConfigService::Get<RemoteConfigFeatureModel>();
    features = switches ? VersionEnvironment::GetEnvFeatureConfig(*switches) : std::nullopt;
    ShowFeatures();
    ShowOfferPacks();
    panelUserInfo->Close();
    RefreshProfile();
    chapterCard->Reload();
    MenuTutorials::StartPending();
    canvasGroupBtnRight->alpha = 0;
    co_await EventGameManager::FetchAll();
    ShowToday();
    TweenAlpha(*canvasGroupBtnRight, 1, columnFadeTime);
    MenuTutorials::StartPending();
    APIManager::Data().VmListGuildSeason->Bind(this, "Value", [this] { ShowGuildSeason(); });
}

void MainMenuWindow::ShowToday() {
    Start(ShowWorldBoss());
    ShowEventShops();
    Start(CheckQuests(checkingQuests.Restart()));
}

Task<> MainMenuWindow::ShowNewDay() {
    const auto& rewards = APIManager::Data().DailyRewardViewModel->dailyRewardData;
    Properties().showBeginnerDailyReward = rewards && !rewards->beginner_rewards.empty();
    RefreshProfile();
    Start(ShowAirdrop());
    co_await EventGameManager::Settled();
    ShowToday();
}

Task<> MainMenuWindow::ReloadRoster() {
    auto session = APIManager::Instance().data;
    Start(heroCard->Show(session->VmListHero->SelectedHero())); // who is known already needn't wait for the server
    Task<bool> heroes = Logged(session->VmListHero->ReloadHeroList());
    const auto equipment = co_await Logged(session->EquipmentViewModel->GetListEquipmentDataModelAsync());
    if (!co_await heroes || !equipment)
        co_return Log::Error("Vao day: the heroes or their equipment could not be fetched");
    co_await heroCard->Show(session->VmListHero->SelectedHero());
    notifyHero->Reload();
    notifyInventory->Reload();
}

void MainMenuWindow::UI_Close() {
    APIManager::Data().VmListGuildSeason->UnBind(this);
    panelMysticalShop->Close();
    panelLunarEventShop->Close();
    panelLunarCheckIn->Close();
    BaseMainMenuWindow::UI_Close();
}

void MainMenuWindow::RefreshProfile() {
    const auto player = Player();
    if (!player) return;
    txtUserName->text = player->GetName();
    GetComponent<UIFeatureUnlockHandler>()->DetectUnlockedFunctions();
    buttonDailyLogin->GetObject().SetActive(Properties().showBeginnerDailyReward);
    if (Properties().showBeginnerDailyReward) CheckDailyLogin();
    const std::string avatar = player->extra_data ? player->extra_data->avatar_code : "";
    if (const CharacterData* face = DataMyInfo::GetCharacterByAvatarID(avatar)) {
        imgAvatar->sprite = ControllerSprite::Get(face->GetAvatarName(false));
    }
}

// Entries with a question in front

void MainMenuWindow::OnPvpClicked() {
    const auto model = RemoteConfigService::Get<RemoteArenaFeatureConfig>();
    if (!model || !model->GetConfig(APIManager::Config().Environment)) return;
    const RemoteArenaFeatureConfigData& arena = *model->GetConfig(APIManager::Config().Environment);
    if (AppVersionInfo::GetAppVersionFromString(appVersion->name) <
        AppVersionInfo::GetAppVersionFromString(arena.version)) {
        ControllerPopup::ShowNotice(
            "Your client need to be updated to new version to play arena mode.\nVersion required: " + arena.version);
    } else if (arena.isMaintaining) {
        ControllerPopup::ShowNotice(arena.maintainContent);
    } else {
        SpecialExtensionUI::ShowWindow(WindowSignal::Arena);
    }
}

void MainMenuWindow::OnHeroesClicked() {
    auto properties = std::make_shared<HeroSelectionWindowProperties>();
    properties->vmHeroInfo = APIManager::Data().VmListHero->SelectedHero();
    SpecialExtensionUI::ShowAfWindow(UINameType::HeroSelectionWindow, properties);
}

void MainMenuWindow::OnUserInfoClicked() {
    panelUserInfo->Open();
}

static Task<> OpenMissions() {
    {
        ApiLoading loading;
        co_await APIManager::Data().QuestViewModel->GetAchievement();
    }
    SpecialExtensionUI::ShowAfPopup(UINameType::QuestWindow);
}

void MainMenuWindow::OnMissionsClicked() {
    Start(Shown(OpenMissions()));
}

void MainMenuWindow::OnDailyLoginClicked() {
    const auto& rewards = APIManager::Data().DailyRewardViewModel->dailyRewardData;
    if (!rewards || rewards->beginner_rewards.empty()) {
        SpecialExtensionUI::ShowAfPopup(UINameType::QuestWindow);
    } else if (Properties().onOpenDailyLogin) {
        Properties().onOpenDailyLogin();
    }
}

void MainMenuWindow::OnOpenReferral() {
    const auto member = SdkGuildHelper::GetUserTarnicProfile();
    const auto player = Player();
    const bool isConnected = member && !member->address.empty() && player && !player->kovex_id.empty();
    if (isConnected) return SpecialExtensionUI::ShowPopup(UIId::UIPopupName::ReferralProgramPopup);
    SpecialExtensionUI::ShowConfirm({.message = "Please connect your Kovex Wallet and Kovex ID to using this feature",
                                     .textConfirm = "Connect",
                                     .onConfirm = [self = Ref(this)] { self->OnUserInfoClicked(); },
                                     .isShowCancel = true});
}

void MainMenuWindow::OnAirdropClicked() {
    const auto& event = FactoryApi::Get<ApiAirdrop>()->Data().Config;
    if (!event) return;
    if (event->is_join) return SpecialExtensionUI::ShowWindow(WindowSignal::Airdrop);
    AirdropPopup::Open(*event);
}

} // namespace game
