/*
 * Holds the weighted choice, the lookup of script values by label, and the opening of links.
 */
#include "game/core/GameHelper.h"

#include "engine/device/Device.h"

#include <numeric>
#include <stdexcept>

namespace game {

int GameHelper::ChooseRandom(std::span<const float> probs) {
    // Weights needn't add up to 1. With 1, 2, 1 and a draw of 0.5, rest is 2; taking off the first
    // leaves 1, which is below 2, so index 1 is chosen.
    double rest = std::accumulate(probs.begin(), probs.end(), 0.0) * engine::Random::Unit();
    int last = static_cast<int>(probs.size()) - 1;
    for (int i = 0; i < last; i++) {
        if (rest < probs[i]) return i;
        rest -= probs[i];
    }
    // The last index needs no test, so rounding can't run past the end.
    return last;
}

static std::string WithoutBlanks(std::string_view text) {
    std::string joined(text);
    std::erase(joined, ' ');
    return joined;
}

const std::string* GameHelper::FindDataValueByName(std::string_view name, std::span<const AdditionalKeyValue> datas) {
    std::string wanted = WithoutBlanks(name);
    // The first match wins, and the pointer leads into the caller's list.
    for (const AdditionalKeyValue& data : datas) {
        if (WithoutBlanks(data.label) == wanted) return &data.value;
    }
    return nullptr;
}

const std::string& GameHelper::GetDataValueByName(std::string_view name, std::span<const AdditionalKeyValue> datas) {
    if (const std::string* value = FindDataValueByName(name, datas)) return *value;
    throw std::invalid_argument("Cannot find data for label: " + std::string(name));
}

void GameHelper::OpenURL(const std::string& url) {
    engine::device->OpenUrl(url);
}

} // namespace game
