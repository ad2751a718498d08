/*
 * Keeps a process-wide list of fault watches behind one lock: a watch joins it when constructed
 * and leaves it when destroyed, and each fault told is passed to the listeners on it.
 */
#include "engine/core/Faults.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <mutex>

namespace engine {
namespace {

std::mutex faultWatchLock;
std::vector<FaultWatch*> faultWatches;

} // namespace

void Faults::LogAndTell(const std::string& fault) {
    Log::Error("{}", fault);
    Tell(fault);
}

// Listeners run on the calling thread with the lock held, so a listener must not report a fault or
// create or destroy a watch.
void Faults::Tell(const std::string& fault) {
    std::lock_guard lock(faultWatchLock);
    for (FaultWatch* watch : faultWatches) watch->listener(fault);
}

FaultWatch::FaultWatch()
    : FaultWatch([this](const std::string& fault) {
          if (std::ranges::count(kept, fault) == 0) kept.push_back(fault);
      }) {}

FaultWatch::FaultWatch(std::function<void(const std::string&)> listener) : listener(std::move(listener)) {
    std::lock_guard lock(faultWatchLock);
    faultWatches.push_back(this);
}

FaultWatch::~FaultWatch() {
    std::lock_guard lock(faultWatchLock);
    std::erase(faultWatches, this);
}

// The lock also guards `kept`, which the default listener fills from within `Tell`.
std::string FaultWatch::Take() {
    std::lock_guard lock(faultWatchLock);
    return fmt::format("{}", fmt::join(std::exchange(kept, {}), "\n"));
}

} // namespace engine
