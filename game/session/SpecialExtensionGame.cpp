#include "game/session/SpecialExtensionGame.h"

#include "game/backend/core/API.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/GameSceneManager.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/panels/ToastNew.h"

namespace game {

bool SpecialExtensionGame::IsGuest() {
    auto info = APIManager::Data().VmMyInfo->MyInfo();
    if (info && !info->kovex_id.empty()) return false;
    ToastNew::Show("Guest accounts are not allowed in events.\n Please sign in or create an account to participate.");
    return true;
}

static engine::Task<> LoadLoginScene() {
    LoggingOut scope; // the old scene runs on during the load, and may still send requests without a token
    co_await GameSceneManager::Instance().LoadSceneAsync(std::make_shared<SceneLoadParameters>(
        SceneLoadParameters{.SceneType = SceneNameType::InitResource, .ShowLoadingScreen = true}));
}

void SpecialExtensionGame::GoToInitSource() {
    APIManager::ClearLogout(); // the next login may be somebody else's
    LoginSavedDataHerlper::Edit([](LoginSavedData& saved) {
        saved.accessToken.clear();
        saved.refreshToken.clear();
    });
    Start(SdkGuildHelper::Logout());
    Start(LoadLoginScene());
}

} // namespace game
