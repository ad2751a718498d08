#include "game/meta/shop/holiday/HolidayRewards.h"

#include "game/backend/core/ExtensionException.h"
#include "game/core/Logger.h"
#include "game/ui/panels/ToastNew.h"

namespace game {

void ToastFailure(const std::exception& failure) {
    const std::string reason = ExtensionException::GetMessageException(failure);
    if (reason.empty()) return ExtensionException::ShowException(failure);
    ToastNew::Show(reason);
    Logger::LogException(failure);
}

} // namespace game
