/*
 * Builds a power-up entity at a given place from the template that a controller name picks, and
 * returns it as the class that the caller asks for.
 */
#pragma once
#include "game/arena/entities/content/Creators.h"

namespace arena {

class PowerUpEntity;

class PowerUpCreator : TemplateCreator {
public:
    static constexpr TemplateKind kind{"ArenaPvpGameplay/Controllers/", "DefaultPowerUp",
                                       "Cannot find handler object for"};

    template <class C = PowerUpEntity>
    C& CreatePowerUpEntity(std::string_view controller, const glm::vec3& position, const glm::quat& rotation) const {
        return BuildAs<C>({kind, controller, Placement{position, rotation}, true});
    }
};

} // namespace arena
