#include "localserver/TokenHeroes.h"

#include "game/content/BaseStatDefinitions.h"
#include "localserver/Find.h"
#include "localserver/Rivals.h"

using namespace game;

namespace localserver {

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

const HeroDataModel* FindToken(const World& world, std::int32_t id) {
    for (const Account& account : world.All<Account>()) {
        const HeroDataModel* hero = Find(account.heroes, id, &HeroDataModel::id);
        if (hero && hero->nft_data && hero->owner_id == account.Id()) return hero;
    }
    return nullptr;
}

} // namespace localserver
