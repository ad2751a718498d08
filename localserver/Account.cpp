#include "localserver/Account.h"

#include "engine/data/Numbers.h"
#include "localserver/World.h"

namespace localserver {

Counter::Counter(Account& account, std::string what, Per period) : account(account), what(std::move(what)) {
    int days = static_cast<int>(period);
    until = days ? (World::Today() / days + 1) * days * day : 0;
    if (period == Per::Week) until = World::ThisWeek().gone;
}

Counter::operator std::int32_t() const {
    auto count = account.counts.find(what);
    return count != account.counts.end() && count->second.until == until ? count->second.value : 0;
}

void Counter::operator=(std::int32_t value) {
    if (value == *this) return;
    std::int64_t now = World::Now();
    std::erase_if(account.counts, [now](const auto& count) { return count.second.until && count.second.until <= now; });
    account.counts[what] = {.until = until, .value = value};
}

void Counter::operator+=(std::int32_t more) {
    *this = engine::Saturate<std::int32_t>(std::int64_t(more) + *this);
}

} // namespace localserver
