#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// The rarity of a blockchain hero, as the server numbers it.
enum class TypeRarityNFT : std::int32_t { S, SS, SSR, SSR_PLUS, ARTIFACT, None };
REFLECT_ENUM(TypeRarityNFT, S, SS, SSR, SSR_PLUS, ARTIFACT, None)

} // namespace game
