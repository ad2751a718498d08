#pragma once
#include <string_view>

namespace game {

/// What the crash reporter could be told about the player. It is told nothing: names, addresses and receipts stay here.
class CrashReportInstance {
public:
    static void ConfigIdentity() {}
    static void UserFeedBack(std::string_view errorContent, std::string_view email, std::string_view name,
                             std::string_view comment) {}
};

} // namespace game
