#include "game/backend/core/APIManager.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/device/Preferences.h"
#include "game/session/APIData.h"

#include <stdexcept>

namespace game {

static const engine::PerApp<engine::Ref<APIManager>> instance;

APIManager& APIManager::Instance() {
    if (!*instance) {
        *instance = engine::Assets::Load<APIManager>("ScriptableObjects/APIManager");
        if (!*instance) throw std::runtime_error("The settings ScriptableObjects/APIManager are missing");
        (*instance)->data = std::make_shared<APIData>();
    }
    return **instance;
}

void APIManager::ClearLogout() {
    auto former = std::exchange(Instance().data, std::make_shared<APIData>());
    former->EndSession();
}

void APIManager::ClearData() {
    ClearLogout();
    *instance = nullptr;
    engine::preferences->Clear();
}

void AddBackendClasses(engine::Classes& classes) {
    classes.Add<APIManager>();
}

} // namespace game
