#pragma once
#include "engine/core/SceneObject.h"
#include "game/content/RowTypes.h"
#include "game/content/rows/CharacterData.h"

#include <span>
#include <string>

namespace game {

class HeroInfoViewModel;

// Each handle fills the children of one object of a layout.

/// Over a `Parts/Stars`.
struct StarsHandle {
    engine::Ref<engine::SceneObject> container;
    void Active(int count) const;
};

/// Over an object with the children "icn" and "txt_title".
struct CharacterClassHandle {
    engine::Ref<engine::SceneObject> container;
    void Set(CharacterClass characterClass) const;
};

/// Likewise; hidden for `AttackType::None`.
struct AttackTypeHandle {
    engine::Ref<engine::SceneObject> container;
    void Set(AttackType type) const;
};

/// One set bonus, over an object with the children "txt_title" and "txt_value".
struct SetHandle {
    static constexpr std::string_view emptyColor = "#C3BDB6";
    static constexpr std::string_view defaultColor = "#B89E7F";

    engine::Ref<engine::SceneObject> container;
    void SetTitle(bool isEmpty, const std::string& title) const;
    void SetValue(const std::string& value) const;
};

/// One line for each set that the hero wears, as far as the lines reach. The others, and all without a hero, are empty.
void ShowSetBonuses(std::span<const engine::Ref<engine::SceneObject>> lines, const HeroInfoViewModel* wearer);

} // namespace game
