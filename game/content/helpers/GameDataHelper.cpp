#include "game/content/helpers/GameDataHelper.h"

#include "engine/data/Numbers.h"
#include "game/content/ContentManager.h"
#include "game/core/events/APIEventManager.h"

#include <ranges>

namespace game {
namespace {

std::vector<std::string> SplitAt(char separator, std::string_view text) {
    std::vector<std::string> pieces;
    for (auto piece : std::views::split(text, separator)) pieces.emplace_back(piece.begin(), piece.end());
    return pieces;
}

template <class Number>
std::vector<Number> NumbersIn(std::string_view text) {
    std::vector<Number> numbers;
    for (const std::string& piece : SplitAt(';', text)) {
        const std::optional<Number> number = engine::ParseNumber<Number>(piece);
        if (!number) throw ContentError(fmt::format("'{}' in '{}' is no number", piece, text));
        numbers.push_back(*number);
    }
    return numbers;
}

} // namespace

std::vector<int> GameDataHelper::GetIds(std::string_view keys) {
    return NumbersIn<int>(keys);
}

std::vector<UpStatFLoat> GameDataHelper::GetStatByString(std::string_view ids, std::string_view values) {
    return GetStats(NumbersIn<int>(ids), NumbersIn<float>(values));
}

std::vector<std::string> GameDataHelper::GetStringIds(std::string_view keys) {
    constexpr std::string_view blanks = " \t\r\n";
    const std::size_t first = std::min(keys.find_first_not_of(blanks), keys.size());
    return SplitAt('-', keys.substr(first, keys.find_last_not_of(blanks) + 1 - first));
}

std::vector<UpStatFLoat> GameDataHelper::GetStats(std::span<const int> ids, std::span<const float> values) {
    std::vector<UpStatFLoat> stats;
    for (std::size_t i = 0; i < std::min(ids.size(), values.size()); i++) stats.push_back({ids[i], values[i]});
    return stats;
}

engine::OrderedMap<const GameItem*, int> GameDataHelper::GetConsumeUpgade(std::span<const int> ids,
                                                                          std::span<const int> counts) {
    engine::OrderedMap<const GameItem*, int> items;
    for (std::size_t i = 0; i < std::min(ids.size(), counts.size()); i++) {
        const GameItem* item = ContentManager::Instance()->GetGameItem(ids[i]);
        if (!item) continue;
        if (items.contains(item)) throw ContentError(fmt::format("an upgrade takes item {} twice", ids[i]));
        items[item] = counts[i];
    }
    return items;
}

void GameDataHelper::UpgradebleSuccess() {
    APIEventManager::Dispatcher().PostEvent(EventID::UserInventoryItemUpdate);
}

} // namespace game
