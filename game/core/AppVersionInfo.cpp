/*
 * Cuts a version text at its dots, parses each part as an int and keeps the first three.
 */
#include "game/core/AppVersionInfo.h"

#include "engine/data/Numbers.h"

#include <fmt/format.h>
#include <stdexcept>
#include <vector>

namespace game {

AppVersionInfo AppVersionInfo::GetAppVersionFromString(std::string_view text) {
    auto refusal = [text] { return std::invalid_argument(fmt::format("\"{}\" is no version", text)); };
    std::vector<std::int32_t> numbers;
    // Running up to and including the text's size lets "1.2." yield its empty last part too,
    // instead of dropping it.
    for (std::size_t start = 0; start <= text.size();) {
        std::size_t end = std::min(text.find('.', start), text.size());
        auto number = engine::ParseNumber<int>(text.substr(start, end - start));
        if (!number) throw refusal();
        numbers.push_back(*number);
        start = end + 1;
    }
    if (numbers.size() < 3) throw refusal();
    return {numbers[0], numbers[1], numbers[2]};
}

} // namespace game
