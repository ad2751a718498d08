/*
 * Prefers the key made for the side and length, and returns it too when neither asset exists;
 * themeID 3 gives "Walls_3".
 */
#include "game/content/levels/LevelSide.h"

#include "engine/assets/Assets.h"

#include <fmt/format.h>

namespace game {

std::string WallModelKey(int themeID, LevelSide side, int length) {
    std::string forAll = fmt::format("Walls_{}", themeID);
    std::string exact = fmt::format("{}_{}{}", forAll, engine::EnumName(side), length);
    return engine::Assets::Has(exact) || !engine::Assets::Has(forAll) ? exact : forAll;
}

} // namespace game
