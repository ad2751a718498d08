#pragma once

namespace engine {

/// Plays random inputs: taps, drags, keys, text and pauses, mostly on what can be pressed. `Random::Seed` makes it
/// repeatable. Throws a `PlayFailure` that lists the last inputs when a fault is reported, or when a loading screen or
/// an input lock stays for a minute.
void PlayAtRandom(int inputs);

} // namespace engine
