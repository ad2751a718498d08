#pragma once
#include "engine/core/Event.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/content/ResourceType.h"

namespace game {

/// How much the player has of something, with a button to get more.
class CurrencyItem final : public engine::Component {
public:
    ResourceType Type{};
    engine::Ref<engine::Image> ImageIcon;
    engine::Ref<engine::Text> TextValue;
    engine::Ref<engine::Button> ButtonAdd;
    REFLECT(CurrencyItem, Type, ImageIcon, TextValue, ButtonAdd)

    /// The player wants more of what this one shows.
    static engine::Event<CurrencyItem&>& OnAdd();

    void SetValue(int value) { TextValue->SetNumber(value); }

    void OnCreated() override;
    void OnEnabled() override;

private:
    void Add() { OnAdd().Post(*this); }
};

} // namespace game
