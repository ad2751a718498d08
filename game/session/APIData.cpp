#include "game/session/APIData.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/ReadCurrent.h"
#include "game/backend/models/DailyModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/backend/models/ShopModels.h"
#include "game/session/ArenaViewModel.h"
#include "game/session/BaseEventViewModel.h"
#include "game/session/DailyAddBuffViewModel.h"
#include "game/session/DailyRewardViewModel.h"
#include "game/session/DayViewModel.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/GuildViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MailBoxViewModel.h"
#include "game/session/MonsterDefeatViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/OnlineGiftViewModel.h"
#include "game/session/PersonalLeaderboardViewModel.h"
#include "game/session/QuestViewModel.h"
#include "game/session/RerollConfigViewModel.h"
#include "game/session/ShopViewModel.h"
#include "game/session/WorldBossViewModel.h"

namespace game {
namespace {

struct NewestReferralQuests {
    int lastAsked = 0; // numbers the requests
    int answered = 0;
    std::vector<ModelApiReferralQuest> quests;
};

/// An answer that a later request has overtaken gives way to the later one's.
engine::Task<std::vector<ModelApiReferralQuest>> FetchReferralQuests(std::shared_ptr<NewestReferralQuests> newest) {
    const int asked = ++newest->lastAsked;
    auto quests = co_await API::APIGame->GetReferralQuestList();
    if (asked > newest->answered) {
        newest->answered = asked;
        newest->quests = std::move(quests);
    }
    co_return newest->quests;
}

} // namespace

template <class T, class... A>
std::shared_ptr<T> APIData::Add(A&&... arguments) {
    auto added = std::make_shared<T>(std::forward<A>(arguments)...);
    viewModels.push_back(added);
    return added;
}

APIData::APIData()
    : DayViewModel(Add<game::DayViewModel>()), VmMyInfo(Add<MyInfoViewModel>()),
      GameViewModel(Add<DungeonGameViewModel>()), VmListHero(Add<ListHeroViewModel>()),
      EquipmentViewModel(Add<game::EquipmentViewModel>()), ShopViewModel(Add<game::ShopViewModel>()),
      QuestViewModel(Add<game::QuestViewModel>()), DailyRewardViewModel(Add<game::DailyRewardViewModel>()),
      OnlineGiftViewModel(Add<game::OnlineGiftViewModel>()), EventViewModel(Add<BaseEventViewModel>()),
      GuildViewModel(Add<game::GuildViewModel>()), DailyAdBuffViewModel(Add<DailyAddBuffViewModel>()),
      VmMonsterDefeat(Add<MonsterDefeatViewModel>()), WorldBossViewModel(Add<game::WorldBossViewModel>()),
      PersonalLeaderboardViewModel(Add<game::PersonalLeaderboardViewModel>()),
      RerollConfigViewModel(Add<game::RerollConfigViewModel>()), MailBoxViewModel(Add<game::MailBoxViewModel>()),
      ArenaViewModel(Add<game::ArenaViewModel>()),
      VmListReferralQuest(Add<ViewModelFetch<std::vector<ModelApiReferralQuest>>>(
          [newest = std::make_shared<NewestReferralQuests>()] { return FetchReferralQuests(newest); })),
      VmListGuildSeason(
          Add<ViewModelFetch<std::vector<GuildSeasonDataModel>>>([] { return API::APIGame->GetListGuildSeason(); })),
      VmListMysticalShop(Add<ViewModelFetch<std::vector<MysticalShopData>>>(
          [] { return ReadCurrent({"v1/shop"}, [] { return API::APIGame->GetMysticalShop(); }); })),
      VmListLunarEvent(Add<ViewModelFetch<std::vector<LunarEventData>>>(
          [] { return ReadCurrent({"v1/shop"}, [] { return API::APIGame->GetLunarEventData(); }); })),
      VmListLunarCheckIn(Add<ViewModelFetch<std::vector<LunarCheckInData>>>(
          [] { return ReadCurrent({"v1/daily-reward"}, [] { return API::APIGame->GetCheckInLunarVentData(); }); })) {}

APIData::~APIData() = default;

engine::Task<bool> APIData::CheckServerHealthy() const {
    return API::APIGame->CheckHealthy();
}

engine::Task<std::shared_ptr<KovexShopData>> APIData::RequestKovexShopTokenUri(std::string uri) const {
    return API::APIGame->RequestKovexShopTokenUri(std::move(uri));
}

void APIData::EndSession() {
    for (auto& viewModel : viewModels) viewModel->EndSession();
}

} // namespace game
