#pragma once
#include "engine/core/Component.h"

namespace game {

/// The mark on the ground that shows where a skill is aimed; the root component of an aim mark's template.
class BaseSpellIndicator : public engine::Component {};

} // namespace game
