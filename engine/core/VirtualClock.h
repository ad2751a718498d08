#pragma once
#include "engine/core/Clock.h"

#include <atomic>

namespace engine {

/// A clock that advances only when a frame is run. Other threads may read it too.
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
    double rest = 0; // the fraction of a microsecond left over from the last frame
};

} // namespace engine
