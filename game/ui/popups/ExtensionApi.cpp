/*
 * Turns an exception into an error popup, unless it only reports a cancellation. The text is that
 * of the exception, followed by the reason from the JSON body of the answer if there is one.
 */
#include "game/ui/popups/ExtensionApi.h"

#include "engine/core/Destroyable.h"
#include "engine/data/Json.h"
#include "game/backend/core/BackendRequestException.h"
#include "game/backend/core/ErrorScreens.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/ui/popups/ControllerPopup.h"

#include <optional>

using namespace engine;

namespace game {
namespace {

/// None when the body explains nothing.
std::optional<std::string> ReasonIn(const std::string& body) {
    try {
        Json answer = Json::Parse(body);
        // The outer `message` comes first and `error.message` second; one that is absent or null
        // is passed over.
        for (const Json* reason : {&answer["message"], &answer.Select("error.message")}) {
            if (!reason->IsAbsent() && !reason->IsNull()) return reason->Text();
        }
    } catch (const JsonError&) {
    }
    // A body that isn't JSON ends here too, so a parse error never takes the place of the failure
    // being reported.
    return std::nullopt;
}

std::string TextOf(const std::exception& failure) {
    std::string text = failure.what();
    auto* request = dynamic_cast<const BackendRequestException*>(&failure);
    // Status 0 is answered with the connection text alone, before the body is looked at.
    if (request && request->statusCode == 0) return ConnectionLostText();
    if (!request || !request->body) return text;
    // "Bad request" with the reason "Name taken" gives "Bad request Name taken". An empty text
    // leaves a leading space, which `ShowError` trims.
    if (auto reason = ReasonIn(*request->body)) return text + " " + *reason;
    return text.empty() ? "Unknown error" : text;
}

} // namespace

void ExtensionApi::ShowError(const std::exception& failure, std::function<void()> onConfirm) {
    if (WasCancelled(failure)) return;
    ControllerPopup::ShowError(ExtensionString::Trim(TextOf(failure)), std::move(onConfirm));
}

} // namespace game
