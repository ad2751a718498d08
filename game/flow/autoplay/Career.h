#pragma once

namespace engine {
class Play;
}

namespace game {

struct CareerHabits {
    int minutesADay = 24 * 60; // no run begins after them
    int daysBetween = 1;       // from one visit to the next
    bool revives = false;
};

/// Plays from the lobby on as a sensible player would, until the last boss falls or for so many days: claims what
/// waits, spends it on the selected hero and its gear, and plays the highest chapter that this hero can win until the
/// energy or the time is used up. It does everything by taps. Prints a line for each day, for each run in the newest
/// chapter and for each boss met there for the first time.
void PlayCareer(engine::Play& play, int days, const CareerHabits& habits);

} // namespace game
