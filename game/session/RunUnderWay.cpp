#include "game/session/RunUnderWay.h"

#include "game/backend/core/LoginSavedData.h"
#include "game/core/storage/LocalSaveManager.h"
#include "game/core/storage/ServerScope.h"

namespace game {

static std::string SavedKey() {
    return serverScope->Key("RunUnderWay");
}

void RunUnderWay::Begin(std::string name) {
    LocalSaveManager::Save(SavedKey(), RunUnderWay{LoginSavedDataHerlper::PlayerId(), std::move(name)});
}

void RunUnderWay::End() {
    LocalSaveManager::Save(SavedKey(), RunUnderWay());
}

std::string RunUnderWay::TakeCutShort() {
    const auto left = LocalSaveManager::LoadData<RunUnderWay>(SavedKey());
    if (!left || left->name.empty() || left->player != LoginSavedDataHerlper::PlayerId()) return {};
    End();
    return left->name;
}

} // namespace game
