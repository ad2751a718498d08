#pragma once
#include "engine/core/Task.h"
#include "game/core/TypeEventGameName.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class SceneObject;
class Text;
} // namespace engine

namespace game {

struct DataItemReward;
struct DataMyInfo;
struct ItemRewardData;

/// Short ways to what many screens ask about the player, rewards and live events.
class SpecialExtensionGame {
public:
    static std::shared_ptr<DataMyInfo> MyInfoData(); // none before the login
    static int MyUserID();                           // 0 before the login
    /// Whether the player has no account with the maker. Then a toast says so.
    static bool IsGuest();

    /// One `ItemResource` for each reward, copied from the container's first child.
    static void LoadRewardForContainer(engine::SceneObject& container, const std::vector<DataItemReward>& rewards);
    static std::vector<DataItemReward> GetListItemReward(const std::vector<ItemRewardData>& rewards);
    // From parallel lists. An id that lacks a partner is left out.
    static std::vector<DataItemReward> GetListItemReward(const std::vector<std::string>& ids,
                                                         const std::vector<int>& amounts);
    static std::vector<DataItemReward> GetListItemReward(const std::vector<int>& ids, const std::vector<int>& amounts);
    static std::vector<DataItemReward> GetListEquipmentReward(const std::vector<std::string>& ids,
                                                              const std::vector<int>& rarities,
                                                              const std::vector<int>& amounts);
    /// None for an empty id.
    static std::optional<DataItemReward> GetEquipmentReward(const std::string& id, int rarity, int value);

    static std::string GetEventName(TypeEventGameName event);
    /// The words in front of an event's countdown.
    static void SetStatusLabel(engine::Text& label, bool isEnded, bool isStarted);
    /// By the server's clock, which is asked anew. Fails with the request.
    static engine::Task<bool> CheckEventCanStart(std::int64_t startTime);

    /// Ends the login and starts anew where the game loads.
    static void GoToInitSource();
    static void GoToLobbyScene(bool isDelayed = false);
};

} // namespace game
