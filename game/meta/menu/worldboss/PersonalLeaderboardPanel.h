#pragma once
#include "engine/screens/RecyclingList.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiGroup.h"
#include "game/backend/models/LeaderboardModels.h"
#include "game/widgets/cells/RankComponent.h"
#include "game/widgets/profile/AvatarComponent.h"

#include <functional>

namespace game {

struct BaseLeaderboardItemModel {
    int rank = 0;
    std::string userName, userAvatarUrl, guildName, userDescription;
};

struct LeaderboardCampaignViewData : BaseLeaderboardItemModel {
    int highestValue = 0;
};

struct LeaderboardHeroViewData : BaseLeaderboardItemModel {
    std::string heroId; // of its content row
    int heroLevel = 0;
    std::vector<BaseLeaderboardEquippedData> equipmentData;
};

/// What one row of a personal leaderboard is drawn from.
template <class Model>
struct LeaderboardItemData {
    Model model;
    bool isEmptyModel = false; // a blank row
    int currentSelectedRank = -1;
    int currentUserRank = -1;
};
using LeaderboardCampaignItemData = LeaderboardItemData<LeaderboardCampaignViewData>;
using LeaderboardHeroItemData = LeaderboardItemData<LeaderboardHeroViewData>;

/// One player in a personal leaderboard.
class PersonalLeaderBoardItem : public engine::ListCell {
public:
    engine::Ref<engine::UiGroup> canvasGroup;
    engine::Ref<RankComponent> rankComponent;
    engine::Ref<AvatarComponent> userAvatarComponent;
    engine::Ref<engine::Text> textUserName, textGuildName;
    std::string notInGuildText = "not participate";
    std::vector<engine::Ref<engine::SceneObject>> highlighObjects; // shown on the player's own row
    engine::Ref<engine::SceneObject> selectdObject;
    engine::Ref<engine::Button> button;
    REFLECT_DERIVED(PersonalLeaderBoardItem, ListCell, canvasGroup, rankComponent, userAvatarComponent, textUserName,
                    textGuildName, notInGuildText, highlighObjects, selectdObject, button)

    int Index = 0; // as its owner counts, also for a row outside a list
    std::function<void(int index, PersonalLeaderBoardItem& row)> onSelected;

    void ApplyData(int rank, const std::string& userName, const std::string& avatar, const std::string& guildName);
    void SetSelected(bool isSelected) { selectdObject->SetActive(isSelected); }
    void ShowUserItem(bool isOwn);
    void Show() { GetObject().SetActive(true); }
    void Hide() { GetObject().SetActive(false); }

    void OnCreated() override;

protected:
    /// Shows whether the row is selected or the player's own. False for a blank row, which has nothing more to draw.
    template <class Model>
    bool ShowMarks(int index, const LeaderboardItemData<Model>& entry);
};

class PersonalLeaderBoardCampaignItem final : public PersonalLeaderBoardItem {
public:
    engine::Ref<engine::Text> textHighestValue;
    REFLECT_DERIVED(PersonalLeaderBoardCampaignItem, PersonalLeaderBoardItem, textHighestValue)

    void ApplyData(int rank, const std::string& userName, const std::string& avatar, const std::string& guildName,
                   int highestValue);
    void ApplyData(int index, const LeaderboardCampaignItemData& entry);
};

class PersonalLeaderboardHeroItem final : public PersonalLeaderBoardItem {
public:
    engine::Ref<AvatarComponent> heroAvatarComponent;
    engine::Ref<engine::Text> textHeroName, textHeroLevel;
    REFLECT_DERIVED(PersonalLeaderboardHeroItem, PersonalLeaderBoardItem, heroAvatarComponent, textHeroName,
                    textHeroLevel)

    void ApplyData(int rank, const std::string& userName, const std::string& avatar, const std::string& guildName,
                   const std::string& heroId, int heroLevel);
    void ApplyData(int index, const LeaderboardHeroItemData& entry);
    /// An id that is empty or no number stands for the default hero. An unknown one shows no hero.
    void ApplyHeroData(const std::string& heroId);
};

class PersonalLeaderBoardAchievementItem final : public PersonalLeaderBoardItem {
public:
    engine::Ref<engine::Text> textAchievement;
    REFLECT_DERIVED(PersonalLeaderBoardAchievementItem, PersonalLeaderBoardItem, textAchievement)

    void ApplyData(int rank, const std::string& userName, const std::string& avatar, const std::string& guildName,
                   int achievement);
};

/// Switches between the sections of the personal leaderboards. Opening a tab shows only its header: whoever fills the
/// rows shows them.
class PersonalLeaderboardPanel final : public engine::Component {
public:
    enum class Tab : std::int32_t { Campaign, Hero, HeroNFT, PetNFT };
    template <class Row>
    using Rows = std::vector<engine::Ref<Row>>;

    engine::Ref<engine::SceneObject> scrollViewContent, heroHeader, campaignHeader, achievementHeader;
    engine::Ref<PersonalLeaderboardHeroItem> heroItemPrefab, currentHeroItem;
    engine::Ref<PersonalLeaderBoardCampaignItem> campaignItemPrefab, currentCampaignItem;
    engine::Ref<PersonalLeaderBoardAchievementItem> achievementItemPrefab, currentAchievementItem;
    int pageLimit = 20; // rows
    REFLECT(PersonalLeaderboardPanel, scrollViewContent, heroHeader, campaignHeader, achievementHeader, heroItemPrefab,
            currentHeroItem, campaignItemPrefab, currentCampaignItem, achievementItemPrefab, currentAchievementItem,
            pageLimit)

    Rows<PersonalLeaderboardHeroItem> heroItems;
    Rows<PersonalLeaderBoardCampaignItem> campaignItems;
    Rows<PersonalLeaderBoardAchievementItem> achievementItems;
    Tab currentTab = Tab::Campaign;
    int currentPage = 0;

    void ShowTab(int index) { OnSelectTab(static_cast<Tab>(index)); }
    void OnSelectTab(Tab tab);
    void ShowPageIndex(int index) { currentPage = index; }

private:
    void DisableCurrentTab();
    void OpenCurrentTab();
};

} // namespace game
