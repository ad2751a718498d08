#pragma once
#include "engine/screens/ItemList.h"
#include "game/backend/core/Refresher.h"
#include "game/backend/models/WorldBossModels.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"
#include "game/ui/widgets/Countdown.h"
#include "game/ui/widgets/CurrencyButton.h"
#include "game/ui/widgets/UltimateButton.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"
#include "game/widgets/kit/ListState.h"

namespace game {

class WorldBossWindow;
struct MenuRequest;

/// One entry of the list of bosses. A locked one has only its order and its description.
struct WorldBossItemModel {
    int id = 0; // names the boss in requests
    int order = 0;
    int bossId = 0; // of its configuration
    int ingameBossCharId = 0;
    int playCount = 0; // today, against any boss
    std::string bossBannerImageUrl;
    int limitPlayPerDay = 0;
    std::string bossName;
    float bossMaxHp = 0;
    float bossCurrentHp = 0;
    std::int64_t periodEnd = 0; // Unix seconds; 0 when this boss's time had run out at the fetch
    std::int64_t endDate = 0;   // of the season
    int playCost = 0;
    std::string lockDescription;
    bool isLocked = false;
    std::string playCostItem;
};

/// The card of a boss that can be fought, is defeated or is still locked.
class WorldBossViewItem final : public engine::ItemCell<WorldBossItemModel, engine::Ref<WorldBossWindow>> {
public:
    engine::Ref<engine::Button> buttonSelect, buttonLeaderboard;
    engine::Ref<engine::SceneObject> availableHolder, notAvailableHolder, endTimeHolder, diedBossHolder, imageBoss;
    engine::Ref<engine::Text> textEndTime, textWorldBossName, textBossHp, textEnergyPrice, textLockDescription;
    engine::Ref<engine::Image> imageBanner, imageBossHpProcess, imageIconPrice;
    engine::Ref<CharVisualComponent> characterRenderer;
    engine::Ref<UltimateButton> buttonPlay, buttonLocked;
    std::string bossHpFormat = "{0}/{1}";
    std::string eventEndText = "The event has ended.";
    REFLECT(WorldBossViewItem, buttonSelect, buttonLeaderboard, availableHolder, notAvailableHolder, endTimeHolder,
            diedBossHolder, imageBoss, textEndTime, textWorldBossName, textBossHp, textEnergyPrice, textLockDescription,
            imageBanner, imageBossHpProcess, imageIconPrice, characterRenderer, buttonPlay, buttonLocked, bossHpFormat,
            eventEndText)

    void Initialize() override;
    void UpdateContent(const WorldBossItemModel& boss) override;

private:
    void ShowHealth(const WorldBossItemModel& boss);
    void ShowPrice(const WorldBossItemModel& boss);
    void ShowPlays(const WorldBossItemModel& boss);

    Countdown endTime{*this};
};

class WorldBossScrollView final : public engine::ItemList<WorldBossItemModel, engine::Ref<WorldBossWindow>> {
public:
    REFLECT_DERIVED(WorldBossScrollView, RecyclingList, cellPrefab, cellSize)
};

struct WorldBossWindowProperties : BaseMenuWindowProperties {
    WorldBossWindowProperties();

    WorldBossSeasonModel seasonData;
    std::shared_ptr<WorldBossListModel> worldBossDatas;
};

/// The bosses of the season, from where the player fights them and looks at their rankings.
class WorldBossWindow final : public BaseMainMenuWindow<WorldBossWindowProperties> {
public:
    engine::Ref<WorldBossScrollView> worldBossScrollView;
    float scrollDuration = 0.5f; // seconds
    engine::Ref<CurrencyButton> buttonEnergy;
    engine::Ref<engine::SceneObject> seasonTime; // with `textTimeEnd`; hidden when the season is over
    engine::Ref<engine::Text> textTimeEnd, textPlays;
    engine::Ref<engine::Button> buttonHelp;
    engine::Ref<ListState> state;
    REFLECT_DERIVED(WorldBossWindow, WindowScreen, worldBossScrollView, scrollDuration, buttonEnergy, seasonTime,
                    textTimeEnd, textPlays, buttonHelp, state)

    /// Opens it while the season is shown and its fights have begun. Once they are over, it also offers the rewards.
    static engine::Task<> Open(MenuRequest request);

    // By the index of an entry.
    void OnPlayAsync(int index);
    void OnOpenLeaderboard(int index);
    void OnSelect(int index);
    void OnItemRefresh() { refresher.Request(); }

    void AddListeners() override;
    void OnSetProperties(WorldBossWindowProperties& props) override;
    void OnEnabled() override;

private:
    void Fill();
    void ShowPlays();
    engine::Task<> Reload();
    void OnInventoryUpdate();
    engine::Task<> CrCheckPlay(engine::CancelToken cancel);

    Countdown eventRemainTime{*this};
    Refresher refresher{*this, [this] { return Reload(); }, Refresher::OnFailure::Log};
    engine::CancelSource checkingPlay;
    int _currentCheckTime = 0; // seconds until a tap on a play button counts again
};

} // namespace game
