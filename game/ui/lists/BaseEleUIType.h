#pragma once
#include "engine/data/Reflect.h"

namespace game {

/// What a layout has for one value of an enumeration: a tab, a card, the name of a sprite.
template <class TEnum, class TElement>
struct BaseEleUIType {
    TEnum type{};
    TElement refData{};
    REFLECT(BaseEleUIType, type, refData)
};

} // namespace game
