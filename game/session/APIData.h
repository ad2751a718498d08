#pragma once
#include "engine/core/Task.h"
#include "game/backend/models/DataLoginToken.h"
#include "game/session/ViewModel.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

class ArenaViewModel;
class BaseEventViewModel;
class DailyAddBuffViewModel;
class DailyRewardViewModel;
class DayViewModel;
class DungeonGameViewModel;
class EquipmentViewModel;
class GuildViewModel;
class ListHeroViewModel;
class MailBoxViewModel;
class MonsterDefeatViewModel;
class MyInfoViewModel;
class OnlineGiftViewModel;
class PersonalLeaderboardViewModel;
class QuestViewModel;
class RerollConfigViewModel;
class ShopViewModel;
class WorldBossViewModel;
struct GuildSeasonDataModel;
struct KovexShopData;
struct LunarCheckInData;
struct LunarEventData;
struct ModelApiReferralQuest;
struct MysticalShopData;

/// The state of one login: its tokens and what the game server has told, one view model for each feature. Made anew at
/// each logout; `APIManager::Data()` is the current one.
class APIData {
    std::vector<std::shared_ptr<ViewModel<>>> viewModels; // all of them; the members below are made by `Add`

public:
    APIData();
    ~APIData();
    APIData(const APIData&) = delete;
    APIData& operator=(const APIData&) = delete;

    DataLoginToken tokenData;

    const std::shared_ptr<game::DayViewModel> DayViewModel;
    const std::shared_ptr<MyInfoViewModel> VmMyInfo;
    const std::shared_ptr<DungeonGameViewModel> GameViewModel;
    const std::shared_ptr<ListHeroViewModel> VmListHero;
    const std::shared_ptr<game::EquipmentViewModel> EquipmentViewModel;
    const std::shared_ptr<game::ShopViewModel> ShopViewModel;
    const std::shared_ptr<game::QuestViewModel> QuestViewModel;
    const std::shared_ptr<game::DailyRewardViewModel> DailyRewardViewModel;
    const std::shared_ptr<game::OnlineGiftViewModel> OnlineGiftViewModel;
    const std::shared_ptr<BaseEventViewModel> EventViewModel;
    const std::shared_ptr<game::GuildViewModel> GuildViewModel;
    const std::shared_ptr<DailyAddBuffViewModel> DailyAdBuffViewModel;
    const std::shared_ptr<MonsterDefeatViewModel> VmMonsterDefeat;
    const std::shared_ptr<game::WorldBossViewModel> WorldBossViewModel;
    const std::shared_ptr<game::PersonalLeaderboardViewModel> PersonalLeaderboardViewModel;
    const std::shared_ptr<game::RerollConfigViewModel> RerollConfigViewModel;
    const std::shared_ptr<game::MailBoxViewModel> MailBoxViewModel;
    const std::shared_ptr<game::ArenaViewModel> ArenaViewModel;

    // Lists that one request brings
    const std::shared_ptr<ViewModelFetch<std::vector<ModelApiReferralQuest>>> VmListReferralQuest;
    const std::shared_ptr<ViewModelFetch<std::vector<GuildSeasonDataModel>>> VmListGuildSeason;
    const std::shared_ptr<ViewModelFetch<std::vector<MysticalShopData>>> VmListMysticalShop;
    const std::shared_ptr<ViewModelFetch<std::vector<LunarEventData>>> VmListLunarEvent;
    const std::shared_ptr<ViewModelFetch<std::vector<LunarCheckInData>>> VmListLunarCheckIn;

    engine::Task<bool> CheckServerHealthy() const;
    engine::Task<std::shared_ptr<KovexShopData>> RequestKovexShopTokenUri(std::string uri) const;

    /// The player has logged out: what is still under way ends, so that none of it runs for the next login. Whoever
    /// keeps one of the view models can still use it.
    void EndSession();

private:
    template <class T, class... A>
    std::shared_ptr<T> Add(A&&... arguments);
};

} // namespace game
