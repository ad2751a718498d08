#include "game/account/services/DevelopObjectManager.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/device/Device.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Screen.h"
#include "game/account/services/RemoteConfigService.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/AppVersion.h"
#include "game/core/AppVersionInfo.h"
#include "game/core/Logger.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/ui/popups/ExtensionUIPopup.h"

#include <stdexcept>

using engine::Log;

namespace game {
namespace {

const engine::PerApp<bool> isLoggerEnabled;

bool IsUpdateNeeded() {
    auto model = RemoteConfigService::Get<RemoteConfigVersionModel>();
    if (!model) throw std::runtime_error("The remote configuration is not there");
    const auto& versions = VersionEnvironment::GetEnvironmentVersion(*model);
    if (!versions) throw std::runtime_error("The remote configuration names no version");
    if (!versions->GetPlatform()) return false;

    const std::string& newest = versions->GetPlatform()->version;
    Log::Info("current version: {}", newest);
    return AppVersionInfo::GetAppVersionFromString(newest) > AppVersionInfo::GetAppVersionFromString(appVersion->name);
}

bool IsClosedForPlayer(const RemoteConfigMaintenanceData& maintenance) {
    if (!maintenance.GetIsOnMaintainMode()) return false;
    auto player = APIManager::Data().VmMyInfo->MyInfo();
    return !player || !maintenance.IsInWhiteList(player->id);
}

} // namespace

bool DevelopObjectManager::CheckForUpdate() {
    if (APIManager::Config().forceDev) return false;
    Log::Info("Checking for update");
    try {
        if (!IsUpdateNeeded()) return false;
    } catch (const std::exception& failure) {
        Log::Error("CHECK FOR UPDATE EXCEPTION{}", failure.what());
        throw std::runtime_error(fmt::format("CHECK FOR UPDATE FAILED\n{}", failure.what()));
    }
    ExtensionUIPopup::SetPopupOverrideSorting(
        ControllerPopup::ShowConfirm({.message = "New version is available, please update!",
                                      .title = "New Update Available!",
                                      .textConfirm = "Update",
                                      .onConfirm = OnGoToUpdate,
                                      .isCloseable = false}));
    return true;
}

bool DevelopObjectManager::CheckForMaintainMode() {
    auto model = RemoteConfigService::Get<RemoteConfigMaintenanceModel>();
    if (!model) return false;
    const auto& maintenance = model->GetMaintainMode(APIManager::Config().Environment);
    if (!IsClosedForPlayer(maintenance)) return false;
    ControllerPopup::ShowConfirm(
        {.message = maintenance.message, .title = "Notice", .isShowConfirm = false, .isCloseable = false});
    return true;
}

bool DevelopObjectManager::CheckGuildMaintainingMode() {
    auto model = RemoteConfigService::Get<RemoteConfigGuildMaintainingModel>();
    if (!model) return false;
    const auto& maintenance = model->GetMaintainMode(APIManager::Config().Environment);
    if (!maintenance || !IsClosedForPlayer(*maintenance)) return false;
    ControllerPopup::ShowNotice(maintenance->message);
    return true;
}

void DevelopObjectManager::OnGoToUpdate() {
    engine::device->OpenUrl(APIManager::Config().updateUrl);
}

void DevelopObjectManager::ActiveLogMode(bool active) {
    *isLoggerEnabled = active;
    Logger::ActiveLogMode(active);
}

bool DevelopObjectManager::enableLogger() {
    return *isLoggerEnabled;
}

void DevelopObjectManager::SetOverrideSorting(engine::SceneObject& object) {
    constexpr int frontmost = 999;
    if (auto* popup = object.GetComponent<engine::Popup>()) return ExtensionUIPopup::SetPopupOverrideSorting(*popup);
    if (auto* screen = object.GetComponent<engine::Screen>()) {
        engine::CallAfter(*screen, 1, [screen] { screen->sortingOrder = frontmost; });
    }
}

} // namespace game
