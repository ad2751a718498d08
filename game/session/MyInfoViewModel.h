#pragma once
#include "game/session/ViewModel.h"

#include <cstdint>
#include <optional>

namespace game {

struct DataMyInfo;
struct GameSettingModel;

/// The player's profile. Fetched anew after whatever changes a balance, and by itself while energy grows.
class MyInfoViewModel : public ViewModel<> {
public:
    struct Property {
        static constexpr std::string_view MyInfo = "MyInfo";
    };

    /// None until the first fetch succeeds. Each fetch and edit brings another record.
    std::shared_ptr<DataMyInfo> MyInfo() const { return myInfo; }
    /// Whether the last fetch has failed, so that the player may own more by now.
    bool IsMissed() const { return isMissed; }

    /// Gives the profile that is known afterwards: the former one if the request fails or a newer fetch replaces it.
    engine::Task<std::shared_ptr<DataMyInfo>> FetchMyInfo();
    /// Tells the server that the game was opened; nobody minds if that fails.
    engine::Task<> OpenGame();
    /// Whether the player's guild has thrown the player out.
    engine::Task<bool> CheckIfGotGuildKicked();

    // These fail when the server refuses.
    engine::Task<> UpdateAge(std::int32_t age);
    engine::Task<> UpdateStepTutorial(std::string tutorialStep);
    engine::Task<> UpdateAvatar(std::int32_t heroId); // of its content row
    engine::Task<> UpdateNickName(std::string nickName);

private:
    engine::Task<> FetchAgain();
    engine::Task<> RefreshEnergy(std::shared_ptr<DataMyInfo> info);
    std::int64_t NextEnergyAt(const DataMyInfo& info) const; // Unix seconds
    engine::Task<> RegisterReferralCode();
    engine::Task<> RegisterAttributionId();
    GameSettingModel Settings() const;
    engine::Task<> StoreEdited(engine::Task<std::shared_ptr<DataMyInfo>> editing);

    std::shared_ptr<DataMyInfo> myInfo;
    engine::CancelSource fetching, waitingForEnergy;
    bool isMissed = false;
    engine::Task<> fetchingAgain;
    std::optional<std::int32_t> refreshedAfter; // the server's last energy update before the last refresh
};

} // namespace game
