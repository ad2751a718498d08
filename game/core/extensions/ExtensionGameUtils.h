#pragma once
#include <string>
#include <string_view>

namespace game {

/// The device, and checks of what players type.
class ExtensionGameUtils {
public:
    /// A guest's account on the game server hangs on it.
    static const std::string& DeviceID();
    /// What others may know the device by. It opens nothing.
    static std::string AnalyticsID();
    static void CopyToClipboard(const std::string& text);
    static bool IsValidEmail(std::string_view text);
};

} // namespace game
