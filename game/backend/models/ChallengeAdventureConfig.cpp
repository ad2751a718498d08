/*
 * Turns the texts and numbers of a challenge's configuration into demands, descriptions, rewards
 * and ranks that can be used directly. Numbers kept as text go through `ParseNumber`, and what
 * can't be read falls back to a value meaning none. Heroes and buffs are looked up in
 * `ContentManager`, whose instance must exist before conditions or buffs are asked for.
 */
#include "game/backend/models/ChallengeAdventureConfig.h"

#include "engine/core/Log.h"
#include "engine/data/Numbers.h"
#include "engine/data/TextFormat.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/BuffData.h"
#include "game/content/rows/CharacterData.h"

using engine::FormatText;
using engine::ParseNumber;

namespace game {
namespace {

/// The part behind the first separator, up to the next one; empty without one.
std::string_view SecondPart(std::string_view text, char separator) {
    std::size_t first = text.find(separator);
    if (first == text.npos) return "";
    text.remove_prefix(first + 1);
    // Without a second separator `find` gives `npos`, and `substr` then takes all the rest: both
    // "a-b" and "a-b-c" give "b". The result points into the caller's text and must not outlive
    // it.
    return text.substr(0, text.find(separator));
}

using Pairs = std::vector<std::pair<int, int>>;

// Both lists must be equally long, since only the ids are counted; `GetItems` and `GetEquips`
// check that first.
Pairs Pair(const std::vector<std::int32_t>& ids, const std::vector<std::int32_t>& values) {
    Pairs pairs;
    for (std::size_t i = 0; i < ids.size(); i++) pairs.emplace_back(ids[i], values[i]);
    return pairs;
}

} // namespace

std::vector<ChallengeDemand> ChallengeCondition::GetConditions(const HeroDataModel& selectedHero) const {
    const ContentManager& content = *ContentManager::Instance();
    const CharacterData* selected = content.GetCharacterData(selectedHero.ingame_id);
    const CharacterData* wanted = content.GetCharacterData(ParseNumber<int>(hero_id).value_or(0));
    auto wantedClass = engine::EnumFromName<CharacterClass>(hero_class);
    auto wantedType = engine::EnumFromName<AttackType>(hero_attack_type);

    std::vector<ChallengeDemand> demands;
    // Each restriction that is set adds one demand, with whether the selected hero meets it; one
    // that is unset or unreadable adds none.
    if (wanted) {
        demands.push_back({selectedHero.ingame_id == wanted->CharID, "Using hero " + wanted->CharacterName});
    }
    if (wantedClass) {
        // A selected hero without a content row fails the demand instead of being read through a
        // null pointer.
        demands.push_back({selected && selected->CharacterClass == *wantedClass,
                           FormatText("Using heroes with the {0} class", engine::EnumName(*wantedClass))});
    }
    if (wantedType) {
        demands.push_back({selected && selected->AttackType == *wantedType,
                           FormatText("Using heroes with the {0} attack", engine::EnumName(*wantedType))});
    }
    if (hero_level > 0) {
        demands.push_back(
            {selectedHero.level >= hero_level, FormatText("Using heroes of level {0} or higher", hero_level)});
    }
    return demands;
}

ChallengeDemand ChallengeConfig::GetWinCondition() const {
    return {true, FormatText("Complete game in {0} seconds", amount)};
}

std::vector<std::string> ChallengeDebuff::GetBuffs() const {
    std::vector<std::string> texts;
    if (!hero_skill.empty()) texts.push_back(hero_skill == "All" ? "Lock All Skill" : "Lock skill " + hero_skill);
    // Adds no line for `noBuff`, nor for an id that has no content row.
    auto addBuff = [&](std::string_view whose, int id) {
        const BuffData* buff = id == noBuff ? nullptr : ContentManager::Instance()->GetBuffData(id);
        if (buff) texts.push_back(fmt::format("{} {}", whose, buff->Name));
    };
    addBuff("Hero debuff", GetDebuffId());
    addBuff("Monster buff", GetBuffId());
    return texts;
}

int ChallengeDebuff::GetDebuffId() const {
    // Missing or unreadable text becomes `noBuff`, so `GetBuffs` has a single value to test for.
    return ParseNumber<int>(debuff_hero).value_or(noBuff);
}

int ChallengeDebuff::GetBuffId() const {
    return ParseNumber<int>(buff_monster).value_or(noBuff);
}

Pairs ChallengeReward::GetItems() const {
    // Lists of different length can't be paired reliably, so they are logged and give no items at
    // all.
    if (item_ids.size() == item_values.size()) return Pair(item_ids, item_values);
    engine::Log::Error("{} have item ids != rarity", challenge_reward_id);
    return {};
}

Pairs ChallengeReward::GetEquips() const {
    if (equipment_ids.size() == equipment_rarities.size()) return Pair(equipment_ids, equipment_rarities);
    engine::Log::Error("{} have equipment ids != rarity", challenge_reward_id);
    return {};
}

bool ChallengeRankingReward::IsInRank(int place) const {
    if (auto single = ParseNumber<int>(rank)) return place == *single;
    if (rank.find("Above") != rank.npos) return ParseNumber<int>(SecondPart(rank, ' ')) == place;
    // A range such as "4-10" includes both ends, so places 4 and 10 belong to it. If either end
    // can't be read, no place does.
    auto first = ParseNumber<int>(std::string_view(rank).substr(0, rank.find('-')));
    auto last = ParseNumber<int>(SecondPart(rank, '-'));
    return first && last && *first <= place && place <= *last;
}

int ChallengeAdventureConfig::GetFloor() const {
    // The floor is the second word of the name: "Floor 12" gives 12, and a second word that is no
    // number gives -1.
    return ParseNumber<int>(SecondPart(name, ' ')).value_or(-1);
}

} // namespace game
