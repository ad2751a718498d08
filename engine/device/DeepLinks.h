#pragma once
#include "engine/core/App.h"
#include "engine/core/Event.h"

#include <memory>
#include <string>

namespace engine {

/// The links that open the game ("nimbara://..."), from the browser or another program. The system starts the program
/// once more for each; the new process hands the link to the running game of the same profile folder and ends.
class DeepLinks {
public:
    DeepLinks();
    ~DeepLinks();

    /// Makes this process the one running game of the app's profile folder. False when there is one: it has the link
    /// now and this process is to end. Throws when that game doesn't answer.
    bool ClaimProfile(const std::string& link);

    /// A link came while the game runs.
    Event<const std::string&> onActivated;
    /// The program was started once more, with a link or without one: the player looks for the window.
    Event<> onStartedAgain;

    /// The link that the game was started with, or one that came while nobody listened. Empty when there is none.
    const std::string& LaunchLink() const { return launchLink; }

    /// Does what happens when a link comes from outside.
    void Activate(const std::string& link);

private:
    class Doorkeeper;
    std::unique_ptr<Doorkeeper> doorkeeper;
    std::string launchLink;
};

inline const PerApp<DeepLinks> deepLinks;

} // namespace engine
