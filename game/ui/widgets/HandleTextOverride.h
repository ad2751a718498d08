#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Slider.h"

#include <map>
#include <string>

namespace game {

/// Writes words above the two handles of a slider: "Left - One", "Right - Four".
class HandleTextOverride final : public engine::Component {
public:
    engine::Ref<engine::RangeSlider> _rangeSlider;
    std::map<int, std::string> _database{{1, "One"}, {2, "Two"}, {3, "Three"}, {4, "Four"}, {5, "Five"}};
    REFLECT(HandleTextOverride, _rangeSlider, _database)

    void OnStarted() override;

private:
    std::string HandleTextOverrideCallback(engine::RangeSlider::Handle handle, float value) const;
};

} // namespace game
