#pragma once
#include "engine/core/SceneObject.h"
#include "game/arena/core/ServiceLocator.h"
#include "game/arena/entities/content/ArenaRecord.h"

#include <optional>

// The factories that turn the name of a template into a living object. A name that leads to no template with the
// wanted component throws `std::invalid_argument` before anything is made. The caller includes the component's header,
// and may ask for a derived class:
//
//     auto& trap = ServiceLocator::GetService<ArenaEntityCreator>()->CreateProjectile<ArthurTrap>(name, at, facing);

namespace arena {

class AArenaSpell;
class ArenaBuff;
class ArenaCharacter;
class ArenaEquipment;
class ArenaProjectile;
class BaseBotScript;
class BaseDynamicProp;
class DefaultSfxHandler;
class IArenaVfxHandler;
class SpellIndicator;

/// The steps that all factories share.
class TemplateCreator {
protected:
    struct Placement {
        glm::vec3 position{0};
        glm::quat rotation{1, 0, 0, 0};
    };
    struct Order {
        const TemplateKind& kind;
        std::string_view name;
        std::optional<Placement> placement; // none: the template's own
        bool isNetworked = false;           // spawned by the server, without an owner
    };
    using Test = bool (*)(const engine::SceneObject& original);

    /// Any template will do when `fits` is null.
    static engine::SceneObject& Build(const Order& order, Test fits = nullptr);

    template <class C>
    static C& BuildAs(const Order& order) {
        Test carries = [](const engine::SceneObject& original) { return original.GetComponent<C>() != nullptr; };
        return *Build(order, carries).template GetComponent<C>();
    }
};

class ArenaEntityCreator : TemplateCreator {
public:
    template <class C = ArenaCharacter>
    C& CreateCharacter(std::string_view controller, const glm::vec3& position, const glm::quat& rotation) const {
        return BuildAs<C>({templates::character, controller, Placement{position, rotation}, true});
    }
    template <class C = ArenaProjectile>
    C& CreateProjectile(std::string_view controller, const glm::vec3& position, const glm::quat& rotation) const {
        return BuildAs<C>({templates::projectile, controller, Placement{position, rotation}, true});
    }
    template <class C = BaseDynamicProp>
    C& CreateMapProp(std::string_view controller, const glm::vec3& position, const glm::quat& rotation) const {
        return BuildAs<C>({templates::mapProp, controller, Placement{position, rotation}, true});
    }
};

class ArenaSpellCreator : TemplateCreator {
public:
    template <class C = AArenaSpell>
    C& CreateSpell(std::string_view controller) const {
        return BuildAs<C>({.kind = templates::spell, .name = controller, .isNetworked = true});
    }
};

class ArenaBuffCreator : TemplateCreator {
public:
    template <class C = ArenaBuff>
    C& CreateBuff(std::string_view controller) const {
        return BuildAs<C>({.kind = templates::buff, .name = controller, .isNetworked = true});
    }
};

class ArenaEquipmentCreator : TemplateCreator {
public:
    template <class C = ArenaEquipment>
    C& CreateEquipment(std::string_view controller, const glm::vec3& position, const glm::quat& rotation) const {
        return BuildAs<C>({templates::equipment, controller, Placement{position, rotation}});
    }
};

class SpellIndicatorCreator : TemplateCreator {
public:
    template <class C = SpellIndicator>
    C& CreateSpellIndicator(std::string_view controller) const {
        return BuildAs<C>({templates::indicator, controller, Placement{}});
    }
};

// These three copy any template, and give null when the copy lacks the component.

class ArenaVfxCreator : TemplateCreator {
public:
    template <class C = IArenaVfxHandler>
    C* CreateVfxHandle(std::string_view controller, bool useNetwork, const glm::vec3& position,
                       const glm::quat& rotation) const {
        const std::string name = templates::VfxName(controller, useNetwork);
        return Build({templates::vfx, name, Placement{position, rotation}, useNetwork}).template GetComponent<C>();
    }
};

class ArenaSfxCreator : TemplateCreator {
public:
    template <class C = DefaultSfxHandler>
    C* CreateSfxHandler(std::string_view controller, const glm::vec3& position) const {
        return Build({templates::sfx, controller, Placement{position}}).template GetComponent<C>();
    }
};

class ArenaBotScriptCreator : TemplateCreator {
public:
    template <class C = BaseBotScript>
    C* CreateBotScript(std::string_view controller) const {
        return Build({templates::botScript, controller}).template GetComponent<C>();
    }
};

/// Puts a new one of each of the eight into the registry.
void RegisterCreators();

} // namespace arena
