/*
 * `Show` goes through `Request` first, so a form that isn't available throws there and isn't
 * counted.
 */
#include "engine/services/local/LocalReviews.h"

#include "engine/core/Loop.h"

#include <stdexcept>

namespace engine {

Task<> LocalReviews::Request() {
    co_await NextFrame();
    if (!isAvailable) throw std::runtime_error("The rating form is not available");
}

Task<> LocalReviews::Show() {
    co_await Request();
    ++timesShown;
}

} // namespace engine
