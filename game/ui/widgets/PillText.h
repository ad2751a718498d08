#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Text.h"

#include <string>

namespace game {

/// A short text on a pill.
class PillText final : public engine::Component {
public:
    engine::Ref<engine::Text> text;
    REFLECT(PillText, text)

    std::string& Text() { return text->text; }
};

} // namespace game
