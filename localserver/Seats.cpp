#include "localserver/Seats.h"

#include "game/content/BaseStatDefinitions.h"
#include "game/content/rows/StatDefinition.h"
#include "game/session/HeroInfoViewModel.h"
#include "localserver/Heroes.h"
#include "localserver/Profile.h"
#include "localserver/Rivals.h"

using namespace game;

namespace localserver {
namespace {

constexpr float percent = 100;
constexpr float arenaPace = 0.8f; // of the battle's: the arena caps speed at 5, and bonuses need room below that
// Of a bot's health and attack. Among equals a player would win one match in six; so it is about one in four.
constexpr float botForm = 0.93f;
constexpr float levelGrowth = 1.05f; // by which a bot makes up for each level that it is below the player
constexpr float fiercest = 0.14f;    // attack for each point of health, which is what beginners have
constexpr float veteranCalm = 0.25f; // share of it that is gone at the last level, where single blows are heavier
constexpr double botLevelSpread = 3; // levels by which luck can make a rival look closer than another

struct SeatStat {
    BaseStatDefinitions id;
    float MatchPlayerHeroStat::* field;
    float baseUnit = 1;
    float bonusUnit = 1;
};

constexpr SeatStat seatStats[]{
    {BaseStatDefinitions::hp, &MatchPlayerHeroStat::hp},
    {BaseStatDefinitions::atk, &MatchPlayerHeroStat::attack},
    {BaseStatDefinitions::def, &MatchPlayerHeroStat::defend},
    {BaseStatDefinitions::evade_rate, &MatchPlayerHeroStat::evade_rate, percent, percent},
    {BaseStatDefinitions::crit_rate, &MatchPlayerHeroStat::crit_rate, percent, percent},
    {BaseStatDefinitions::crit_dmg_rate, &MatchPlayerHeroStat::crit_damage, percent, percent},
    {BaseStatDefinitions::move_spd, &MatchPlayerHeroStat::move_speed, arenaPace, arenaPace},
    {BaseStatDefinitions::attack_spd, &MatchPlayerHeroStat::attack_speed, 1, percent},
    {BaseStatDefinitions::hp_gen, &MatchPlayerHeroStat::hp_regen},
};

float TotalOf(const std::vector<Stat>& stats, BaseStatDefinitions id) {
    auto found = std::ranges::find(stats, static_cast<int>(id), [](const Stat& stat) { return stat.StatData().ID; });
    return found == stats.end() ? 0 : found->Total();
}

MatchPlayerHeroStatsData SeatStatsOf(const HeroInfoViewModel& hero) {
    const std::vector<Stat> own = hero.GetBaseStatListCalculated();
    const std::vector<Stat> final = hero.GetFinalStatListCalculated();
    MatchPlayerHeroStatsData stats;
    for (const SeatStat& stat : seatStats) {
        stats.base.*stat.field = TotalOf(own, stat.id) * stat.baseUnit;
        stats.bonus.*stat.field = (TotalOf(final, stat.id) - TotalOf(own, stat.id)) * stat.bonusUnit;
    }
    return stats;
}

/// With critical hits.
float MeanAttack(const MatchPlayerHeroStatsData& stats) {
    const auto& [base, bonus] = stats;
    const float critical = (base.crit_rate + bonus.crit_rate) / percent;
    const float more = (base.crit_damage + bonus.crit_damage) / percent - 1;
    return (base.attack + bonus.attack) * (1 + critical * more);
}

/// Levels and gear add more attack than health, so that veterans would fall within a second. All lose the same share of
/// their attack, and nobody gains by it.
void SlowFights(std::vector<ArenaMatchPlayerData>& seats, int level) {
    float attack = 0, health = 0;
    for (const ArenaMatchPlayerData& seat : seats) {
        attack += MeanAttack(seat.hero.stats);
        health += seat.hero.stats.base.hp + seat.hero.stats.bonus.hp;
    }
    const float calm = veteranCalm * std::clamp((static_cast<float>(level) - 10) / 20, 0.0f, 1.0f);
    const float share = (1 - calm) * std::min(1.0f, fiercest * health / attack);
    for (ArenaMatchPlayerData& seat : seats) {
        seat.hero.stats.base.attack *= share;
        seat.hero.stats.bonus.attack *= share;
    }
}

} // namespace

Fighter FighterOf(const HeroDataModel& hero) {
    const HeroInfoViewModel sheet(std::make_shared<HeroDataModel>(hero));
    const auto weapon = sheet.Worn(EquipmentType::Weapon);
    if (!weapon) throw Refusal("This hero has no weapon");
    const NftDataModel token = hero.nft_data.value_or(NftDataModel());
    return {.hero = {.id = hero.id,
                     .ingame_id = std::to_string(hero.ingame_id),
                     .nft_id = hero.nft_id,
                     .nft_rarity = token.nft_rarity,
                     .passive_skill_ids = token.passive_skill_ids,
                     .stats = SeatStatsOf(sheet)},
            .weapon = {.id = weapon->id, .ingame_id = std::to_string(weapon->ingame_id)},
            .skin = hero.default_skin_id,
            .level = hero.level,
            .skill_haste =
                percent * TotalOf(sheet.GetFinalStatListCalculated(), BaseStatDefinitions::hero_skill_cd_rate)};
}

ArenaMatchPlayerData SeatOf(const Account& account, const Fighter& fighter) {
    return {.id = account.Id(),
            .user_id = account.Id(),
            .name = NameOf(account),
            .hero_id = fighter.hero.id,
            .hero = fighter.hero,
            .weapon = fighter.weapon,
            .hero_skin = fighter.skin,
            .bot = account.is_rival,
            .skill_haste = fighter.skill_haste};
}

void FillSeats(const World& world, const std::string& match, int level, std::size_t count,
               std::vector<ArenaMatchPlayerData>& seats) {
    Records<Account> rivals = Rivals(world);
    std::ranges::sort(rivals, {}, [&](const Account& rival) {
        return std::abs(rival.heroes.at(0).level - level) + botLevelSpread * Luck(world, rival.Id(), match);
    });
    // The closest rival of each hero comes first.
    std::set<int> heroes;
    Records<Account> firsts, others;
    for (const Account& rival : rivals) {
        (heroes.insert(rival.heroes[0].ingame_id).second ? firsts : others).emplace_back(rival);
    }
    firsts.insert(firsts.end(), others.begin(), others.end());

    for (const Account& rival : firsts) {
        if (seats.size() >= count) break;
        ArenaMatchPlayerData& seat = seats.emplace_back(SeatOf(rival, FighterOf(Dressed(rival, rival.heroes[0]))));
        const float form = botForm * std::pow(levelGrowth, static_cast<float>(level - rival.heroes[0].level));
        for (MatchPlayerHeroStat* part : {&seat.hero.stats.base, &seat.hero.stats.bonus}) {
            part->hp *= form;
            part->attack *= form;
        }
    }
    SlowFights(seats, level);
    std::ranges::sort(seats, {}, [&](const auto& seat) { return Luck(world, seat.user_id, "seat in " + match); });
}

} // namespace localserver
