#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ItemList.h"
#include "game/backend/core/Refresher.h"
#include "game/guild/activities/GuildBossWindowProperties.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"
#include "game/session/GuildBossItemModel.h"
#include "game/ui/widgets/Countdown.h"
#include "game/ui/widgets/UltimateButton.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/AvatarComponent.h"

namespace game {

class GuildBossWindow;
struct MenuRequest;

/// The card of a boss that can be fought, is defeated or is still locked.
class GuildBossViewItem final : public engine::ItemCell<GuildBossItemModel, engine::Ref<GuildBossWindow>> {
public:
    engine::Ref<engine::Button> buttonSelect, buttonLeaderboard;
    engine::Ref<engine::SceneObject> availableLayout, comingSoonLayout, imageBoss, bossDeadHolder, topUserHolder;
    engine::Ref<engine::Text> textResetTime, textBossName, textBossHp, textTopUserName, textDamageCaused,
        textTicketRequired, textLockContent;
    engine::Ref<engine::Image> imageBossHpFill;
    engine::Ref<CharVisualComponent> characterRenderer;
    engine::Ref<AvatarComponent> userAvatar;
    engine::Ref<UltimateButton> buttonPlay, buttonLock;
    std::string resetTimeFormat = "Reset in: <color=#70FA64>{0}</color>";
    std::string comebackTimeFormat = "Boss will return at <color=#70FA64>{0}</color> UTC";
    std::string bossHpFormat = "{0}/{1}";
    std::string bossDestroyedText = "Boss has been destroyed";
    std::string notEnoughTicketText = "Not Enough Ticket";
    REFLECT(GuildBossViewItem, buttonSelect, buttonLeaderboard, availableLayout, comingSoonLayout, imageBoss,
            bossDeadHolder, topUserHolder, textResetTime, textBossName, textBossHp, textTopUserName, textDamageCaused,
            textTicketRequired, textLockContent, imageBossHpFill, characterRenderer, userAvatar, buttonPlay, buttonLock,
            resetTimeFormat, comebackTimeFormat, bossHpFormat, bossDestroyedText, notEnoughTicketText)

    void Initialize() override;
    void UpdateContent(const GuildBossItemModel& boss) override;

private:
    void ShowTopUser(const GuildBossTopUserData* user);
    void ShowPlayButton(const GuildBossItemModel& boss);
    void StartCountdown(const GuildBossItemModel& boss);

    Countdown resetTime{*this};
};

class GuildBossScrollView final : public engine::ItemList<GuildBossItemModel, engine::Ref<GuildBossWindow>> {
public:
    REFLECT_DERIVED(GuildBossScrollView, RecyclingList, cellPrefab, cellSize)
};

/// The bosses of the player's guild, from where members fight them and look at who has done how much damage.
class GuildBossWindow final : public BaseMainMenuWindow<GuildBossWindowProperties> {
public:
    engine::Ref<GuildBossScrollView> guildBossScrollView;
    float scrollDuration = 0.5f; // seconds
    engine::Ref<engine::Text> textTicket, textRefreshTicket;
    std::string textTicketFormat = "{0}/{1}";
    engine::Color normalTextTicketColor, notValidTextTicketColor;
    engine::Ref<engine::SceneObject> ticketRefresh; // shown while no ticket is left
    engine::Ref<ListState> state;
    REFLECT_DERIVED(GuildBossWindow, WindowScreen, guildBossScrollView, scrollDuration, textTicket, textRefreshTicket,
                    textTicketFormat, normalTextTicketColor, notValidTextTicketColor, ticketRefresh, state)

    /// Without a record it shows the player's guild as it is now.
    static engine::Task<> Open(MenuRequest request);

    // By the index of an entry.
    void OnPlayAsync(int index);
    void OnViewLeaderboard(int index);
    void OnSelect(int index);
    /// Its time is over: asks what has become of the boss.
    void OnItemRefresh(int index);

    void AddListeners() override;
    void OnSetProperties(GuildBossWindowProperties& props) override;
    void OnEnabled() override;

private:
    engine::Task<> Play(GuildBossItemModel boss);
    engine::Task<> ShowLeaderboard(GuildBossItemModel boss);
    engine::Task<> RefreshBoss(int fightId, engine::CancelToken cancel);
    void ShowTickets();
    void ShowBosses();
    engine::Task<> Reload();

    Countdown ticketTime{*this};
    Refresher reloading{*this, [this] { return Reload(); }};
    engine::Task<> acting;            // a fight or a ranking is about to open
    engine::CancelSource itemRefresh; // of the list that is shown
};

} // namespace game
