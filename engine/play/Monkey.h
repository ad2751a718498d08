#pragma once
#include "engine/core/App.h"

#include <functional>
#include <map>
#include <string>

namespace engine {

/// Plays random inputs: taps, drags, keys, text and pauses, mostly on what can be pressed. `Random::Seed` makes it
/// repeatable. Throws a `PlayFailure` that lists the last inputs when a fault is reported, or when a loading screen or
/// an input lock stays for a minute, or with `randomTrouble` a screen with nothing to press.
void PlayAtRandom(int inputs);

/// Makes some trouble from outside, such as a failing server, and names it. Once set, random play does it now and then.
inline const PerApp<std::function<std::string()>> randomTrouble;

/// How many random inputs each screen has met so far, by the names of its scene and its own.
inline const PerApp<std::map<std::string, int>> randomInputsMet;

} // namespace engine
