#include "game/session/MyInfoViewModel.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/services/Services.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/DeviceGuest.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/ReadCurrent.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/time/Pauses.h"
#include "game/core/time/ServiceTime.h"
#include "game/player/UserInventoryManager.h"
#include "game/sdk/KovexReferral.h"
#include "game/session/APIData.h"

#include <stdexcept>

namespace game {

using engine::Cancelled;
using engine::Task;

static constexpr std::int64_t energyInterval = 305; // seconds; a bit longer than the server takes for the next energy

Task<std::shared_ptr<DataMyInfo>> MyInfoViewModel::FetchMyInfo() {
    waitingForEnergy.Cancel();
    engine::CancelToken replaced = fetching.Restart();
    try {
        auto info = co_await ReadCurrent({"v1/my"}, [replaced] { return API::APIGame->GetMyInfo(replaced); });
        if (!info) throw std::runtime_error("The server sent no profile");
        isMissed = false;
        SetField(myInfo, info, Property::MyInfo);
        bool isOfThisLogin = APIManager::Data().VmMyInfo.get() == this;
        if (!isOfThisLogin) co_return info; // what follows would be done for the next player
        DeviceGuest::Follow(*info);
        Start(RefreshEnergy(info));
        UserInventoryManager::RecountItems();
    } catch (const Cancelled&) {
        if (!replaced.IsCancelled()) throw; // the session has ended
        co_return myInfo;
    } catch (const std::exception& e) {
        engine::Log::Error("{}", e.what());
        isMissed = myInfo != nullptr; // a login offers to try again
        if (isMissed && !fetchingAgain.IsRunning()) fetchingAgain = FetchAgain();
        co_return myInfo;
    }
    co_await Logged(RegisterReferralCode());
    co_await RegisterAttributionId();
    co_return myInfo;
}

/// Nothing else would show the gems that were just paid for, or what a run has brought.
Task<> MyInfoViewModel::FetchAgain() {
    for (Pauses pauses; isMissed && APIManager::Data().VmMyInfo.get() == this;) {
        co_await pauses.Next();
        if (isMissed) co_await FetchMyInfo();
    }
}

Task<> MyInfoViewModel::RefreshEnergy(std::shared_ptr<DataMyInfo> info) {
    if (info->energy >= DataMyInfo::fullEnergy) co_return;
    // A delay would sleep along with the device.
    auto hasGrown = [moment = NextEnergyAt(*info)] { return ServiceTime::CurrentUnixTime() >= moment; };
    co_await engine::Until(hasGrown, waitingForEnergy.Restart());
    refreshedAfter = info->last_update_energy;
    co_await FetchMyInfo();
}

std::int64_t MyInfoViewModel::NextEnergyAt(const DataMyInfo& info) const {
    const std::int64_t now = ServiceTime::CurrentUnixTime();
    const std::int64_t due = info.last_update_energy + energyInterval;
    if (due > now) return due;
    // A clock that is ahead of the server's finds nothing new when it asks again at once.
    const bool wasInVain = info.last_update_energy == refreshedAfter;
    return now + (wasInVain ? energyInterval : 1);
}

Task<> MyInfoViewModel::RegisterReferralCode() {
    if (!myInfo->ref_code.empty() || myInfo->kovex_id.empty()) co_return;
    const std::string code = (co_await kovexReferral->GetReferralCode()).referralCode;
    if (code.empty()) throw std::runtime_error("The referral service knows no code of the player");
    co_await API::APIGame->InitMyReferralCode(code);
}

Task<> MyInfoViewModel::RegisterAttributionId() {
    if (!myInfo->extra_data || !myInfo->extra_data->air_bridge_id.empty()) co_return;
    try {
        std::string id = co_await engine::services->attribution.DeviceId();
        engine::Log::Error("ID AIR: {} is this device for the attribution service", id);
        co_await API::APIGame->PostUpdateAttributionId(id);
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception&) {
        // The next fetch tries again.
    }
}

Task<> MyInfoViewModel::OpenGame() {
    try {
        co_await API::APIGame->PostOpenGame();
    } catch (const std::exception&) {
        // Only a statistic.
    }
}

Task<bool> MyInfoViewModel::CheckIfGotGuildKicked() {
    auto info = co_await FetchMyInfo();
    co_return info && info->user_guild_profile && info->user_guild_profile->is_banned;
}

Task<> MyInfoViewModel::UpdateAge(std::int32_t age) {
    GameSettingModel settings = Settings();
    settings.userAge = age;
    co_await StoreEdited(API::APIGame->PostUpdateGameData(settings));
}

Task<> MyInfoViewModel::UpdateStepTutorial(std::string tutorialStep) {
    GameSettingModel settings = Settings();
    settings.stepTutorial = tutorialStep;
    co_await StoreEdited(API::APIGame->PostUpdateGameData(settings));
}

Task<> MyInfoViewModel::UpdateAvatar(std::int32_t heroId) {
    return StoreEdited(API::APIGame->PostUpdateAvatar(std::to_string(heroId)));
}

Task<> MyInfoViewModel::UpdateNickName(std::string nickName) {
    return StoreEdited(API::APIGame->PostUpdateNickName(std::move(nickName)));
}

GameSettingModel MyInfoViewModel::Settings() const {
    if (!myInfo) throw std::logic_error("There is no profile yet"); // else its settings would be overwritten
    return myInfo->game_data.empty() ? GameSettingModel{.stepTutorial = ""} : myInfo->GetGameSettingData();
}

Task<> MyInfoViewModel::StoreEdited(Task<std::shared_ptr<DataMyInfo>> editing) {
    const auto before = myInfo;
    try {
        auto info = co_await editing;
        if (!info) throw std::runtime_error("The server sent no profile");
        if (myInfo != before) {
            co_await FetchMyInfo(); // what has come meanwhile may be newer than this answer
            co_return;
        }
        if (myInfo) info->email = myInfo->email; // answers to edits lack it
        SetField(myInfo, info, Property::MyInfo);
        DeviceGuest::Follow(*info);
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception& e) {
        engine::Log::Error("{}", e.what());
        throw;
    }
}

} // namespace game
