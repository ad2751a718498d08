/*
 * Puts a connection that writes its own bytes next to an honest client and checks that the server
 * drops, limits or expels it while the game goes on. The honest client joins first, in the
 * constructor, so the hostile one is ConnectionId{2} throughout. CallOf builds messages without
 * the checks of a real client, Send packs them, and IsExpelled asks the server for the outcome.
 * After each test TearDown has the honest client steer its cart, which must still move.
 */
#include "engine/core/Faults.h"
#include "engine/network/Messages.h"
#include "tests/engine/network/NetworkRig.h"

namespace nettest {
namespace {

struct Password {
    std::string word;
    REFLECT(Password, word)
};

class Doorman final : public Authenticator {
public:
    // AnyClient lets in the broadcasts of connections that aren't admitted yet; without it the
    // password could never be heard.
    void InitializeOnce(Network& manager) override {
        manager.OnBroadcast(this, &Doorman::Hear, Network::Senders::AnyClient);
    }
    void Hear(ConnectionId from, Password password) { OnAuthenticationResult.Post(from, password.word == "friend"); }
};

/// An honest client that owns a cart, and a second connection that sends whatever the test likes.
struct HostileClient : testing::Test, NetworkRig {
    using NetworkRig::Run;
    HostileClient() : honest(Join()), cart(SpawnCart(honest)) {}

    void Connect() {
        line = wires->Connect({.port = port});
        Run(2);
    }
    // Packs the same message many times into one packet, so a flood arrives at once and not spread
    // over frames.
    void Send(const WireWriter& message, int times = 1) {
        WireWriter packet;
        for (int i = 0; i < times; ++i) packet.Text(message.bytes);
        line->Send(ConnectionId::Server, Lane::Calls, packet.bytes);
    }
    // Takes arguments of any type and number, which is how the tests make calls that don't fit
    // their signature. They are written in order; with none, the message ends after the call's
    // number.
    template <class... A>
    WireWriter CallOf(const RemoteCall& call, const A&... arguments) {
        WireWriter message = MessageOf(MessageKind::Call, cart.ObjectId(), cart.ComponentIndex(), call.Number());
        (message.Write(arguments), ...);
        return message;
    }
    void PostDoorman() {
        On(0, [] { network->SetAuthenticator(SceneObject::Create("door").AddComponent<Doorman>()); });
    }
    // Runs two frames before it looks, and these count in tests that measure time.
    bool IsExpelled() {
        Run(2);
        return !On(0, [] { return network->IsConnected(ConnectionId{2}); });
    }

    // Steering sets a speed of 1 along z, so 30 frames move the cart by up to half a unit; asking
    // for 0.1 leaves time for the call to arrive.
    void TearDown() override {
        line.reset();
        CartOn(1)->ServerRpcSteer({0, 0, 1});
        Run(30);
        EXPECT_GT(CartOn(1)->GetTransform().Position().z, 0.1f) << "the room must play on for the others";
        EXPECT_EQ(faults.Take(), "");
    }

    // Must stay declared before cart, whose initializer spawns it for this owner.
    ConnectionId honest;
    Cart& cart;
    std::unique_ptr<Transport> line;
    FaultWatch faults;
};

TEST_F(HostileClient, ABadMessageIsDroppedByNameAndTheNextOneCounts) {
    Connect();
    // Order takes a list, which is written with its count first. INT32_MAX is thus a count with no
    // elements behind it, no argument lacks even the count, and 0, 0 is an empty list with a
    // number left over.
    const std::pair<WireWriter, const char*> cases[]{
        {CallOf(cart.ServerRpcSteer, glm::vec3(1)), "Cart::Steer: not the owner"},
        {CallOf(cart.ServerRpcGreet, honest), "Crate::Greet: names another connection"},
        {CallOf(cart.ClientRpcSetSize, 5), "Crate::DoSetSize: not for a client to call"},
        {CallOf(cart.ServerRpcOrder, INT32_MAX), "impossible count"},
        {CallOf(cart.ServerRpcOrder), "cut short"},
        {CallOf(cart.ServerRpcOrder, 0, 0), "too long"},
        {MessageOf(MessageKind::Call, cart.ObjectId(), std::uint16_t{0xFF00}), "no such call"},
        {MessageOf(MessageKind::Despawn, cart.ObjectId()), "not for a client to say"},
        {MessageOf(MessageKind::Broadcast, std::uint16_t{1}), "an unknown broadcast"},
    };
    for (int served = 0; const auto& [message, reason] : cases) {
        log.clear();
        WireWriter packet;
        packet.Text(message.bytes);
        // A valid order follows in the same packet and sets the cart's size to the length of its
        // list. The length grows from 1 to 9 over the cases, so a size left from the case before
        // can't pass for success.
        packet.Text(CallOf(cart.ServerRpcOrder, std::vector<int>(++served)).bytes);
        line->Send(ConnectionId::Server, Lane::Calls, packet.bytes);
        Run(6);
        EXPECT_NE(log.find(reason), log.npos) << log;
        EXPECT_EQ(cart.size, served);
    }
    EXPECT_EQ(cart.velocity, glm::vec3(0));
    EXPECT_EQ(CartOn(1)->heard, "start ");
}

TEST_F(HostileClient, NoiseMovesNothingAndFillsNoLog) {
    Connect();
    // The fixed seed gives the same noise in every run.
    std::mt19937 random(7);
    for (int frame = 0; frame < 300; ++frame) {
        for (int i = 0; i < 8; ++i) {
            WireWriter noise; // every second one behind a good head
            if (i % 2)
                noise = MessageOf(MessageKind::Call, cart.ObjectId(), std::uint8_t{0}, std::uint8_t(random() % 9));
            // Up to 23 bytes. The random shift makes small values frequent, so that more of the
            // noise looks like plausible counts and numbers.
            for (auto left = random() % 24; left > 0; --left) noise.Raw<std::uint8_t>(random() >> (random() % 32));
            i % 4 == 0 ? line->Send(ConnectionId::Server, Lane::Calls, noise.bytes) : Send(noise);
        }
        Run(1);
    }
    EXPECT_FALSE(IsExpelled());
    EXPECT_EQ(cart.velocity, glm::vec3(0));
    // Of 2400 messages about 60 leave a warning: 10 at once and then 10 for each of the five
    // seconds that 300 frames last.
    EXPECT_NEAR(warnings.size(), 10 + 5 * 10, 2);
}

TEST_F(HostileClient, ABurstIsServedAndAFloodEndsTheConnection) {
    Connect();
    WireWriter order = CallOf(cart.ServerRpcOrder, std::vector<int>());
    Send(order, 3900);
    Run(60);
    // These make 4900 orders in all and are still borne after the 60 frames of rest; the next 1000
    // follow two frames later and are too many.
    Send(order, 1000);
    EXPECT_FALSE(IsExpelled());
    Send(order, 1000);
    EXPECT_TRUE(IsExpelled());
}

TEST_F(HostileClient, OneThatTakesNothingIsEnded) {
    Connect();
    // Nothing ever reads from line, so what the server sends piles up. Ten texts, a million
    // characters, must still be borne; the eleventh ends the connection.
    for (int i = 0; i < 11; ++i) {
        EXPECT_FALSE(IsExpelled());
        On(0, [&] { cart.TargetRpcSay(ConnectionId{2}, std::string(100'000, 'x')); });
    }
    EXPECT_TRUE(IsExpelled());
}

TEST_F(HostileClient, AStrangerHearsNothingCallsNothingAndHasTenSeconds) {
    PostDoorman();
    Connect();
    Send(CallOf(cart.ServerRpcOrder, std::vector{1}));
    On(0, [&] { cart.ClientRpcSay("secret"); });
    // With the two frames of Connect and of each IsExpelled, the first look comes after 594 frames
    // and the second after 606, on either side of the 600 in ten seconds.
    Run(590);
    EXPECT_FALSE(IsExpelled());
    EXPECT_EQ(cart.size, 0);
    EXPECT_EQ(wires->BytesSentTo(ConnectionId{2}), 0u);
    Run(10);
    EXPECT_TRUE(IsExpelled());
}

TEST_F(HostileClient, AStrangerMaySendLittle) {
    PostDoorman();
    Connect();
    // An admitted client may send far more in one packet, as the burst of 3900 orders shows.
    line->Send(ConnectionId::Server, Lane::Calls, std::string(8193, '\xff'));
    EXPECT_TRUE(IsExpelled());
}

TEST_F(HostileClient, OnlyTheAuthenticatorAdmitsAndWithoutItNobodyComesIn) {
    PostDoorman();
    // Seeing the cart is the sign of admission, as a stranger is told nothing of the room. The
    // answer is read before pop_back takes away the app it comes from, and each try starts with a
    // fresh client.
    auto isAdmittedWith = [&](const char* word) {
        Join();
        network->Broadcast(ConnectionId::Server, Password{word});
        Run();
        bool seesCart = FindFirst<Cart>() != nullptr;
        apps.pop_back();
        return seesCart;
    };
    EXPECT_FALSE(isAdmittedWith("foe"));
    EXPECT_TRUE(isAdmittedWith("friend"));
    // Losing the authenticator must not open the door: even the right word now fails.
    On(0, [] { Destroy(FindFirst<Doorman>()); });
    Run(1);
    EXPECT_FALSE(isAdmittedWith("friend"));
}

} // namespace
} // namespace nettest
