#pragma once
#include <optional>
#include <string>

namespace game {

/// How long heroes are leased.
class Utils {
public:
    /// "7 days"; more than four weeks are unlimited.
    static std::string GetLeaseTimeString(std::optional<int> days);
    /// Days of the periods that a player chooses from, counted from 1; 0 for any other index.
    static int GetPeriodTimeByIndex(int index);
};

} // namespace game
