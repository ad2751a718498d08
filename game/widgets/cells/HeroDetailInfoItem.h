#pragma once
#include "engine/ui/Text.h"
#include "game/ui/lists/ModifiedGridListView.h"

#include <string>

namespace game {

/// A row with a label and its value.
class HeroDetailInfoItem final : public engine::Component, public IModifiedGridListViewItem {
public:
    engine::Ref<engine::Text> textLabel, textValue;
    REFLECT(HeroDetailInfoItem, textLabel, textValue)

    const std::string& Label() const { return textLabel->text; }
    const std::string& Value() const { return textValue->text; }
    void SetLabel(std::string label) { textLabel->text = std::move(label); }
    void SetValue(std::string value) { textValue->text = std::move(value); }
};

} // namespace game
