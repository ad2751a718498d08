/*
 * Draws the rows of the personal leaderboards and switches between their sections. An entry of the
 * campaign or hero list first goes through ShowMarks, which blanks an empty row or marks the
 * selected and the player's own one; then the shared fields are set, followed by the value of that
 * board. Changing the tab closes the old section with its rows and turns on only the new header,
 * so the rows have to be shown separately.
 */
#include "game/meta/menu/worldboss/PersonalLeaderboardPanel.h"

#include "engine/core/Log.h"
#include "engine/data/Numbers.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/sdk/SdkGuildHelper.h"

using namespace engine;

namespace game {
namespace {

// Taken when a hero id is empty or not a number; an unknown number doesn't fall back to it.
constexpr int defaultLeaderboardHero = 101002;

template <class Row>
void DisableSection(SceneObject& header, const std::vector<Ref<Row>>& rows, Row& own) {
    header.SetActive(false);
    for (const Ref<Row>& row : rows) row->Hide();
    own.Hide();
}

// Each case of the two switches returns, so only a value without a case gets here.
void LogUnknownTab(PersonalLeaderboardPanel::Tab tab) {
    Log::Error("Not handle tab: {}", static_cast<int>(tab));
}

} // namespace

// Rows

void PersonalLeaderBoardItem::OnCreated() {
    button->onClick.Add(this, [this] {
        if (onSelected) onSelected(Index, *this);
    });
}

void PersonalLeaderBoardItem::ApplyData(int rank, const std::string& userName, const std::string& avatar,
                                        const std::string& guildName) {
    rankComponent->SetRank(rank);
    textUserName->text = userName;
    textGuildName->text = guildName.empty() ? notInGuildText : guildName;
    // The avatar text may be a hero id: 101002 is looked up as that number, and text that doesn't
    // parse as 0. If no hero is found, the text goes to the avatar lookup instead.
    if (const CharacterData* hero =
            ContentManager::Instance()->GetCharacterData(ParseNumber<int>(avatar).value_or(0))) {
        userAvatarComponent->LoadAvatarBasedCharData(*hero);
    } else {
        userAvatarComponent->ApplyImageIcon(SdkGuildHelper::GetUserAvatarUrl(avatar));
    }
}

void PersonalLeaderBoardItem::ShowUserItem(bool isOwn) {
    for (const Ref<SceneObject>& highlight : highlighObjects) highlight->SetActive(isOwn);
}

template <class Model>
bool PersonalLeaderBoardItem::ShowMarks(int index, const LeaderboardItemData<Model>& entry) {
    Index = index;
    // An empty row is made transparent, not inactive, so its object stays in place; its old texts
    // remain and are merely invisible.
    canvasGroup->alpha = entry.isEmptyModel ? 0 : 1;
    if (entry.isEmptyModel) return false;
    // Ranks are compared, not indexes: with a selected rank of 5, the row of rank 5 is marked
    // wherever it stands.
    SetSelected(entry.model.rank == entry.currentSelectedRank);
    ShowUserItem(entry.model.rank == entry.currentUserRank);
    return true;
}

void PersonalLeaderBoardCampaignItem::ApplyData(int rank, const std::string& userName, const std::string& avatar,
                                                const std::string& guildName, int highestValue) {
    PersonalLeaderBoardItem::ApplyData(rank, userName, avatar, guildName);
    textHighestValue->text = std::to_string(highestValue);
}

void PersonalLeaderBoardCampaignItem::ApplyData(int index, const LeaderboardCampaignItemData& entry) {
    if (!ShowMarks(index, entry)) return;
    const LeaderboardCampaignViewData& row = entry.model;
    ApplyData(row.rank, row.userName, row.userAvatarUrl, row.guildName, row.highestValue);
}

void PersonalLeaderboardHeroItem::ApplyData(int rank, const std::string& userName, const std::string& avatar,
                                            const std::string& guildName, const std::string& heroId, int heroLevel) {
    PersonalLeaderBoardItem::ApplyData(rank, userName, avatar, guildName);
    ApplyHeroData(heroId);
    textHeroLevel->text = std::to_string(heroLevel);
}

void PersonalLeaderboardHeroItem::ApplyData(int index, const LeaderboardHeroItemData& entry) {
    if (!ShowMarks(index, entry)) return;
    const LeaderboardHeroViewData& row = entry.model;
    ApplyData(row.rank, row.userName, row.userAvatarUrl, row.guildName, row.heroId, row.heroLevel);
}

void PersonalLeaderboardHeroItem::ApplyHeroData(const std::string& heroId) {
    const std::optional<int> number = ParseNumber<int>(heroId);
    // An empty id quietly gets the default hero, while text such as abc is logged first and then
    // gets it too.
    if (!number && !heroId.empty()) Log::Error("convert hero id failed: {}", heroId);
    const CharacterData* hero = ContentManager::Instance()->GetCharacterData(number.value_or(defaultLeaderboardHero));
    textHeroName->text = hero ? hero->CharacterName : "";
    // Switched both ways, since the row may have hidden its avatar for an earlier entry.
    heroAvatarComponent->GetObject().SetActive(hero != nullptr);
    if (!hero) return Log::Error("Cannot find hero with id: {}", heroId);
    heroAvatarComponent->LoadAvatarBasedCharData(*hero);
}

void PersonalLeaderBoardAchievementItem::ApplyData(int rank, const std::string& userName, const std::string& avatar,
                                                   const std::string& guildName, int achievement) {
    PersonalLeaderBoardItem::ApplyData(rank, userName, avatar, guildName);
    textAchievement->text = std::to_string(achievement);
}

// The panel

void PersonalLeaderboardPanel::OnSelectTab(Tab tab) {
    // Has to come before the assignment, because it closes whatever currentTab still names.
    // Choosing the open tab again hides its rows too.
    DisableCurrentTab();
    currentTab = tab;
    OpenCurrentTab();
}

void PersonalLeaderboardPanel::DisableCurrentTab() {
    switch (currentTab) {
    case Tab::Campaign: return DisableSection(*campaignHeader, campaignItems, *currentCampaignItem);
    case Tab::Hero: return DisableSection(*heroHeader, heroItems, *currentHeroItem);
    // This tab uses the achievement section; the next has none, so no section is opened for it.
    case Tab::HeroNFT: return DisableSection(*achievementHeader, achievementItems, *currentAchievementItem);
    case Tab::PetNFT: return;
    }
    LogUnknownTab(currentTab);
}

void PersonalLeaderboardPanel::OpenCurrentTab() {
    switch (currentTab) {
    case Tab::Campaign: return campaignHeader->SetActive(true);
    case Tab::Hero: return heroHeader->SetActive(true);
    case Tab::HeroNFT: return achievementHeader->SetActive(true);
    case Tab::PetNFT: return;
    }
    LogUnknownTab(currentTab);
}

} // namespace game
