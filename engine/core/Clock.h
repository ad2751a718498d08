#pragma once
#include <chrono>

namespace engine {

/// The only source of date and time. Tests and scripted play replace it; no other code reads a device clock.
class Clock {
public:
    using Utc = std::chrono::sys_time<std::chrono::microseconds>;

    virtual ~Clock() = default;
    virtual Utc UtcNow() const = 0;
    /// Monotonic time since an arbitrary moment. It keeps running while a frame stalls or the device sleeps, and
    /// setting the date doesn't change it.
    virtual std::chrono::microseconds Uptime() const = 0;
    /// Difference of local time to UTC at a moment.
    virtual std::chrono::seconds LocalOffset(Utc moment) const = 0;
    /// Called at the start of each frame with the frame's length.
    virtual void Advance(double seconds) {}
};

/// The device's clock and time zone.
class SystemClock final : public Clock {
public:
    Utc UtcNow() const override;
    std::chrono::microseconds Uptime() const override;
    std::chrono::seconds LocalOffset(Utc moment) const override;
};

} // namespace engine
