#include "game/backend/core/APIManager.h"

#include "engine/assets/Assets.h"
#include "engine/device/Preferences.h"
#include "game/backend/core/API.h"
#include "game/core/OfLogin.h"
#include "game/session/APIData.h"

#include <stdexcept>

namespace game {

// Defined here, not in backend/, because these functions make and end the session's APIData.

static const engine::PerApp<engine::Ref<APIManager>> apiManager;

APIManager& APIManager::Instance() {
    if (!*apiManager) {
        *apiManager = engine::Assets::Load<APIManager>("ScriptableObjects/APIManager");
        if (!*apiManager) throw std::runtime_error("The settings ScriptableObjects/APIManager are missing");
        (*apiManager)->data = std::make_shared<APIData>();
    }
    return **apiManager;
}

void APIManager::ClearLogout() {
    LoggingOut scope;
    ++*logoutCount;
    auto former = std::exchange(Instance().data, std::make_shared<APIData>());
    former->EndSession();
}

void APIManager::ClearData() {
    ClearLogout();
    *apiManager = nullptr;
    engine::preferences->Clear();
}

} // namespace game
