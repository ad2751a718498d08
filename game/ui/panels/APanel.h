#pragma once
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"

namespace game {

/// A part of a screen that its owner shows and hides. One that needs something to show adds an `OpenWithParam` with
/// parameters of its own.
class APanel : public engine::Component {
public:
    REFLECT(APanel)

    virtual void Open() { GetObject().SetActive(true); }
    virtual void Close() { GetObject().SetActive(false); }
};

} // namespace game
