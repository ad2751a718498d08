#include "game/backend/clients/ApiCommon.h"

namespace game {

void AddBackendProducts() {
    FactoryApi::Add<ApiCommon>(ApiType::Common);
}

} // namespace game
