#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace game {
class HeroInfoViewModel;
}

namespace arena {

/// The icon of one ability, which can be chosen.
class ArenaSkillTab final : public engine::Component {
public:
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Toggle> toggle;
    REFLECT(ArenaSkillTab, icon, toggle)
};

/// What a hero's weapon and skills do in the arena, where they differ from battles. One of them is explained.
class ArenaSkillSheet final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> tabs;
    engine::Ref<engine::Text> txtName, txtRest, txtDescription;
    REFLECT(ArenaSkillSheet, tabs, txtName, txtRest, txtDescription)

    struct Ability {
        std::string name, iconPath, description;
        int rest = 0; // milliseconds between two casts; none is shown for 0
    };

    void Show(const game::HeroInfoViewModel& hero);

private:
    void Explain(const Ability& ability);

    float haste = 0; // fraction of a skill's rest that the hero saves
};

} // namespace arena
