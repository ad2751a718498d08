#pragma once
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"

namespace game {

/// Shows a red dot while there is something to see. Whoever knows that something changed calls `Refresh`.
class ItemNotification : public engine::Component {
public:
    engine::Ref<engine::SceneObject> objectIcon;
    REFLECT(ItemNotification, objectIcon)

    virtual bool IsValid() const = 0;
    void Refresh() { objectIcon->SetActive(IsValid()); }

    void OnCreated() override { objectIcon->SetActive(false); }
};

} // namespace game
