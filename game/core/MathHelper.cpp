/*
 * Converts between directions and angles, and between numbers and their text. Units differ by
 * method: the first two work in degrees, GetOxzAngleFromDirection in radians.
 */
#include "game/core/MathHelper.h"

#include "engine/data/Numbers.h"
#include "engine/data/TextFormat.h"

namespace game {

float MathHelper::CalculateAngleOf2Vector(const glm::vec3& from, const glm::vec3& to) {
    float angle = engine::Rotation::Between(from, to);
    // The cross product's y gives the side: from +z to +x it is positive, so the angle stays 90;
    // the reverse gives -90.
    return glm::cross(from, to).y < 0 ? -angle : angle;
}

glm::vec2 MathHelper::ConvertAngleToVector(float angle) {
    float radians = glm::radians(angle);
    return {std::cos(radians), std::sin(radians)};
}

float MathHelper::GetOxzAngleFromDirection(const glm::vec3& stick) {
    return std::atan2(stick.x, stick.y);
}

std::string MathHelper::ConvertNumberToText(std::int64_t number) {
    struct Unit {
        std::int64_t from;
        float size;
        std::string_view letter;
    };
    // Largest first, because the first match wins. 99999 and negative numbers match none and are
    // written in full.
    constexpr Unit units[]{{1'000'000'000, 1e9f, "B"}, {1'000'000, 1e6f, "M"}, {100'000, 1e3f, "K"}};
    for (const Unit& unit : units) {
        if (number < unit.from) continue;
        return engine::FormatText("{0:0.0}{1}", static_cast<float>(number) / unit.size, unit.letter);
    }
    return std::to_string(number);
}

double MathHelper::ParseDouble(std::string_view text) {
    std::string plain(text.substr(0, text.find('.')));
    std::erase(plain, ',');
    // Without a point, find returns npos; min turns that into the length, so substr yields nothing
    // instead of throwing.
    plain += text.substr(std::min(text.find('.'), text.size()));
    if (auto number = engine::ParseNumber<double>(plain)) return *number;
    throw std::invalid_argument("not a number: " + std::string(text));
}

} // namespace game
