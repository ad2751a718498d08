#include "game/core/extensions/ExtensionGameUtils.h"

#include "engine/data/Pattern.h"
#include "engine/device/Device.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "game/core/storage/ServerScope.h"

namespace game {

const std::string& ExtensionGameUtils::DeviceID() {
    return serverScope->DeviceId();
}

std::string ExtensionGameUtils::AnalyticsID() {
    return engine::ToHex(engine::Sha256("analytics " + DeviceID())).substr(0, DeviceID().size());
}

void ExtensionGameUtils::CopyToClipboard(const std::string& text) {
    engine::device->SetClipboard(text);
}

bool ExtensionGameUtils::IsValidEmail(std::string_view text) {
    static const std::string name = R"((([\w-]+\.)+[\w-]+|[a-zA-Z]|[\w-]{2,}))";
    static const std::string byte = "([0-1]?[0-9]{1,2}|25[0-5]|2[0-4][0-9])";
    static const std::string address = byte + R"((\.)" + byte + "){3}";
    static const std::string domain = R"(([a-zA-Z]+[\w-]+\.)+[a-zA-Z]{2,4})";
    static const engine::Pattern email(name + "@(" + address + "|" + domain + ")");
    return email.Matches(text);
}

} // namespace game
