// Programs that are not the game's, against the room of a real match.
#include "engine/core/Scenes.h"
#include "engine/network/Messages.h"
#include "game/arena/abilities/framework/ArenaSpell.h"
#include "game/arena/session/room/DefaultRoomAuthenticator.h"
#include "tests/game/arena/RoomProcessRig.h"

#include <gtest/gtest.h>

using namespace engine;

namespace arena {
namespace {

// Writes the values back to back in the order given. The types decide the bytes, so a literal must
// have the very type that the reader expects.
template <class... Values>
std::string Encoded(const Values&... values) {
    WireWriter writer;
    (writer.Write(values), ...);
    return writer.bytes;
}

// Builds a call by hand, past all checks on the sending side: the number need not exist and the
// arguments need not fit it.
std::string CallOf(const NetworkComponent& component, int number, const std::string& arguments) {
    const auto call = static_cast<std::uint8_t>(number);
    return MessageOf(MessageKind::Call, component.ObjectId(), component.ComponentIndex(), call).bytes + arguments;
}

// The record is passed as raw bytes, so that a test can also send one that is broken. The key is
// the type's name hash cut to 16 bits.
std::string TokenMessage(const std::string& record) {
    const auto key = static_cast<std::uint16_t>(NameHash(TypeOf<TokenBroadcast>().name));
    return MessageOf(MessageKind::Broadcast, key).bytes + record;
}

// The length runs from 0 up to and including the longest. A shift by 28, for example, leaves a
// value below 16.
std::string RandomBytes(std::mt19937& random, std::size_t longest) {
    std::string bytes(random() % (longest + 1), '\0');
    for (char& byte : bytes) byte = static_cast<char>(random() >> (random() % 32)); // often small, like real fields
    return bytes;
}

/// A connection that sends whatever the test likes.
class Intruder {
public:
    // Opens the line and says nothing, so the server has not been given a token yet.
    explicit Intruder(MatchRig& rig) : line(rig.wires->Connect({.port = rig.server.Address()->port})) {}
    /// Has a seat in the match, and takes it.
    Intruder(MatchRig& rig, int userId) : Intruder(rig) {
        // The token of user 3 is "user3", the same text that the tests with bad tokens start from.
        Send(TokenMessage(Encoded(TokenBroadcast{fmt::format("user{}", userId)})));
        // Admission shows in the hero getting an owner. It throws because an ASSERT cannot be used
        // in a constructor, and a test with an intruder outside the match would prove nothing.
        if (!rig.RunUntil([&] { return rig.Hero(userId).Owner() != ConnectionId::None; }, 1))
            throw std::runtime_error("the intruder is not admitted");
        player = FindFirst<ArenaPlayerManager>()->GetPlayer(userId);
    }

    // Wraps the message as a text with its length in front, the way messages lie in a packet.
    // SendPacket leaves this out, so that the packet itself can be broken as well.
    void Send(const std::string& message) { SendPacket(Encoded(message)); }
    void SendPacket(std::string_view bytes) { line->Send(ConnectionId::Server, Lane::Calls, bytes); }

    /// Takes what has come, as it must to stay connected.
    void Listen() {
        for (const Transport::Arrival& arrival : line->Receive()) {
            bytesHeard += arrival.bytes.size();
            // Stays set once the server has hung up, however often Listen is called afterwards.
            isExpelled |= arrival.kind == Transport::Arrival::Kind::Disconnected;
        }
    }

    Ref<ArenaNetworkPlayer> player;
    std::size_t bytesHeard = 0;
    bool isExpelled = false;

private:
    std::unique_ptr<Transport> line;
};

/// The honest user 7, a seat for user 3, and a match that is being played.
struct HostileMatch : testing::Test {
    // News from the start of the match are thrown away and the place is noted last, so that
    // TearDown compares with the state just before the intruder begins.
    HostileMatch() {
        rig.RunUntilPlaying();
        honest.TakeNews();
        start = rig.Hero(7).Position();
    }

    /// One of each class and owner.
    static std::vector<Ref<NetworkComponent>> Targets() {
        std::set<std::pair<std::string, ConnectionId>> kinds;
        std::vector<Ref<NetworkComponent>> targets;
        for (NetworkComponent* component : FindAll<NetworkComponent>()) {
            // The owner is part of the key because a call may be treated differently on an object
            // of the sender's own than on another's. The insertion succeeds for the first of each
            // pair, and that one is kept.
            if (component->IsSpawned() && kinds.emplace(typeid(*component).name(), component->Owner()).second)
                targets.emplace_back(component);
        }
        return targets;
    }

    /// Arguments of every shape that the arena reads.
    std::vector<std::string> Shapes(ConnectionId sender) {
        // Finite, so it passes a mere check for infinity, but its square of 9e60 is beyond the
        // range of a float.
        const glm::vec2 far(3e30f, 1);
        // The shapes name the sender as well as the honest player, in the form of a connection, a
        // hero or a player, so the server also hears calls that claim to come from somebody else.
        return {"",
                Encoded(sender),
                Encoded(honest.Connection(), true, 3),
                Encoded(sender, std::numeric_limits<std::int64_t>::min()),
                Encoded(true, far),
                Encoded(-1, far),
                Encoded(1 << 30, far, sender),
                Encoded(Ref(&rig.Hero(7))),
                Encoded(Ref(FindFirst<ArenaPlayerManager>()->GetPlayer(7)))};
    }

    // Listens after each frame, so that an expulsion is noticed and the line does not fill up.
    void Run(Intruder& intruder, int frames) {
        for (; frames > 0; --frames) {
            rig.Frame();
            intruder.Listen();
        }
    }

    // Runs after every test of this fixture. First the honest hero must stand exactly where it
    // stood and have heard nothing new. Then it walks for half a second, which shows that the room
    // still obeys its real player.
    void TearDown() override {
        EXPECT_EQ(rig.Hero(7).Position(), start);
        EXPECT_EQ(honest.TakeNews(), "");
        honest.Press(UserInputType::PressingMovement, glm::vec2(1, 0));
        rig.Run(0.5);
        EXPECT_GT(honest.Hero(7)->Position().x, start.x + 0.5f) << "the room must play on for the others";
        EXPECT_EQ(rig.faults.Take(), "");
    }

    // Numbers 0 to 23 are tried on each component. Raise this if a class gets more calls, or the
    // rest would go untested.
    static constexpr int mostCalls = 24; // of one component
    // User 3 has a seat but no client of the rig, which leaves the seat free for an intruder. The
    // rig must be declared before the honest client, which joins through it.
    MatchRig rig{{.seats = {MatchRig::Human(7), MatchRig::Human(3, "101002", "201001")}}};
    MatchRig::Client& honest = rig.Join(7);
    glm::vec3 start{0};
};

// The cheat's own hero has to move in the end. That proves that well-formed calls are carried out,
// so that the stillness of the others means something.
TEST_F(HostileMatch, EveryCallOfEveryObjectMovesNobodyButTheCheat) {
    Intruder cheat(rig, 3);
    const glm::vec3 cheatsStart = rig.Hero(3).Position();
    const std::vector<std::string> shapes = Shapes(cheat.player->Owner());
    for (const Ref<NetworkComponent>& target : Targets()) {
        // 24 numbers with 9 shapes make 216 messages for each target in one burst. The server then
        // gets 15 frames to work them off before the next burst.
        for (int number = 0; number < mostCalls; ++number) {
            for (const std::string& arguments : shapes) cheat.Send(CallOf(*target, number, arguments));
        }
        for (int frame = 0; frame < 14; ++frame) rig.server.RunFrame(); // below the flood limit
        Run(cheat, 1);
    }
    EXPECT_FALSE(cheat.isExpelled); // so all of it was heard
    EXPECT_NE(rig.Hero(3).Position(), cheatsStart);
}

// Sends 240 * 4 * 5 = 4800 broken or random messages. The fixed seed gives the same random numbers
// on each run, so a failure can be repeated.
TEST_F(HostileMatch, NoiseCutMessagesAndHugeCountsAreDropped) {
    Intruder cheat(rig, 3);
    const std::vector<Ref<NetworkComponent>> targets = Targets();
    const std::vector<std::string> shapes = Shapes(cheat.player->Owner());
    std::mt19937 random(1);
    // Cleared after the cheat has joined, so that the count below is about the noise alone.
    rig.log.clear();
    for (int frame = 0; frame < 240; ++frame) {
        for (int round = 0; round < 4; ++round) {
            const std::string head = CallOf(*targets[random() % targets.size()], random() % mostCalls, "");
            const std::string whole = head + shapes[random() % shapes.size()];
            cheat.SendPacket(RandomBytes(random, 64));
            // The largest number stands where the length of the first message belongs, with a good
            // message behind it. A reader that trusted the length would reach far beyond the
            // packet.
            cheat.SendPacket(Encoded(std::numeric_limits<std::int64_t>::max()) + whole);
            cheat.Send(head + RandomBytes(random, 24));
            // The remainder is below the full size, so at least one byte is missing at the end.
            cheat.Send(whole.substr(0, random() % whole.size()));
            cheat.Send(TokenMessage(Encoded(std::numeric_limits<std::int32_t>::max())));
        }
        Run(cheat, 1);
    }
    EXPECT_FALSE(cheat.isExpelled);
    // At most 50 lines for 4800 messages: the log has to be throttled, or noise could fill the
    // disk.
    EXPECT_LE(std::ranges::count(rig.log, '\n'), 10 + 4 * 10);
}

// Sixty calls to each target in one go are still tolerated and hardly logged. The 4000 that follow
// are too many, even though each of them is small.
TEST_F(HostileMatch, GoodRequestsFillNoLogAndTooManyEndTheConnection) {
    Intruder cheat(rig, 3);
    rig.log.clear();
    for (const Ref<NetworkComponent>& target : Targets()) {
        for (int call = 0; call < 60; ++call) cheat.Send(CallOf(*target, 0, Encoded(cheat.player->Owner())));
    }
    Run(cheat, 2);
    EXPECT_FALSE(cheat.isExpelled);
    EXPECT_LE(std::ranges::count(rig.log, '\n'), 10);

    for (int call = 0; call < 4000; ++call) cheat.Send(CallOf(*FindFirst<ArenaPlayerManager>(), 0, ""));
    Run(cheat, 2);
    EXPECT_TRUE(cheat.isExpelled);
    // The expelled player's hero must lose its owner, or it would stay tied to a dead connection.
    EXPECT_EQ(rig.Hero(3).Owner(), ConnectionId::None);
}

// The calls would move the hero of user 7 if they were heard, which TearDown would notice. The
// stranger gets 610 frames, enough for the server to give up waiting for a token.
TEST_F(HostileMatch, WithoutATokenNothingIsHeardAndNothingTold) {
    Intruder stranger(rig);
    const ArenaNetworkPlayer& victim = *FindFirst<ArenaPlayerManager>()->GetPlayer(7);
    for (int number = 0; number < mostCalls; ++number) {
        stranger.Send(CallOf(victim, number, Encoded(MoveInputData{true, {1, 0}})));
    }
    Run(stranger, 610);
    EXPECT_TRUE(stranger.isExpelled);
    EXPECT_EQ(stranger.bytesHeard, 0u);
}

TEST_F(HostileMatch, ABadTokenEndsTheConnectionAndAddsNothingToTheRoomsRequest) {
    using namespace std::string_literals;
    // Three of these begin with the good token "user3", so a server that cut them at the line
    // break, the zero byte or the spaces would let them in. The s suffix keeps the text behind the
    // zero byte, which a plain literal would lose.
    for (const std::string& token :
         {""s, "wrong"s, "user3\r\nX-Smuggled: 1"s, "user3\0rest"s, "user3" + std::string(9000, ' ')}) {
        Intruder stranger(rig);
        stranger.Send(TokenMessage(Encoded(TokenBroadcast{token})));
        Run(stranger, 10);
        EXPECT_TRUE(stranger.isExpelled) << token.substr(0, 30);
        EXPECT_LT(stranger.bytesHeard, 16u) << "more than the refusal";
    }
}

/// Whatever a stick could never say, to every hero's attack and skills.
TEST(HostileCommands, LeaveEveryHeroOnTheMap) {
    // Every shipped hero gets a seat with the user ids 1, 2, 3 and so on, and each seat is taken
    // by a cheat.
    MatchRig::Options options;
    for (const auto& [hero, weapon] : MatchRig::shippedHeroes) {
        options.seats.push_back(MatchRig::Human(static_cast<int>(options.seats.size()) + 1, hero, weapon));
        // Enough hit points to outlast 1200 frames of fighting. A fallen hero could not cast its
        // remaining skills, and the count at the end would fall short.
        options.seats.back().hero.stats.base.hp = 99999;
    }
    MatchRig rig(options);
    std::vector<Intruder> cheats;
    for (const MatchRig::Seat& seat : options.seats) cheats.emplace_back(rig, seat.user_id);
    rig.RunUntilPlaying();

    std::mt19937 random(1);
    auto pick = [&](const auto& choices) { return choices[random() % std::size(choices)]; };
    using Float = std::numeric_limits<float>;
    // The tiny and huge values break a careless normalisation: the smallest one squares to 0, so a
    // stick that is not zero has no length, and the largest one squares to infinity.
    const float axes[]{0, -0.0f, 1, -1, 1e-6f, 1e-22f, Float::denorm_min(), Float::max(), Float::quiet_NaN()};
    // The real slots 0 to 2 are listed twice, so 6 of 10 picks are valid and every skill gets its
    // turn. The others lie just outside or at the ends of the integer range.
    const int slots[]{0, 1, 2, 0, 1, 2, 3, -1, INT32_MAX, INT32_MIN};
    std::set<const AArenaSpell*> castSkills;
    // The numbers under which the player's calls are sent, so Attack is 3, Cast 4 and Aim 5. They
    // have to be adjusted when the order of those calls changes.
    enum Call { Move = 2, Attack, Cast, Aim };
    for (int frame = 0; frame < 1200; ++frame) {
        for (Intruder& cheat : cheats) {
            const glm::vec2 stick{pick(axes), pick(axes)};
            const std::string commands[]{
                CallOf(*cheat.player, Move, Encoded(MoveInputData{true, stick})),
                CallOf(*cheat.player, Attack, Encoded(AttackInputData{pick(slots), stick})),
                CallOf(*cheat.player, Cast, Encoded(SpellInputData{pick(slots), stick})),
                CallOf(*cheat.player, Aim, Encoded(SpellInputData{pick(slots), stick}, cheat.player->Owner()))};
            cheat.Send(pick(commands));
            cheat.Listen();
        }
        rig.Frame();
        for (const ArenaCharacter* hero : rig.Controller().GetRemainPlayers()) {
            // A position that is not a number fails here too, because every comparison with NaN is
            // false.
            ASSERT_TRUE(glm::all(glm::lessThan(glm::abs(hero->Position()), glm::vec3(30)))) << hero->Name();
            for (int slot = 0; slot < 3; ++slot) {
                AArenaSpell* skill = hero->GetActiveSpellByIndex(slot);
                // A skill that cannot be cast right now is taken as one that has been cast. The
                // set counts it once, however long it stays that way.
                if (!skill->CanCast()) castSkills.insert(skill);
            }
        }
    }
    // All three skills of each hero must have been cast, which proves that the good commands among
    // the bad ones got through.
    EXPECT_EQ(castSkills.size(), 3 * cheats.size());
    EXPECT_EQ(rig.faults.Take(), "");
    // The NaN axes bring these warnings about, so they are expected and must not count as
    // mistakes. Any other warning stays in the list.
    std::erase_if(rig.warnings, [](const std::string& line) { return line.ends_with("not a finite number"); });
    EXPECT_EQ(rig.Mistakes(), "");
}

/// A client's line to a server that has lost its wits: of what it says, one message in thirty has a wrong byte.
class GarbledLine final : public Transport {
public:
    // Takes over the real line but merely refers to the generator, which belongs to the factory.
    // The factory therefore has to outlive its lines.
    GarbledLine(std::unique_ptr<Transport> line, std::mt19937& random) : line(std::move(line)), random(random) {}

    // Arrivals of other kinds and lanes pass unchanged, so the connection stays up while its
    // messages go wrong.
    std::vector<Arrival> Receive() override {
        std::vector<Arrival> arrivals = line->Receive();
        for (Arrival& arrival : arrivals) {
            if (arrival.kind == Arrival::Kind::Packet && arrival.lane == Lane::Calls) Garble(arrival.bytes);
        }
        return arrivals;
    }
    // The client's own words reach the server unharmed: just one direction is disturbed.
    void Send(ConnectionId to, Lane lane, std::string_view bytes) override { line->Send(to, lane, bytes); }
    void Close(ConnectionId connection) override { line->Close(connection); }
    std::size_t Backlog(ConnectionId connection) const override { return line->Backlog(connection); }
    double RoundTripTime(ConnectionId connection) const override { return line->RoundTripTime(connection); }
    double Silence(ConnectionId connection) const override { return line->Silence(connection); }
    ServerAddress Address() const override { return line->Address(); }

private:
    // The first 4 bytes are kept, then each message is unpacked, perhaps damaged and packed again
    // with its proper length. The damage thus stays within one message, and those behind it can
    // still be found.
    void Garble(std::string& packet) {
        constexpr std::size_t stamp = 4;
        const std::string clean = packet.substr(stamp);
        packet.resize(stamp);
        for (WireReader reader(clean); !reader.IsAtEnd();) {
            std::string message(reader.Text());
            if (random() % 30 == 0) message[random() % message.size()] = static_cast<char>(random());
            packet += Encoded(message);
        }
    }

    std::unique_ptr<Transport> line;
    std::mt19937& random;
};

// Servers listen on the plain wires and clients connect through garbled ones. All lines draw from
// one generator with a fixed seed.
struct GarbledLines final : TransportFactory {
    explicit GarbledLines(std::shared_ptr<TransportFactory> wires) : wires(std::move(wires)) {}
    std::unique_ptr<Transport> Listen(const ListenOptions& options) override { return wires->Listen(options); }
    std::unique_ptr<Transport> Connect(const ServerAddress& server) override {
        return std::make_unique<GarbledLine>(wires->Connect(server), random);
    }

    std::shared_ptr<TransportFactory> wires;
    std::mt19937 random{1};
};

TEST(HostileServer, LeavesItsClientsRunning) {
    // Still empty while the rig is built, so what is prepared then keeps the rig's own wires, from
    // which the garbled ones are made. Clients that join later find it filled and use it.
    std::shared_ptr<GarbledLines> lines;
    MatchRig::Options options{.prepare = [&] {
        if (lines) network->Use(lines);
    }};
    for (const auto& [hero, weapon] : MatchRig::shippedHeroes)
        options.seats.push_back(MatchRig::Human(static_cast<int>(options.seats.size()) + 1, hero, weapon));
    MatchRig rig(options);
    lines = std::make_shared<GarbledLines>(rig.wires);
    for (const MatchRig::Seat& seat : options.seats) rig.Join(seat.user_id);
    rig.RunUntilPlaying();
    rig.Run(2);
    // Makes sure that some damage was really noticed; without it the test could pass on a line
    // that was never disturbed.
    EXPECT_NE(rig.log.find("A message of the server is dropped"), std::string::npos);
    EXPECT_EQ(rig.State(), GameState::Playing);
}

// First a client with a key that is not the room's must give up without the room ever having
// checked its token. Then a real client has to get in while a stranger keeps sending noise.
TEST(HostileNetwork, ReadsNoTokenAndNoiseKeepsNobodyOut) {
    RoomProcessRig rig({.seats = {MatchRig::Human(7654321, "101001", "201001"), MatchRig::Bot(3)}});
    auto& deceived = rig.Connect(7654321, std::string(64, 'a'));
    auto hasGivenUp = [&] { return deceived.On([&] { return deceived.play->IsShown("Failed To Connect Server!"); }); };
    ASSERT_TRUE(rig.RunUntil(hasGivenUp, 30));
    EXPECT_EQ(rig.checkedTokens, 0) << "a room with another key has got the token";

    // Pieces of what a client really says, from another address.
    UdpRelay stranger(rig.room.Address()->port, "127.0.0.2");
    // A copy of what the first client has sent, taken before the honest one connects, so it does
    // not grow while the noise is made from it.
    const std::string heard = rig.relays.front().overheard;
    std::mt19937 random(1);
    auto& honest = rig.Connect(7654321);
    auto hasJoinedDespiteNoise = [&] {
        // Each poll sends 20 altered beginnings of real traffic, 1 to 80 bytes long with one byte
        // replaced, and 20 packets of up to 1400 random bytes.
        for (int round = 0; round < 20; ++round) {
            std::string changed = heard.substr(0, 1 + random() % 80);
            changed[random() % changed.size()] = static_cast<char>(random());
            stranger.SendToServer(changed);
            stranger.SendToServer(RandomBytes(random, 1400));
        }
        return honest.Hero(7654321) != nullptr;
    };
    EXPECT_TRUE(rig.RunUntil(hasJoinedDespiteNoise, 30));
    // Exactly one check, that of the honest client: none of the noise was taken for a token.
    EXPECT_EQ(rig.checkedTokens, 1);
    // No exit code means that the room's process is still running after all the noise.
    EXPECT_FALSE(rig.room.ExitCode());
    // The token must not be readable in what either client sent, including the one that was let
    // in.
    for (const UdpRelay& relay : rig.relays) EXPECT_EQ(relay.overheard.find("user7654321"), std::string::npos);
}

} // namespace
} // namespace arena
