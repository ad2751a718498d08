#pragma once
#include "localserver/Call.h"

#include <span>

namespace localserver {

/// Requests about one subject. Its source file ends with a function that returns this, and `Routes.cpp` lists that.
struct Family {
    std::span<const Route> routes;
    /// At each start: presets the records that follow from the offers, such as rivals.
    void (*populate)(World& world) = nullptr;
    /// Once a day, before anything else happens on it: pays by mail what ended periods still owe. See `Prizes.h`.
    void (*payOut)(World& world) = nullptr;
    /// Before each request: notices what has happened outside, such as the end of a room. Must be quick.
    void (*watch)(World& world) = nullptr;
    /// The clock was ahead for a while: what was stamped meanwhile counts as done now, else players would wait until
    /// that date. Also at each start.
    void (*setBack)(World& world) = nullptr;
    /// Once a day, after all have watched: removes what has expired.
    void (*tidy)(World& world) = nullptr;
    /// Before an account is deleted: takes the player out of shared records. Those with a `user_id` go by themselves.
    void (*forget)(World& world, std::int32_t user) = nullptr;
};

const std::vector<Family>& Families();

/// None when the request leads nowhere.
const Route* RouteOf(const engine::HttpRequest& request);

/// Answers a request by the route that it belongs to, as one transaction. Refusals and failed writes become answers
/// too; other exceptions go on. Neither they nor any answer with an error status leave a change behind.
Answer Answering(World& world, const engine::HttpRequest& request);

} // namespace localserver
