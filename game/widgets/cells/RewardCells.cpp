/*
 * Fills the small displays for rewards, ranks and the guild season. The item cell turns an id into
 * picture paths through static lookups in the content, where an empty path means that nothing was
 * found and hides the picture. The hero and rank cells show what their caller hands them, while
 * the season badge fetches its own data from the session whenever it is enabled.
 */
#include "game/widgets/cells/RewardCells.h"

#include "engine/data/Numbers.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/ExtensionException.h"
#include "game/backend/models/GuildModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/backend/models/RewardModels.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/RarityData.h"
#include "game/core/GameItemIDHelper.h"
#include "game/core/extensions/ExtensionCurrency.h"
#include "game/session/APIData.h"
#include "game/session/ViewModel.h"
#include "game/ui/lookups/ControllerSprite.h"

#include <sstream>
#include <stdexcept>

using namespace engine;

namespace game {

void ItemUISmallReward::LoadData(const ItemRewardData& reward) {
    auto show = [](Image& image, const std::string& path) {
        image.sprite = path;
        image.GetObject().SetActive(!path.empty());
    };
    const std::string id = std::to_string(reward.ItemID);
    show(*imgFrame, GetRarityIconPath(id, reward.ItemRarity));
    show(*imgIcon, GetItemIconPath(id));
    txtQuantity->text = ExtensionCurrency::FormatWithCommas(reward.ItemValue);
}

// The kind of id picks the content table, and the first test that matches wins. An id that doesn't
// parse counts as 0, and a row that isn't found gives an empty path.
std::string ItemUISmallReward::GetItemIconPath(const std::string& id) {
    auto iconOf = [](const auto* row) { return row ? row->IconPath : std::string(); };
    const ContentManager& content = *ContentManager::Instance();
    const int number = ParseNumber<int>(id).value_or(0);
    if (GameItemIDHelper::IsEquipmentId(id)) return iconOf(content.GetEquipmentData(number));
    if (GameItemIDHelper::IsGameItemId(id)) return iconOf(content.GetGameItem(number));
    if (GameItemIDHelper::IsCharacterId(id)) return iconOf(content.GetCharacterData(number));
    return "";
}

// Heroes have frames of their own; the other known kinds share the equipment frame.
std::string ItemUISmallReward::GetRarityIconPath(const std::string& id, int rarity) {
    const RarityData* row = RarityService::GetRarityData(rarity, false);
    const TypeResource kind = GameItemIDHelper::GetTypeResourceOfItem(id);
    if (!row || kind == TypeResource::None) return "";
    return kind == TypeResource::Hero ? row->HeroIconPath : row->EquipIconPath;
}

// This also takes back the claimed mark, so `SetClaimed` has to come after it.
void ItemUIRewardBigHero::LoadData(const CharacterData& hero) {
    GetObject().SetActive(true);
    imgAvatar->sprite = ControllerSprite::Get(hero.GetAvatarName(false));
    txtLevel->text = "Lv.1";
    txtCharName->text = hero.CharacterName;
    objBarStar->SetActive(false);
    objClaimed->SetActive(false);
}

void ItemUISlotRank::LoadRank(int rank) {
    // With the three default sprites, rank 3 shows `arrSprRank[2]` and rank 4 shows the text "4".
    // Ranks of 0 and below get no medal and are written out as they are.
    const bool hasMedal = rank >= 1 && rank <= std::ssize(arrSprRank);
    iconRank->GetObject().SetActive(hasMedal);
    if (hasMedal) iconRank->sprite = arrSprRank[rank - 1];
    txtRank->text = hasMedal ? "" : std::to_string(rank);
    // The plate goes together with the number, or it would stay visible without one beside the
    // medal.
    txtRank->GetObject().Parent()->SetActive(!hasMedal);
}

// Takes the first season of the list; an empty list leaves the badge as it was. What `ShowSeason`
// throws ends here and is shown, so a badly named season doesn't break the enabling of the window
// around it.
void ItemUIIconGuildSeason::OnEnabled() {
    try {
        const auto& seasons = APIManager::Data().VmListGuildSeason->Value();
        if (!seasons.empty()) ShowSeason(seasons[0].name);
    } catch (const std::exception& failure) {
        ExtensionException::ShowException(failure);
    }
}

// Seasons have names like "Season 5" and "Pre-Season 2".
void ItemUIIconGuildSeason::ShowSeason(const std::string& name) {
    std::string kind, digits;
    // Splits at whitespace: "Season 5" gives "5", shown at size 52 by default, and "Pre-Season 2"
    // gives "Pre-SS2" at size 26.
    std::istringstream(name) >> kind >> digits;
    const std::optional<int> number = ParseNumber<int>(digits);
    if (!number) throw std::invalid_argument("The guild season '" + name + "' has no number");

    const bool isPreSeason = kind.find("Pre") != std::string::npos;
    txtSeason->text = (isPreSeason ? "Pre-SS" : "") + std::to_string(*number);
    // `at` throws when the data lists too few sizes, which `OnEnabled` catches too.
    txtSeason->size = arrSize.at(isPreSeason ? 1 : 0);
}

} // namespace game
