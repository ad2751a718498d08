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
        for (MatchPlayerHeroStat* part : {&seat.hero.stats.base, &seat.hero.stats.bonus}) {
            part->hp *= botForm;
            part->attack *= botForm;
        }
    }
    std::ranges::sort(seats, {}, [&](const auto& seat) { return Luck(world, seat.user_id, "seat in " + match); });
}

} // namespace localserver
