#pragma once
#include "engine/core/Watched.h"
#include "engine/services/Reviews.h"

namespace engine {

/// A form that shows nothing and is left at once.
class LocalReviews final : public Reviews, public Watched {
public:
    Task<> Request() override;
    Task<> Show() override;

    bool isAvailable = true;
    int timesShown = 0;
};

} // namespace engine
