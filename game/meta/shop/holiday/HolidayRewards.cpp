#include "game/meta/shop/holiday/HolidayRewards.h"

#include "game/backend/core/BackendRequestException.h"
#include "game/backend/core/ExtensionException.h"
#include "game/core/Logger.h"
#include "game/ui/panels/ToastNew.h"

namespace game {

void ToastFailure(const std::exception& failure) {
    // Who is logged out or banned needs the popup's way back, whatever the reason.
    const auto* refusal = dynamic_cast<const BackendRequestException*>(&failure);
    if (refusal && (refusal->statusCode == 401 || refusal->statusCode == 403))
        return ExtensionException::ShowException(failure);
    const std::string reason = ExtensionException::GetMessageException(failure);
    if (reason.empty()) return ExtensionException::ShowException(failure);
    ToastNew::Show(reason);
    Logger::LogException(failure);
}

} // namespace game
