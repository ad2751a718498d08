#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

#include <functional>

namespace game {

struct CharacterData;

/// A cell of the avatar picker.
class Avatar final : public engine::Component {
public:
    engine::Ref<engine::Button> btnChoose;
    engine::Ref<engine::SceneObject> goChoosing; // tapped, but not confirmed yet
    engine::Ref<engine::SceneObject> goNotify;
    engine::Ref<engine::SceneObject> goSelected; // the player's avatar
    engine::Ref<engine::Image> imgIcon;
    REFLECT(Avatar, btnChoose, goChoosing, goNotify, goSelected, imgIcon)

    std::function<void(Avatar&)> OnChoose;
    const game::CharacterData* CharacterData = nullptr;
    bool isSelected = false;

    /// `isMain` is the large picture above the cells, which wears no mark.
    void Init(const game::CharacterData& character, bool isSelect, bool isMain);

    void OnCreated() override;
};

} // namespace game
