#include "game/session/OnlineGiftViewModel.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/OpenRequests.h"
#include "game/session/SendWaiting.h"

namespace game {

using engine::Task;

Task<std::shared_ptr<OnlineGiftData>> OnlineGiftViewModel::GetOnlineGiftData() {
    onlineGiftData = co_await API::APIGame->GetOnlineGiftData(fetching.Restart());
    co_return onlineGiftData;
}

Task<> OnlineGiftViewModel::Refresh() {
    onlineGiftData = co_await API::APIGame->GetOnlineGiftData(fetching.Token());
}

Task<OnlineGiftRollResultData> OnlineGiftViewModel::Roll() const {
    return API::APIGame->PostOnlineGiftRoll();
}

Task<bool> OnlineGiftViewModel::ForceEnableRoll() const {
    return EarnedNowOrLater(API::APIGame->PostEnableRoll());
}

bool OnlineGiftViewModel::IsRollAwaited() const {
    return openRequests->IsAwaited(APIGame::enableRollPath, "");
}

} // namespace game
