#pragma once
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiGroup.h"
#include "game/account/services/RemoteConfigModels.h"
#include "game/core/OfLogin.h"
#include "game/meta/heroes/widgets/NotifyHeroIcon.h"
#include "game/meta/menu/hub/ButtonGuildSeason.h"
#include "game/meta/menu/hub/ChapterCard.h"
#include "game/meta/menu/hub/HeroCard.h"
#include "game/meta/menu/hub/MainMenuWindowProperties.h"
#include "game/meta/menu/hub/WorldBossButton.h"
#include "game/meta/menu/profile/PanelUserProfiler.h"
#include "game/meta/shop/holiday/EventShopPanel.h"
#include "game/ui/widgets/ItemButtonEvent.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/widgets/cells/CurrentAdBuffHolder.h"

namespace game {

/// The lobby: the player's hero, and a way to everything else. Loads anew whenever the player returns to it.
class MainMenuWindow final : public BaseMainMenuWindow<MainMenuWindowProperties> {
public:
    using Button = engine::Ref<engine::Button>;
    using Badge = engine::Ref<engine::SceneObject>;

    engine::Ref<engine::Image> imgBackground;
    engine::Ref<engine::Image> imgAvatar;
    engine::Ref<engine::Text> txtUserName;
    engine::Ref<HeroCard> heroCard;
    engine::Ref<ChapterCard> chapterCard;
    engine::Ref<PanelUserProfiler> panelUserInfo;
    engine::Ref<engine::UiGroup> canvasGroupBtnRight; // comes once the events are known

    // Always there
    Button buttonCampaign, buttonAdventure, buttonPvp, buttonHeroes, buttonUserInfo, buttonMissions, buttonDailyLogin;
    // For players with an account of the maker, as the operators like
    Button buttonOpenGuild, buttonLeaderboard, buttonRenting, buttonReferral, buttonEventOverview;
    engine::Ref<ButtonGuildSeason> panelGuildSeason;
    // For a while
    Button buttonGrowthPack, buttonGoldPack, buttonEquipPack, buttonDay7Pack;
    engine::Ref<WorldBossButton> buttonWorldBoss;
    engine::Ref<ItemButtonEvent> buttonAirdrop, buttonBattlePass;
    engine::Ref<PanelMysticalShop> panelMysticalShop;
    engine::Ref<PanelLunarEventShop> panelLunarEventShop;
    engine::Ref<PanelLunarDailyCheckIn> panelLunarCheckIn;

    // Ads
    Button buttonAdBuff; // hidden for now
    engine::Ref<CurrentAdBuffHolder> adBuffHolder;
    engine::Ref<engine::SceneObject> adSurface;

    engine::Ref<NotifyHeroIcon> notifyHero;
    engine::Ref<NotifyInventoryIcon> notifyInventory;
    Badge notifyDailyLogin, notifyQuest, notifyOffers;
    REFLECT_DERIVED(MainMenuWindow, WindowScreen, imgBackground, imgAvatar, txtUserName, heroCard, chapterCard,
                    canvasGroupBtnRight, buttonCampaign, buttonAdventure, buttonPvp, buttonHeroes, buttonUserInfo,
                    buttonMissions, buttonDailyLogin, buttonOpenGuild, buttonLeaderboard, buttonRenting, buttonReferral,
                    buttonEventOverview, panelGuildSeason, buttonGrowthPack, buttonGoldPack, buttonEquipPack,
                    buttonDay7Pack, buttonWorldBoss, buttonAirdrop, buttonBattlePass, panelMysticalShop,
                    panelLunarEventShop, panelLunarCheckIn, buttonAdBuff, adBuffHolder, adSurface, notifyHero,
                    notifyInventory, notifyDailyLogin, notifyQuest, notifyOffers, panelUserInfo)

    // Whether the event's screen has introduced itself since the login
    static inline const engine::PerApp<OfLogin<bool>> racingShowed, survivalShowed;

    /// Lets `owner` hear of a tap on any button of the lobby.
    void AddBtnsListener(engine::Component& owner, const std::function<void()>& onClick);
    void RemoveBtnsListener(engine::Component& owner);
    /// Shows the holiday's check-in again, if the operators have switched it on.
    void ActiveLunarCheckIn();

    // Entries that quests and tutorials lead to
    void OnHeroesClicked();
    void OnDailyLoginClicked();
    void OnUserInfoClicked();
    void OnOpenReferral();

    void OnCreated() override;
    void OnStarted() override;
    void OnEnabled() override;
    void OnUncovered() override;
    void AddListeners() override;
    void OnSetProperties(MainMenuWindowProperties& props) override;
    void UI_Close() override;

private:
    // Entries with a question in front
    void OnPvpClicked();
    void OnMissionsClicked();
    void OnAirdropClicked();

    engine::Task<> LoadData();
    void ShowToday();            // events, offers and red dots
    engine::Task<> ShowNewDay(); // the lobby was left open over midnight
    engine::Task<> ReloadRoster();
    void OnProfileChanged();
    void RefreshProfile();

    // What is there for this player now
    void ShowFeatures();
    void ShowCoreFeatures(bool isOn);
    void ShowOfferPacks();
    void ShowEventShops();
    void ShowGuildSeason();
    engine::Task<> ShowWorldBoss();
    engine::Task<> ShowAirdrop();
    engine::Task<> TellOfAirdrop(std::string eventId);

    void CheckDailyLogin();
    engine::Task<> CheckQuests(engine::CancelToken cancel);

    std::optional<RemoteConfigFeatureByEnvModel> features; // as the operators like it; none if they haven't said
    engine::CancelSource checkingQuests;
};

} // namespace game
