#pragma once
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"

namespace game {

/// A red dot: the selected hero could wear something better, or a hero or its gear could be improved right now.
class NotifyHeroIcon : public engine::Component {
public:
    engine::Ref<engine::SceneObject> goNotify;
    REFLECT(NotifyHeroIcon, goNotify)

    void Reload();

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    virtual bool isNotify() const;
};

/// A red dot while some equipment is new.
class NotifyInventoryIcon final : public NotifyHeroIcon {
public:
    REFLECT_DERIVED(NotifyInventoryIcon, NotifyHeroIcon)

protected:
    bool isNotify() const override;
};

} // namespace game
