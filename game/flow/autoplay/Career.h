#pragma once

namespace engine {
class Play;
}

namespace game {

/// Plays from the lobby on as a sensible player would, for so many days: claims what waits, spends it on one hero and
/// its gear, and plays the highest chapter that this hero can win until the energy is used up, or the minutes that the
/// player has a day. It does everything by taps, and prints a line for each day.
void PlayCareer(engine::Play& play, int days, int minutesADay);

} // namespace game
