#pragma once
#include "engine/core/App.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"

#include <functional>

namespace game {

/// What the game knew was out of date, because an answer had been lost. The profile and what the player owns have just
/// been fetched anew, and every `Refresher` follows.
inline const engine::PerApp<engine::Event<>> onCaughtUp;

/// A fetch that a screen starts by itself, at the end of a countdown for example. Fetches run one at a time, at least
/// a second apart, and only while the screen is shown. A failed one is repeated after 5 seconds, doubling up to 60. Of
/// several failures in a row only the first is shown to the player.
///
///     Refresher refresher{*this, [this] { return FetchDays(); }};
class Refresher : public engine::Watched {
public:
    using Fetch = std::function<engine::Task<>()>;
    enum class OnFailure { Show, Log };

    Refresher(engine::Component& screen, Fetch fetch, OnFailure onFailure = OnFailure::Show)
        : Watched(screen), screen(screen), fetch(std::move(fetch)), onFailure(onFailure) {
        onCaughtUp->Add(this, &Refresher::Request);
    }

    /// Fetches as soon as it may. Requests that come during a fetch or a pause add up to one more fetch.
    void Request();
    /// Forgets what was requested, because the screen has got fresh data another way.
    void Withdraw() { isRequested = false; }

private:
    engine::Task<> Run();

    engine::Component& screen;
    Fetch fetch;
    OnFailure onFailure;
    bool isRequested = false;
    bool isStarting = false; // a fetch may request the next one before `running` is set
    engine::Task<> running;
};

} // namespace game
