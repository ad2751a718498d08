#pragma once
#include <optional>
#include <string>

namespace engine {
class Play;
}

namespace game {

struct AutoplayOrder {
    double seconds = 600;     // at most
    std::optional<bool> wins; // false: it neither fights nor dodges
    std::string until = {};   // a thing on the screen that ends it in place of the result window
    bool revives = false;     // for an ad if there is one, or else for what it costs
};

struct AutoplayResult {
    bool hasEnded = false; // a result window is on screen, or what the order names
    bool hasWon = false;   // as that window shows it
    double seconds = 0;
    int floor = 0;
    std::string situation; // the floor, the hero and who is left, for whoever has to find out why
};

/// Plays the run that is under way as a fair player would, through sticks and buttons only: keeps its distance, steps
/// out of telegraphs, casts, chooses power-ups and walks to the gate.
AutoplayResult Autoplay(engine::Play& play, const AutoplayOrder& order);

} // namespace game
