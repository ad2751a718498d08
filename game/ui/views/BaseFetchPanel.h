#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

namespace game {

/// A part of a screen that loads what it shows whenever the player turns to it, such as a tab of a `BaseTabPopup`.
class BaseFetchPanel : public engine::Component {
public:
    REFLECT(BaseFetchPanel)

    /// Ends when the panel is filled. Fails with the load.
    engine::Task<> Fetch() { return OnFetchData(); }

protected:
    virtual engine::Task<> OnFetchData() = 0;
};

} // namespace game
