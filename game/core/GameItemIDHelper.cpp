/*
 * Looks up the kind of a content id by its prefix, then groups the kinds into broader resource
 * types.
 */
#include "game/core/GameItemIDHelper.h"

#include "engine/data/Numbers.h"

#include <stdexcept>

namespace game {
namespace {

using IDType = GameItemIDHelper::IDType;

struct Prefix {
    std::string_view digits;
    IDType type;
};
// Each prefix is two digits long and appears once, so the order of the rows doesn't affect the
// result.
constexpr Prefix prefixes[] = {
    {"10", IDType::Hero},   {"20", IDType::Weapon},   {"27", IDType::Weapon},   {"21", IDType::Backpack},
    {"22", IDType::Gloves}, {"23", IDType::Armor},    {"24", IDType::Boots},    {"25", IDType::Necklace},
    {"26", IDType::Hat},    {"30", IDType::Material}, {"40", IDType::Currency}, {"50", IDType::Enemies},
    {"70", IDType::Chest},  {"73", IDType::Chest},    {"74", IDType::Chest},    {"71", IDType::Box},
    {"72", IDType::Box},    {"80", IDType::Package},
};

} // namespace

IDType GameItemIDHelper::GetIDType(std::string_view id) {
    // Numbers arrive here as text, so 100001 is a hero, but 10001 has five digits and stays
    // undefined.
    if (id.size() != 6) return IDType::Undefined;
    for (const Prefix& prefix : prefixes) {
        if (id.starts_with(prefix.digits)) return prefix.type;
    }
    return IDType::Undefined;
}

TypeResource GameItemIDHelper::ResourceOf(IDType type) {
    if (type == IDType::Undefined) return TypeResource::None;
    if (type == IDType::Hero || type == IDType::Enemies) return TypeResource::Hero;
    // Depends on the order of `IDType`: Weapon to Hat are equipment, and what follows is a normal
    // item. A kind inserted before Hat would become equipment.
    return type <= IDType::Hat ? TypeResource::Equipment : TypeResource::NormalItem;
}

int GameItemIDHelper::ConvertFromString(std::string_view id) {
    if (id.empty()) return -1;
    if (auto number = engine::ParseNumber<int>(id)) return *number;
    throw std::invalid_argument(fmt::format("\"{}\" is no content id", id));
}

} // namespace game
