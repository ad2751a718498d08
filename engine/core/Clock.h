#pragma once
#include <atomic>
#include <chrono>

namespace engine {

/// The only source of date and time. Tests and scripted play replace it; no other code reads a device clock.
class Clock {
public:
    using Utc = std::chrono::sys_time<std::chrono::microseconds>;

    virtual ~Clock() = default;
    virtual Utc UtcNow() const = 0;
    /// Time that really passed since some moment: it goes on while a frame stalls or the device sleeps, and setting the
    /// date doesn't change it.
    virtual std::chrono::microseconds Uptime() const = 0;
    /// Difference of local time to UTC at a moment.
    virtual std::chrono::seconds LocalOffset(Utc moment) const = 0;
    /// A frame of this length begins.
    virtual void Advance(double seconds) {}
};

/// The device's clock and time zone.
class SystemClock final : public Clock {
public:
    Utc UtcNow() const override;
    std::chrono::microseconds Uptime() const override;
    std::chrono::seconds LocalOffset(Utc moment) const override;
};

/// Moves only with the frames that are run. Other threads may read it too.
class VirtualClock final : public Clock {
public:
    explicit VirtualClock(Utc start = std::chrono::sys_days{std::chrono::year{2026} / 6 / 15} + std::chrono::hours(10),
                          std::chrono::seconds offset = {})
        : now(start), offset(offset) {}
    Utc UtcNow() const override { return now; }
    std::chrono::microseconds Uptime() const override { return uptime; }
    std::chrono::seconds LocalOffset(Utc) const override { return offset; }
    void Advance(double seconds) override;
    void Set(Utc moment) { now = moment; }
    void SetLocalOffset(std::chrono::seconds seconds) { offset = seconds; }

private:
    std::atomic<Utc> now;
    std::atomic<std::chrono::microseconds> uptime{};
    std::chrono::seconds offset;
    double rest = 0; // part of a microsecond
};

} // namespace engine
