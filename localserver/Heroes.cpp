#include "localserver/Heroes.h"

#include "game/content/rows/CharacterData.h"
#include "game/content/rows/LevelUpData.h"
#include "game/content/rows/RarityData.h"
#include "game/content/rows/RarityUpData.h"
#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/Quests.h"
#include "localserver/Routes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

/// The hero of the request, unless it is lent out or another player's.
HeroDataModel& OwnHero(Call& call) {
    HeroDataModel& hero = HeroOf(call.Player(), call.Get<std::int32_t>("hero_id"));
    if (hero.state != TypeHeroStatus::owner) throw Refusal("This hero is lent");
    return hero;
}

int HighestLevel(const ContentDataStorage& rows, const HeroDataModel& hero) {
    const RarityData* rarity = (hero.nft_data ? rows.RarityNFTData : rows.RarityData).Find(hero.rarity);
    return rarity ? rarity->MaxLevelUnlock : 0;
}

Answer GetHeroes(Call& call) {
    return Data(HeroPage(call.Player(), call.Query("offset", 0), call.Query("limit", 50)));
}

Answer GetAllHeroes(Call& call) {
    std::vector<std::int32_t> heroes;
    for (const CharacterData* row : call.world.Rows().CharacterDatas.Rows()) {
        if (row->ShowOnUI) heroes.push_back(row->CharID);
    }
    return Data(heroes);
}

Answer GetHero(Call& call) {
    return Data(Dressed(call.Player(), HeroOf(call.Player(), call.Number(0))));
}

Answer LevelUpHero(Call& call) {
    HeroDataModel& hero = OwnHero(call);
    const ContentDataStorage& rows = call.world.Rows();
    auto steps = rows.LevelupData.Find(hero.ingame_id); // the first leads to level 2
    auto step = static_cast<std::size_t>(hero.level - 1);
    if (hero.level >= HighestLevel(rows, hero) || step >= steps.size()) throw Refusal("Max Level");
    Pay(call.Player(), Paired(steps[step]->ItemIDs, steps[step]->ItemCounts));
    hero.level++;
    CountForQuests(call.world, call.Player(), DailyQuestType::Hero);
    return Data(Dressed(call.Player(), hero));
}

Answer RarityUpHero(Call& call) {
    HeroDataModel& hero = OwnHero(call);
    const ContentDataStorage& rows = call.world.Rows();
    if (hero.level < HighestLevel(rows, hero)) throw Refusal("The hero has not reached its highest level");
    auto steps = rows.RarityUpData.Find(hero.ingame_id);
    auto step = std::ranges::find_if(steps, [&](const RarityUpData* row) { return row->RarityID == hero.rarity + 1; });
    if (step == steps.end()) throw Refusal("Max Level");
    Pay(call.Player(), Paired((*step)->ItemIDs, (*step)->ItemCounts));
    hero.rarity++;
    CountForQuests(call.world, call.Player(), DailyQuestType::Hero);
    return Data(Dressed(call.Player(), hero));
}

Answer Select(Call& call) {
    HeroDataModel& chosen = OwnHero(call);
    bool isShown = call.Get<bool>("shown");
    if (isShown) {
        for (HeroDataModel& hero : call.Player().heroes) hero.shown = false;
    }
    chosen.shown = isShown;
    return Data(Dressed(call.Player(), chosen));
}

Answer HasSeenReward(Call& call) {
    HeroOf(call.Player(), call.Get<std::int32_t>("hero_id")).is_nft_display_reward = false;
    return Status();
}

constexpr Route heroRoutes[]{
    {"GET", "v1/hero/my", GetHeroes},
    {"GET", "v1/hero/all", GetAllHeroes},
    {"GET", "v1/hero/my/{}", GetHero},
    {"POST", "v1/hero/level-up", LevelUpHero},
    {"POST", "v1/hero/rarity-up", RarityUpHero},
    {"POST", "v1/hero/update-info-with-nft", Select},
    {"POST", "v1/hero/update-nft-first-time-reward", HasSeenReward},
};

} // namespace

Family HeroFamily() {
    return {.routes = heroRoutes};
}

HeroDataModel Dressed(const Account& account, const HeroDataModel& hero) {
    HeroDataModel dressed = hero;
    for (const Equipment& item : account.equipment) {
        bool isWorn = item.equipment_type == EquipmentType::Weapon ? item.hero_id == hero.id : item.hero_id != 0;
        if (isWorn) dressed.equipped.emplace_back(hero.id, std::make_shared<EquipmentDataModel>(item));
    }
    return dressed;
}

ListHeroDataModel HeroPage(const Account& account, std::int32_t offset, std::int32_t limit) {
    ListHeroDataModel page{.offset = offset, .limit = limit, .total = static_cast<int>(account.heroes.size())};
    for (const HeroDataModel& hero : PageOf(account.heroes, offset, limit)) {
        page.data.push_back(std::make_shared<HeroDataModel>(Dressed(account, hero)));
    }
    return page;
}

HeroDataModel& HeroOf(Account& player, std::int32_t id) {
    if (HeroDataModel* hero = Find(player.heroes, id, &HeroDataModel::id)) return *hero;
    throw Refusal("You don't have that hero", 404);
}

Equipment& EquipmentOf(Account& player, std::int32_t id) {
    if (Equipment* item = Find(player.equipment, id, &Equipment::id)) return *item;
    throw Refusal("You don't have that item", 404);
}

} // namespace localserver
