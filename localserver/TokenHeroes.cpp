#include "localserver/TokenHeroes.h"

#include "game/content/BaseStatDefinitions.h"
#include "localserver/Find.h"
#include "localserver/Heroes.h"
#include "localserver/Rivals.h"

using namespace game;

namespace localserver {

static constexpr std::int32_t firstRivalToken = 2'100'000'000; // beyond the rivals' other belongings

static std::size_t DrawGrade(const std::vector<TokenGrade>& grades, double luck) {
    std::size_t grade = 0;
    while (grade + 1 < grades.size() && luck >= grades[grade].share) luck -= grades[grade++].share;
    return grade;
}

NftDataModel DrawToken(const World& world, int character, std::int32_t token) {
    const TokenOffer& offer = world.GetOffers().tokens;
    const std::size_t rarity = DrawGrade(offer.grades, Luck(world, token, "token grade"));
    NftDataModel data{.nft_rarity = static_cast<std::int32_t>(rarity)};
    if (const TokenHero* hero = Find(offer.heroes, character, &TokenHero::id)) {
        data.passive_skill_ids = {hero->passives.at(token % hero->passives.size())};
    }

    const TokenGrade& grade = offer.grades.at(rarity);
    auto luckOf = [&](std::int32_t stat) { return Luck(world, token, fmt::format("token stat {}", stat)); };
    std::vector<std::int32_t> stats = offer.stats;
    std::ranges::sort(stats, std::greater(), luckOf);
    for (std::int32_t stat : std::span(stats).first(std::min<std::size_t>(grade.stats, stats.size()))) {
        data.stats.push_back({.id = stat,
                              .name = std::string(engine::EnumName(static_cast<BaseStatDefinitions>(stat))),
                              .value = static_cast<float>(std::ceil(grade.bonus * luckOf(stat)))});
    }
    return data;
}

void GiveFirstTokens(World& world, Account& account) {
    const TokenOffer& offer = world.GetOffers().tokens;
    for (int gift = 0; gift < offer.gifts; gift++) {
        Give(world, account, Thing{.id = offer.heroes.at((account.Id() + gift) % offer.heroes.size()).id});
    }
}

std::vector<std::int32_t> RivalsWithTokens(const World& world) {
    std::vector<std::int32_t> ids;
    for (const Account& rival : PageOf(Rivals(world), 0, world.GetOffers().tokens.renting.lessors)) {
        ids.push_back(rival.Id());
    }
    return ids;
}

std::int32_t TokenIdOfRival(std::int32_t rival) {
    return firstRivalToken + 2 * rival; // the next id is its weapon's
}

static HeroDataModel Armed(const Account& owner, const HeroDataModel& hero) {
    HeroDataModel armed = Dressed(owner, hero);
    std::erase_if(armed.equipped, [](const auto& worn) { return worn.equipment_type != EquipmentType::Weapon; });
    return armed;
}

static HeroDataModel TokenOfRival(const World& world, std::int32_t rival) {
    const TokenOffer& offer = world.GetOffers().tokens;
    const std::int32_t id = TokenIdOfRival(rival);
    Account owner{.profile = {.id = rival}};
    HeroDataModel& hero = AddHero(world, owner, offer.heroes.at(rival % offer.heroes.size()).id,
                                  {.hero = id, .weapon = id + 1, .token = rival});
    hero.level = 1 + static_cast<int>(Luck(world, rival, "token level") * offer.renting.highestLevel);
    return Armed(owner, hero);
}

std::optional<HeroDataModel> FindToken(const World& world, std::int32_t id) {
    for (std::int32_t rival : RivalsWithTokens(world)) {
        if (TokenIdOfRival(rival) == id) return TokenOfRival(world, rival);
    }
    for (const Account& account : world.Where<&Account::is_rival>(false)) {
        const HeroDataModel* hero = Find(account.heroes, id, &HeroDataModel::id);
        if (hero && hero->nft_data) return Armed(account, *hero);
    }
    return std::nullopt;
}

} // namespace localserver
