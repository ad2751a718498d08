#include "engine/data/Numbers.h"
#include "game/content/rows/CharacterStatsData.h"
#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/Heroes.h"
#include "localserver/Login.h"
#include "localserver/Profile.h"
#include "localserver/Rivals.h"
#include "localserver/Routes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

constexpr std::int64_t matchMemory = week * day; // seconds for which a match's reward can be looked up

/// A match of the arena. Its server is another program.
struct Match {
    std::string id;
    std::int64_t since = 0;
    std::vector<std::int32_t> players;
    std::map<std::string, std::int32_t> ranks; // of those who are out, by player
    bool is_over = false;
    REFLECT(Match, id, since, players, ranks, is_over)

    static constexpr std::string_view table = "matches";
    const std::string& Key() const { return id; }
};

/// A player who wants to fight in the arena.
struct Ticket {
    std::int32_t id = 0;
    std::int32_t user_id = 0;
    std::int32_t hero_id = 0;
    std::int32_t weapon_id = 0;
    std::int64_t since = 0;
    std::string match_id; // empty while players are sought
    REFLECT(Ticket, id, user_id, hero_id, weapon_id, since, match_id)

    static constexpr std::string_view table = "tickets";
    std::int32_t Key() const { return id; }
};

ArenaConfig Terms(World& world) {
    Season season = world.ThisWeek();
    ArenaConfig terms = world.GetOffers().events.arena.terms;
    terms.id = static_cast<std::int32_t>(season.number);
    terms.event_id = fmt::format("arena-{}", season.number);
    terms.date_time_start = season.start;
    terms.date_time_end = season.gone;
    return terms;
}

Counter ArenaPlaysOf(Account& player) {
    return Counter(player, "arena", Per::Day);
}

Match& MatchOf(Call& call) {
    if (const Match* match = call.world.Find<Match>(call.places[0])) return call.world.Edit(*match);
    throw Refusal("There is no such match", 404);
}

// Tickets

Answer GetArenaConfig(Call& call) {
    return Data(ArenaConfigData{.config = Terms(call.world), .play_counts = ArenaPlaysOf(call.Player())});
}

Answer CreateTicket(Call& call) {
    Account& player = call.Player();
    ArenaConfig terms = Terms(call.world);
    const HeroDataModel& hero = HeroOf(player, call.Get<std::int32_t>("hero_id"));
    const Equipment& weapon = EquipmentOf(player, call.Get<std::int32_t>("weapon_id"));
    if (weapon.equipment_type != EquipmentType::Weapon) throw Refusal("That is no weapon");
    if (call.world.FindBy<&Ticket::user_id>(player.Id())) throw Refusal("You have a ticket");
    if (ArenaPlaysOf(player) >= terms.limit) throw Refusal("No plays left today");
    if (Owned(player, ContentId(terms.play_cost_item)) < terms.play_cost_item_amount)
        throw Refusal("Insufficient Item");
    const Ticket& ticket = call.world.Add(Ticket{.id = call.world.NewId(),
                                                 .user_id = player.Id(),
                                                 .hero_id = hero.id,
                                                 .weapon_id = weapon.id,
                                                 .since = call.world.Now()});
    return Data(ArenaCreateTicketData{.id = ticket.id, .user_id = player.Id(), .hero_id = hero.id});
}

/// All who wait when the first one's time has come fight each other.
void StartMatch(World& world) {
    const ArenaOffer& offer = world.GetOffers().events.arena;
    ArenaConfig terms = Terms(world);
    Match match{.since = world.Now()};
    for (const Ticket& ticket : world.All<Ticket>()) {
        if (!ticket.match_id.empty() || std::cmp_greater_equal(match.players.size(), offer.seats)) continue;
        Account& player = world.Edit<Account>(ticket.user_id);
        Things price{{.id = ContentId(terms.play_cost_item), .amount = terms.play_cost_item_amount}};
        if (Owned(player, price[0].id) < price[0].amount) continue; // spent meanwhile
        Pay(player, price);
        ArenaPlaysOf(player)++;
        if (match.id.empty()) match.id = fmt::format("match-{}", world.NewId());
        world.Edit(ticket).match_id = match.id;
        match.players.push_back(player.Id());
    }
    if (!match.players.empty()) world.Add(std::move(match));
}

Ports PortsOf(const ArenaOffer& offer) {
    std::size_t colon = std::min(offer.serverAddress.find(':'), offer.serverAddress.size() - 1);
    int port = ParseNumber<int>(std::string_view(offer.serverAddress).substr(colon + 1)).value_or(0);
    return {.UDP_PORT = {.link = offer.serverAddress, .external = port, .internal = port, .protocol = "UDP"}};
}

Answer GetTicket(Call& call) {
    const ArenaOffer& offer = call.world.GetOffers().events.arena;
    const Ticket* ticket = call.world.FindBy<&Ticket::user_id>(call.playerId);
    if (!ticket) return Data(Json(nullptr));
    if (ticket->match_id.empty() && call.world.Now() >= ticket->since + offer.wait) StartMatch(call.world);
    ArenaTicketData answer{.id = ticket->id, .user_id = ticket->user_id, .hero_id = ticket->hero_id};
    if (!ticket->match_id.empty()) {
        ArenaMatchTicketData& match = answer.match.emplace();
        match.id = ticket->match_id;
        match.status = MatchStatus::READY;
        match.max_players = match.player_count = offer.seats;
        match.extra_data.mode = "solo";
        match.extra_data.fill_bot = true;
        match.extra_data.edgeap_data.ports = PortsOf(offer);
        match.extra_data.edgeap_data.running = true;
        match.extra_data.edgeap_data.current_status_label = StatusLabel::Ready;
    }
    return Data(answer);
}

Answer DeleteTicket(Call& call) {
    const Ticket* ticket = call.world.Find<Ticket>(call.Number(0));
    if (!ticket || ticket->user_id != call.playerId) return Status(false);
    call.world.Remove(*ticket);
    return Status();
}

// Matches, as their server asks

MatchPlayerHeroStat StatsOf(World& world, std::int32_t character) {
    const CharacterStatsData* row = world.Rows().CharacterBaseStatsData.Find(character);
    if (!row) return {};
    return {.hp = row->MaxHP,
            .attack = row->Attack,
            .defend = row->Defend,
            .evade_rate = row->EvadeRate,
            .crit_rate = row->CritRate,
            .crit_damage = row->CritDamageRate,
            .move_speed = row->MoveSpeed,
            .attack_speed = row->AttackSpeed,
            .hp_regen = row->HpRegen};
}

ArenaMatchPlayerData Seat(World& world, const Match& match, const Account& account, std::int32_t hero,
                          std::int32_t weapon) {
    ArenaMatchPlayerData seat{
        .id = account.Id(), .user_id = account.Id(), .name = NameOf(account), .match_id = match.id};
    seat.bot = account.is_rival;
    seat.is_ended = match.ranks.contains(std::to_string(account.Id()));
    if (const HeroDataModel* played = Find(account.heroes, hero, &HeroDataModel::id)) {
        seat.hero_id = seat.hero.id = played->id;
        seat.hero.ingame_id = std::to_string(played->ingame_id);
        seat.hero.stats.base = StatsOf(world, played->ingame_id);
    }
    if (const Equipment* worn = Find(account.equipment, weapon, &Equipment::id)) {
        seat.weapon = {worn->id, std::to_string(worn->ingame_id)};
    }
    return seat;
}

Answer GetMatch(Call& call) {
    const Match& match = MatchOf(call);
    const ArenaOffer& offer = call.world.GetOffers().events.arena;
    ArenaMatchData answer{.id = match.id, .mode = "solo", .is_over = match.is_over, .ports = PortsOf(offer)};
    auto add = [&](const Account& account, std::int32_t hero, std::int32_t weapon) {
        ArenaMatchPlayerData& seat = answer.players.emplace_back(Seat(call.world, match, account, hero, weapon));
        seat.position = seat.team = static_cast<std::int32_t>(answer.players.size());
    };
    for (const Ticket& ticket : call.world.Where<&Ticket::match_id>(match.id)) {
        add(*call.world.FindAccount(ticket.user_id), ticket.hero_id, ticket.weapon_id);
    }
    for (const Account& rival : Rivals(call.world)) {
        if (std::cmp_greater_equal(answer.players.size(), offer.seats)) break;
        if (!rival.heroes.empty() && !rival.equipment.empty()) add(rival, rival.heroes[0].id, rival.equipment[0].id);
    }
    return Data(answer);
}

Answer IsValid(Call& call) {
    const Match& match = MatchOf(call);
    const std::string* token = call.request.headers.Find("Authorization");
    try {
        std::int32_t user = Authorize(call.world, token ? *token : "").Id();
        return Data(ArenaValidateData{.user_id = user, .valid = !match.is_over && Contains(match.players, user)});
    } catch (const Refusal&) {
        return Data(ArenaValidateData{});
    }
}

void SetRank(World& world, Match& match, std::int32_t user, std::int32_t rank) {
    if (!Contains(match.players, user) || !match.ranks.emplace(std::to_string(user), rank).second) return;
    const Account* account = world.FindAccount(user);
    const std::vector<Things>& rewards = world.GetOffers().events.arena.rewards;
    if (account && rank >= 1 && std::cmp_less_equal(rank, rewards.size())) {
        Give(world, world.Edit(*account), rewards[rank - 1]);
    }
    for (const Ticket& ticket : world.Where<&Ticket::user_id>(user)) world.Remove(ticket);
}

Answer EndForPlayer(Call& call) {
    Match& match = MatchOf(call);
    // A server that names no rank means the last one that is free.
    auto last = call.world.GetOffers().events.arena.seats - static_cast<std::int32_t>(match.ranks.size());
    SetRank(call.world, match, call.Number(1), call.body["rank"].IsAbsent() ? last : call.Get<std::int32_t>("rank"));
    return Status();
}

void DropTickets(World& world, const Match& match) {
    for (const Ticket& ticket : world.Where<&Ticket::match_id>(match.id)) world.Remove(ticket);
}

Answer EndMatch(Call& call) {
    Match& match = MatchOf(call);
    for (const ArenaSoleGameUserResult& result : call.Get<std::vector<ArenaSoleGameUserResult>>("stats")) {
        SetRank(call.world, match, result.user_id, result.position);
    }
    match.is_over = true;
    DropTickets(call.world, match);
    return Status();
}

Answer GetReward(Call& call) {
    const Match& match = MatchOf(call);
    const std::vector<Things>& rewards = call.world.GetOffers().events.arena.rewards;
    ArenaRewardData answer;
    auto rank = match.ranks.find(std::to_string(call.Player().Id()));
    if (rank != match.ranks.end() && rank->second >= 1 && std::cmp_less_equal(rank->second, rewards.size())) {
        for (const Thing& thing : rewards[rank->second - 1]) {
            answer.reward.reward.push_back({std::to_string(thing.id), thing.amount});
        }
    }
    return Data(answer);
}

void DropOldMatches(World& world) {
    for (const Match& match : world.All<Match>()) {
        if (match.since + matchMemory > world.Now()) continue;
        DropTickets(world, match);
        world.Remove(match);
    }
}

constexpr Route arenaRoutes[]{
    {"GET", "v1/pvp/config", GetArenaConfig},
    {"POST", "v1/pvp/ticket", CreateTicket},
    {"GET", "v1/pvp/ticket", GetTicket},
    {"DELETE", "v1/pvp/ticket/{}", DeleteTicket},
    {"GET", "v1/pvp/match/{}/reward", GetReward},
    {"GET", "v1/pvp/match/{}", GetMatch, Caller::MatchServer},
    {"GET", "v1/pvp/match/{}/valid", IsValid, Caller::MatchServer},
    {"PUT", "v1/pvp/match/{}/user-end-game/{}", EndForPlayer, Caller::MatchServer},
    {"POST", "v1/pvp/end-match/{}", EndMatch, Caller::MatchServer},
};

} // namespace

Family ArenaFamily() {
    return {.routes = arenaRoutes, .tidy = DropOldMatches};
}

} // namespace localserver
