#pragma once
#include "engine/core/Task.h"

namespace engine {

/// The platform's own form for rating the app.
class Reviews {
public:
    virtual ~Reviews() = default;

    /// Throws when the form is not to be had. Each success serves one showing.
    virtual Task<> Request() = 0;
    /// Ends when the player has left the form, whatever they did there; throws when it can't be shown.
    virtual Task<> Show() = 0;
};

} // namespace engine
