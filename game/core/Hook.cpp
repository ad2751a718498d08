#include "game/core/Hook.h"

#include <vector>

namespace game {

static std::vector<std::function<void()>>& HookGroups() {
    static std::vector<std::function<void()>> groups;
    return groups;
}

void hooks::AddGroup(std::function<void()> construct) {
    HookGroups().push_back(std::move(construct));
}

std::set<std::string_view> UnfilledHooks() {
    // A group is constructed at its first use, so one that nobody fills may not exist yet.
    for (const auto& construct : HookGroups()) construct();
    return *hooks::unfilled;
}

} // namespace game
