#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"

#include <cstdint>
#include <functional>
#include <string>

namespace game {

/// Counts down to a deadline on the server's clock, as a member of a screen or cell. It acts only while its holder is
/// shown, and catches up when the holder comes back.
///
///     Countdown reset{*this};
///
///     reset.Start(deadline, [this](std::int64_t left) { txtReset->text = Countdown::Clock(left); },
///                 [this] { refresher.Request(); });
class Countdown : public engine::Watched {
public:
    using Show = std::function<void(std::int64_t secondsLeft)>;

    explicit Countdown(engine::Component& holder) : Watched(holder), holder(holder) {}

    /// "23:05:09", and from one day on "1d 2h".
    static std::string Clock(std::int64_t seconds);
    /// The deadline that lies this many seconds ahead.
    static std::int64_t In(std::int64_t seconds);

    /// Replaces the countdown that runs. `show` is called now and for each new second down to 0. `onEnd` is called
    /// once, and never from within this call.
    void Start(std::int64_t unixDeadline, Show show, std::function<void()> onEnd = {});
    void Stop() { running.Cancel(); }

private:
    engine::Task<> Run(std::int64_t deadline, Show show, std::function<void()> onEnd, engine::CancelToken cancel);

    engine::Component& holder;
    engine::CancelSource running;
};

} // namespace game
