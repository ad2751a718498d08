#include "engine/core/Log.h"
#include "game/content/rows/EquipmentData.h"
#include "game/flow/MatchServer.h"
#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/Heroes.h"
#include "localserver/Login.h"
#include "localserver/Rooms.h"
#include "localserver/Routes.h"
#include "localserver/Seats.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

constexpr std::int64_t matchMemory = week * day; // seconds for which a match's reward can be looked up
constexpr std::int64_t ticketPatience = 30;      // seconds past its wait after which a ticket's player counts as away
constexpr std::size_t mostRooms = 32;            // further tickets wait

/// A match of the arena. It is played in a room: see `Rooms`.
struct Match {
    std::string id;
    std::int64_t since = 0;
    std::vector<std::int32_t> players;         // who have paid
    std::vector<std::int32_t> entered;         // those of them whom the room has let in
    std::map<std::string, std::int32_t> ranks; // of those who are out, by player
    bool is_over = false;
    REFLECT(Match, id, since, players, entered, ranks, is_over)

    static constexpr std::string_view table = "matches";
    const std::string& Key() const { return id; }
    bool HasRank(std::int32_t user) const { return ranks.contains(std::to_string(user)); }
};

/// A player who wants to fight in the arena.
struct Ticket {
    std::int32_t id = 0;
    std::int32_t user_id = 0;
    std::int32_t hero_id = 0;
    std::int32_t weapon_id = 0;
    Fighter fighter; // as it was when the search began: a rent may end before the room asks
    std::int64_t since = 0;
    std::string match_id; // empty while players are sought
    REFLECT(Ticket, id, user_id, hero_id, weapon_id, fighter, since, match_id)

    static constexpr std::string_view table = "tickets";
    std::int32_t Key() const { return id; }
};

const ArenaOffer& ArenaOfferOf(const World& world) {
    return world.GetOffers().events.arena;
}

ArenaConfig Terms(const World& world) {
    Season season = world.ThisWeek();
    ArenaConfig terms = ArenaOfferOf(world).terms;
    terms.id = static_cast<std::int32_t>(season.number);
    terms.event_id = fmt::format("arena-{}", season.number);
    terms.date_time_start = season.start;
    terms.date_time_end = season.gone;
    return terms;
}

Thing EntryCost(const World& world) {
    const ArenaConfig& terms = ArenaOfferOf(world).terms;
    return {.id = ContentId(terms.play_cost_item), .amount = terms.play_cost_item_amount};
}

bool CanAffordEntry(const World& world, const Account& player) {
    const Thing cost = EntryCost(world);
    return Owned(player, cost.id) >= cost.amount;
}

Counter ArenaPlaysOf(Account& player) {
    return Counter(player, "arena", Per::Day);
}

Match& MatchOf(Call& call) {
    if (const Match* match = call.world.Find<Match>(call.places[0])) return call.world.Edit(*match);
    throw Refusal("There is no such match", 404);
}

void DropTickets(World& world, const Match& match) {
    for (const Ticket& ticket : world.Where<&Ticket::match_id>(match.id)) world.Remove(ticket);
}

/// Takes a player out of a match, as if it had never been paid for.
void ReturnEntry(World& world, Match& match, std::int32_t user) {
    if (std::erase(match.players, user) == 0 || !world.FindAccount(user)) return;
    Account& player = world.Edit<Account>(user);
    Give(world, player, EntryCost(world));
    if (match.since / day == World::Today()) ArenaPlaysOf(player) += -1;
}

/// Players without a rank have been cut short, and pay nothing.
void CloseMatch(World& world, Match& match) {
    match.is_over = true;
    DropTickets(world, match);
    for (std::int32_t user : std::vector(match.players)) {
        if (!match.HasRank(user)) ReturnEntry(world, match, user);
    }
}

// Rooms

Rooms::Addresses RunningRooms(const World& world) {
    return world.Options().rooms ? world.Options().rooms->Running() : Rooms::Addresses();
}

void OpenRoom(const World& world, const Match& match) {
    Rooms* rooms = world.Options().rooms.get();
    if (!rooms) return;
    rooms->Open({.matchId = match.id,
                 .backendUrl = rooms->backendUrl,
                 .serverKey = world.MatchServerKey(),
                 .listen = {.address = world.Options().address}});
}

/// The room has the name by which the caller has reached this server. None until it listens.
std::optional<Ports> PortsOf(const Call& call, const std::string& match) {
    const std::optional<ServerAddress> room = RunningRooms(call.world)[match];
    if (!room) return std::nullopt;
    const std::string* host = call.request.headers.Find("Host");
    return Ports{{.link = fmt::format("{}:{}", host ? host->substr(0, host->find(':')) : room->host, room->port),
                  .external = room->port,
                  .internal = room->port,
                  .protocol = "UDP",
                  .fingerprint = room->fingerprint}};
}

/// A room that has ended without a report has failed, or ended with an earlier run of this server.
void EndMatchesWithoutRoom(World& world) {
    const Rooms::Addresses running = RunningRooms(world);
    for (const Match& open : world.Where<&Match::is_over>(false)) {
        if (!running.contains(open.id)) CloseMatch(world, world.Edit(open));
    }
}

// Tickets

Answer GetArenaConfig(Call& call) {
    return Data(ArenaConfigData{.config = Terms(call.world), .play_counts = ArenaPlaysOf(call.Player())});
}

Answer CreateTicket(Call& call) {
    Account& player = call.Player();
    const Fighter fighter = FighterOf(PlayableHero(call));
    if (fighter.weapon.id != call.Get<std::int32_t>("weapon_id")) throw Refusal("The hero holds another weapon");
    if (call.world.FindBy<&Ticket::user_id>(player.Id())) throw Refusal("You are in a match already");
    if (ArenaPlaysOf(player) >= Terms(call.world).limit) throw Refusal("No plays left today");
    if (!CanAffordEntry(call.world, player)) throw Refusal("Insufficient Item");
    const Ticket& ticket = call.world.Add(Ticket{.id = call.world.NewId(),
                                                 .user_id = player.Id(),
                                                 .hero_id = fighter.hero.id,
                                                 .weapon_id = fighter.weapon.id,
                                                 .fighter = fighter,
                                                 .since = call.world.Now()});
    return Data(ArenaCreateTicketData{.id = ticket.id, .user_id = player.Id(), .hero_id = ticket.hero_id});
}

/// Its player would have started a match by asking for it, so the game was closed during the search.
bool IsAbandoned(const World& world, const Ticket& ticket) {
    return ticket.match_id.empty() && World::Now() > ticket.since + ArenaOfferOf(world).wait + ticketPatience;
}

/// Those who would play in the next match, the oldest first.
Records<Ticket> WaitingTickets(const World& world) {
    Records<Ticket> tickets = world.All<Ticket>();
    std::erase_if(tickets, [&](const Ticket& ticket) {
        return !ticket.match_id.empty() || IsAbandoned(world, ticket) ||
               !CanAffordEntry(world, *world.FindAccount(ticket.user_id));
    });
    return PageOf(tickets, 0, ArenaOfferOf(world).seats);
}

/// All who wait fight each other, when the seats are full or the first one's time has come.
void StartMatchWhenDue(World& world) {
    const ArenaOffer& offer = ArenaOfferOf(world);
    const Records<Ticket> waiting = WaitingTickets(world);
    const bool isDue = std::ssize(waiting) == offer.seats || std::ranges::any_of(waiting, [&](const Ticket& ticket) {
                           return World::Now() >= ticket.since + offer.wait;
                       });
    if (!isDue || RunningRooms(world).size() >= mostRooms) return;

    Match& match = world.Add(Match{.id = fmt::format("match-{}", world.NewId()), .since = World::Now()});
    for (const Ticket& ticket : waiting) {
        Account& player = world.Edit<Account>(ticket.user_id);
        Pay(world, player, {EntryCost(world)});
        ArenaPlaysOf(player)++;
        match.players.push_back(player.Id());
        world.Edit(ticket).match_id = match.id;
    }
    OpenRoom(world, match);
}

ArenaMatchTicketData SearchStateOf(const Call& call, const Ticket& ticket) {
    const std::int32_t seats = ArenaOfferOf(call.world).seats;
    ArenaMatchTicketData match{.id = ticket.match_id,
                               .status = MatchStatus::CREATING_ROOM,
                               .max_players = seats,
                               .player_count = seats,
                               .extra_data = {.mode = "solo", .fill_bot = true}};
    EdgeGapData& room = match.extra_data.edgeap_data;
    if (ticket.match_id.empty()) {
        match.status = MatchStatus::PENDING;
        match.player_count = static_cast<std::int32_t>(WaitingTickets(call.world).size());
        if (RunningRooms(call.world).size() >= mostRooms) room.current_status_label = StatusLabel::Seeking;
    } else if (const std::optional<Ports> ports = PortsOf(call, match.id)) {
        match.status = MatchStatus::READY;
        room = {.ports = *ports, .running = true, .current_status_label = StatusLabel::Ready};
    } else {
        room.current_status_label = StatusLabel::Deploying;
    }
    return match;
}

Answer GetTicket(Call& call) {
    const Ticket* ticket = call.world.FindBy<&Ticket::user_id>(call.playerId);
    if (!ticket) return Data(Json(nullptr));
    if (IsAbandoned(call.world, *ticket)) {
        call.world.Edit(*ticket).since = World::Now(); // the player is back, and has time to withdraw
    } else if (ticket->match_id.empty()) {
        StartMatchWhenDue(call.world);
    }
    return Data(ArenaTicketData{.id = ticket->id,
                                .user_id = ticket->user_id,
                                .hero_id = ticket->hero_id,
                                .match = SearchStateOf(call, *ticket)});
}

Answer DeleteTicket(Call& call) {
    const Ticket* ticket = call.world.Find<Ticket>(call.Number(0));
    if (!ticket || ticket->user_id != call.playerId) return Status(false);
    // The match may have begun just as the player gave up the search.
    const Match* match = call.world.Find<Match>(ticket->match_id);
    if (match && !Contains(match->entered, call.playerId)) {
        ReturnEntry(call.world, call.world.Edit(*match), call.playerId);
    }
    call.world.Remove(*ticket);
    return Status();
}

// Matches, as their rooms ask

Answer GetMatch(Call& call) {
    const Match& match = MatchOf(call);
    ArenaMatchData answer{
        .id = match.id, .mode = "solo", .is_over = match.is_over, .ports = PortsOf(call, match.id).value_or(Ports())};
    int lowestLevel = std::numeric_limits<short>::max();
    for (const Ticket& ticket : call.world.Where<&Ticket::match_id>(match.id)) {
        answer.players.push_back(SeatOf(*call.world.FindAccount(ticket.user_id), ticket.fighter));
        lowestLevel = std::min(lowestLevel, ticket.fighter.level);
    }
    FillSeats(call.world, match.id, lowestLevel, ArenaOfferOf(call.world).seats, answer.players);
    for (std::int32_t position = 0; ArenaMatchPlayerData & seat : answer.players) {
        seat.match_id = match.id;
        seat.position = seat.team = ++position;
    }
    return Data(answer);
}

Answer IsValid(Call& call) {
    Match& match = MatchOf(call);
    const std::string* token = call.request.headers.Find("Authorization");
    try {
        const std::int32_t user = Authorize(call.world, token ? *token : "").Id();
        const bool isValid = !match.is_over && Contains(match.players, user);
        if (isValid && !Contains(match.entered, user)) match.entered.push_back(user);
        return Data(ArenaValidateData{.user_id = user, .valid = isValid});
    } catch (const Refusal&) {
        return Data(ArenaValidateData{});
    }
}

Things RewardForRank(const World& world, std::int32_t rank) {
    const std::vector<Things>& rewards = ArenaOfferOf(world).rewards;
    return rank >= 1 && rank <= std::ssize(rewards) ? rewards[rank - 1] : Things();
}

/// Who never entered pays nothing instead, whatever rank the room gives the empty seat.
void SetRank(World& world, Match& match, std::int32_t user, std::int32_t rank) {
    if (!Contains(match.players, user) || match.HasRank(user)) return;
    if (Contains(match.entered, user)) {
        match.ranks[std::to_string(user)] = rank;
        if (world.FindAccount(user)) Give(world, world.Edit<Account>(user), RewardForRank(world, rank));
    } else {
        ReturnEntry(world, match, user);
    }
    const Ticket* ticket = world.FindBy<&Ticket::user_id>(user);
    if (ticket && ticket->match_id == match.id) world.Remove(*ticket);
}

Answer EndForPlayer(Call& call) {
    Match& match = MatchOf(call);
    // A server that names no rank means the last one that is free.
    auto last = ArenaOfferOf(call.world).seats - static_cast<std::int32_t>(match.ranks.size());
    SetRank(call.world, match, call.Number(1), call.body["rank"].IsAbsent() ? last : call.Get<std::int32_t>("rank"));
    return Status();
}

Answer EndMatch(Call& call) {
    Match& match = MatchOf(call);
    for (const ArenaSoleGameUserResult& result : call.Get<std::vector<ArenaSoleGameUserResult>>("stats")) {
        SetRank(call.world, match, result.user_id, result.position);
    }
    CloseMatch(call.world, match);
    std::string ranks;
    for (const auto& [user, rank] : match.ranks) ranks += fmt::format(" {}", rank);
    Log::Info("{} is reported with the ranks{}", match.id, ranks);
    return Status();
}

Answer GetReward(Call& call) {
    const Match& match = MatchOf(call);
    const std::int32_t rank = match.HasRank(call.playerId) ? match.ranks.at(std::to_string(call.playerId)) : 0;
    std::vector<ArenaRewardItem> items;
    for (const Thing& thing : RewardForRank(call.world, rank)) {
        const std::string id = std::to_string(thing.id);
        // A piece of equipment is a line of its own, whose amount is its rarity.
        if (const EquipmentData* row = call.world.Rows().EquipmentDataDatas.Find(thing.id)) {
            items.insert(items.end(), thing.amount, {id, thing.rarity > 0 ? thing.rarity : int(row->Rarity)});
        } else {
            items.push_back({id, thing.amount});
        }
    }
    return Data(ArenaRewardData{{items}});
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
    return {.routes = arenaRoutes, .watch = EndMatchesWithoutRoom, .tidy = DropOldMatches};
}

} // namespace localserver
