/*
 * Records events, breadcrumbs and reports in bounded lists, and after a successful `Open` posts a
 * made-up push token that stays the same for a device.
 */
#include "engine/services/local/LocalCloud.h"

#include "engine/core/Loop.h"
#include "engine/device/Device.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"

namespace engine {
namespace {

constexpr std::size_t mostKept = 100; // of each kind; a long session must not fill the memory

template <class T>
void Keep(std::deque<T>& list, T item) {
    // The item that would be number 101 pushes out the oldest.
    list.push_back(std::move(item));
    if (list.size() > mostKept) list.pop_front();
}

} // namespace

Task<bool> LocalCloud::Open() {
    co_await NextFrame();
    if (isAvailable) Start(SendPushToken());
    co_return isAvailable;
}

Task<> LocalCloud::SendPushToken() {
    co_await NextFrame();
    onPushToken.Post("local-push-" + ToHex(Sha256("push " + device->Id())).substr(0, 32));
}

void LocalCloud::LogEvent(const std::string& name, const std::vector<Parameter>& parameters) {
    // Events logged while analytics are off are dropped, not kept for later.
    if (isAnalyticsEnabled) Keep(events, {name, parameters});
}

void LocalCloud::AddBreadcrumb(std::string line) {
    Keep(breadcrumbs, std::move(line));
}

void LocalCloud::Report(const std::exception& error) {
    // The report gets a copy of the breadcrumbs. They aren't cleared, so the next report carries
    // them as well.
    Keep(reports, {error.what(), {breadcrumbs.begin(), breadcrumbs.end()}});
}

} // namespace engine
