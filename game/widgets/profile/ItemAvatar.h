#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Image.h"

#include <optional>
#include <string>

namespace game {

/// The face of a hero, which stands for a player. One that is unknown changes nothing.
class ItemAvatar : public engine::Component {
public:
    engine::Ref<engine::Image> imageAvatar;
    REFLECT(ItemAvatar, imageAvatar)

    void SetData(std::optional<int> avatarId);
    void SetData(const std::string& avatarId);
    void SetAvatarBasedHeroId(int heroId);
    void LoadMyUserAvatar();
};

} // namespace game
