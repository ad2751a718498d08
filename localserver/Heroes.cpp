#include "localserver/Heroes.h"

#include "game/content/rows/CharacterData.h"
#include "game/content/rows/LevelUpData.h"
#include "game/content/rows/RarityData.h"
#include "game/content/rows/RarityUpData.h"
#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/Leases.h"
#include "localserver/Quests.h"
#include "localserver/Routes.h"
#include "localserver/TokenHeroes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

int HighestLevel(const ContentDataStorage& rows, const HeroDataModel& hero) {
    const RarityData* rarity = (hero.nft_data ? rows.RarityNFTData : rows.RarityData).Find(hero.rarity);
    return rarity ? rarity->MaxLevelUnlock : 0;
}

Answer GetHeroes(Call& call) {
    return Data(HeroPage(call.world, call.Player(), call.Query("offset", 0), call.Query("limit", 50)));
}

Answer GetAllHeroes(Call& call) {
    std::vector<std::int32_t> heroes;
    for (const CharacterData* row : call.world.Rows().CharacterDatas.Rows()) {
        if (row->ShowOnUI) heroes.push_back(row->CharID);
    }
    return Data(heroes);
}

Answer GetHero(Call& call) {
    const std::vector<HeroDataModel> roster = Roster(call.world, call.Player());
    if (const HeroDataModel* held = Find(roster, call.Number(0), &HeroDataModel::id)) return Data(*held);
    // The game asks for the hero that was chosen last, whose rent may have ended since.
    if (const auto token = FindToken(call.world, call.Number(0))) return Data(*token);
    throw Refusal("You don't have that hero", 404);
}

Answer LevelUpHero(Call& call) {
    HeroDataModel& hero = OwnHero(call);
    const ContentDataStorage& rows = call.world.Rows();
    auto steps = rows.LevelupData.Find(hero.ingame_id); // the first leads to level 2
    auto step = static_cast<std::size_t>(hero.level - 1);
    if (hero.level >= HighestLevel(rows, hero) || step >= steps.size()) throw Refusal("Max Level");
    Pay(call.world, call.Player(), Paired(steps[step]->ItemIDs, steps[step]->ItemCounts));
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
    Pay(call.world, call.Player(), Paired((*step)->ItemIDs, (*step)->ItemCounts));
    hero.rarity++;
    CountForQuests(call.world, call.Player(), Deed::HeroPromoted);
    return Data(Dressed(call.Player(), hero));
}

Answer Select(Call& call) {
    const HeroDataModel chosen = PlayableHero(call);
    const bool isShown = call.Get<bool>("shown");
    // Only one hero is shown, so showing one hides the others.
    auto isNowShown = [&](std::int32_t hero, bool was) { return hero == chosen.id ? isShown : was && !isShown; };
    for (const Lease& rent : RentsOf(call.world, call.playerId)) {
        call.world.Edit(rent).is_chosen = isNowShown(rent.hero_id, rent.is_chosen);
    }
    // A rented hero leaves the own one as it is, which comes back when the rent ends.
    if (chosen.state == TypeHeroStatus::owner) {
        for (HeroDataModel& hero : call.Player().heroes) hero.shown = isNowShown(hero.id, hero.shown);
    }
    return Data(PlayableHero(call));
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

ListHeroDataModel HeroPage(const World& world, const Account& account, std::int32_t offset, std::int32_t limit) {
    const std::vector<HeroDataModel> roster = Roster(world, account);
    ListHeroDataModel page{.offset = offset, .limit = limit, .total = static_cast<int>(roster.size())};
    for (const HeroDataModel& hero : PageOf(roster, offset, limit)) {
        page.data.push_back(std::make_shared<HeroDataModel>(hero));
    }
    return page;
}

HeroDataModel& HeroOf(Account& player, std::int32_t id) {
    if (HeroDataModel* hero = Find(player.heroes, id, &HeroDataModel::id)) return *hero;
    throw Refusal("You don't have that hero", 404);
}

HeroDataModel PlayableHero(Call& call) {
    const std::vector<HeroDataModel> roster = Roster(call.world, call.Player());
    const HeroDataModel* hero = Find(roster, call.Get<std::int32_t>("hero_id"), &HeroDataModel::id);
    if (!hero) throw Refusal("You don't have that hero", 404);
    if (hero->state == TypeHeroStatus::leased) throw Refusal("This hero is lent");
    return *hero;
}

HeroDataModel& OwnHero(Call& call) {
    const HeroDataModel hero = PlayableHero(call);
    if (hero.state == TypeHeroStatus::rented) throw Refusal("Only its owner can change this hero");
    return HeroOf(call.Player(), hero.id);
}

Equipment& EquipmentOf(Account& player, std::int32_t id) {
    if (Equipment* item = Find(player.equipment, id, &Equipment::id)) return *item;
    throw Refusal("You don't have that item", 404);
}

} // namespace localserver
