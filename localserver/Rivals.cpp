#include "localserver/Rivals.h"

#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "game/content/rows/DungeonConfig.h"

using namespace game;

namespace localserver {
namespace {

constexpr int firstChapter = 1;
// `World::NewId` begins above the rivals and never comes near their belongings.
constexpr std::int32_t firstRival = 101;
constexpr std::int32_t lastRival = 999;
constexpr std::int32_t firstRivalBelonging = 2'000'000'000;
constexpr std::int32_t firstRivalGear = 2'000'010'000;
constexpr std::int32_t gearSlots = 10; // ids for each rival

Rival DrawRival(const World& world, std::int32_t id) {
    const Crowd& crowd = world.GetOffers().start.crowd;
    auto pick = [&](const auto& list, std::string_view subject) {
        return list.at(static_cast<std::size_t>(Luck(world, id, subject) * static_cast<double>(list.size())));
    };
    // Each round through the given names shifts the bynames by one, so no name comes twice until all pairs are used.
    std::size_t given = id % crowd.names.size();
    std::size_t byname = (given + id / crowd.names.size()) % crowd.bynames.size();
    double skill = std::pow(Luck(world, id, "level"), 2); // most are beginners
    return {.name = crowd.bynames[byname] + " " + crowd.names[given],
            .hero = pick(crowd.heroes, "hero"),
            .level = 1 + static_cast<std::int32_t>(skill * crowd.highestLevel)};
}

/// A few floors for each level of the hero, chapter after chapter.
std::vector<DungeonPlayHistoryModel> CampaignOf(const World& world, std::int32_t id, std::int32_t level) {
    constexpr int floorsALevel = 4;
    int floors = 1 + static_cast<int>((level - 1 + Luck(world, id, "campaign")) * floorsALevel);
    std::vector<DungeonPlayHistoryModel> campaign;
    for (int chapterId = firstChapter; floors > 0; chapterId++) {
        const DungeonConfig* chapter = world.Rows().DungeonConfigs.Find(chapterId);
        if (!chapter || !chapter->IsListingOnUI) break;
        DungeonProgress& progress = campaign.emplace_back();
        progress.CampaignID = chapter->ID;
        progress.UnlockedLevel = std::min(floors, chapter->FloorNum);
        floors -= chapter->FloorNum;
    }
    return campaign;
}

Account RivalAccount(const World& world, std::int32_t id, const Rival& rival) {
    Account account{.is_rival = true};
    account.profile.id = id;
    account.profile.kovex_id = fmt::format("rival{}", id);
    account.profile.address = "0x" + engine::ToHex(engine::Sha256(account.profile.kovex_id).substr(0, 20));
    account.profile.extra_data->nickname = rival.name;
    account.profile.extra_data->avatar_code = std::to_string(rival.hero);
    std::int32_t belonging = firstRivalBelonging + 2 * id;
    HeroDataModel& hero = AddHero(world, account, rival.hero, {.hero = belonging, .weapon = belonging + 1});
    RaiseHero(world, account, hero, rival.level, [gear = firstRivalGear + gearSlots * id]() mutable { return gear++; });
    account.dungeons = CampaignOf(world, id, rival.level);
    return account;
}

} // namespace

void PopulateRivals(World& world) {
    const StartOffer& offer = world.GetOffers().start;
    if (firstRival + std::ssize(offer.rivals) + offer.crowd.count > lastRival + 1) {
        throw std::runtime_error("assets/localserver/start.json has more rivals than there are ids for them");
    }
    std::int32_t id = firstRival;
    for (const Rival& rival : offer.rivals) world.Preset(RivalAccount(world, id++, rival));
    for (int i = 0; i < offer.crowd.count; i++, id++) world.Preset(RivalAccount(world, id, DrawRival(world, id)));
}

Records<Account> Rivals(const World& world) {
    return world.Where<&Account::is_rival>(true);
}

double Luck(const World& world, std::int32_t rival, std::string_view subject) {
    // FNV-1a, then the finalizer of SplitMix64: unlike std::hash, the same with every compiler.
    std::uint64_t hash = 0xCBF29CE484222325 ^ world.GetOffers().start.crowd.seed;
    for (unsigned char letter : subject) hash = (hash ^ letter) * 0x100000001B3;
    hash += static_cast<std::uint64_t>(rival) * 0x9E3779B97F4A7C15;
    hash = (hash ^ hash >> 30) * 0xBF58476D1CE4E5B9;
    hash = (hash ^ hash >> 27) * 0x94D049BB133111EB;
    return std::ldexp(static_cast<double>((hash ^ hash >> 31) >> 11), -53);
}

double Skill(const World& world, const Account& rival) {
    if (rival.heroes.empty()) return 0;
    return std::min(1.0, double(rival.heroes[0].level) / world.GetOffers().start.crowd.highestLevel);
}

} // namespace localserver
