#include "engine/network/UdpNetwork.h"
#include "tests/engine/network/NetworkRig.h"
#include "tests/engine/network/UdpRelay.h"

#include <enet/enet.h>

namespace nettest {
namespace {

/// A player on a home's line: 150 ms there and back, give or take. In every frame the server tells the frame's number
/// and the client steers by it. The sockets are real, but ENet's clock is the test's.
struct HomeLine : testing::Test, NetworkRig {
    using NetworkRig::Run;

    HomeLine() {
        On(0, [&] {
            network->StopServer();
            network->Use(std::make_shared<UdpNetwork>());
            network->StartServer();
            relay.emplace(network->ListeningAt().port);
        });
        cart = &SpawnCart();
        AddApp();
        On(1, [] { network->Use(std::make_shared<UdpNetwork>()); });
        relay->delay = 0.06;
        relay->jitter = 0.03;
        Connect();
        Play(2);
        offset = std::round(ShownFrame()) - CartOn(1)->size;
    }

    void Connect() {
        const ServerAddress server{.port = relay->Port(),
                                   .fingerprint = On(0, [] { return network->ListeningAt().fingerprint; })};
        auto self = [&] { return On(1, [] { return network->Self(); }); };
        const ConnectionId former = self();
        On(1, [&] { network->StartClient(server); });
        for (int tries = 0; tries < 1000 && self() == former; ++tries) Step();
        On(0, [&] { network->GiveOwnership(*cart, self()); });
    }

    void Step() {
        now += 1 / Network::frameRate;
        enet_time_set(start + static_cast<enet_uint32>(now * 1000));
        relay->Forward(now);
        Run(1);
        relay->Forward(now);
    }
    void Play(double seconds) {
        for (auto left = std::lround(seconds * Network::frameRate); left > 0; --left) {
            ++frame;
            On(0, [&] { cart->ClientRpcSetSize(frame); });
            if (Cart* mirror = CartOn(1)) On(1, [&] { mirror->ServerRpcSteer({0, 0, frame}); });
            Step();
            ++played;
            lateEvents += EventLag() > 0.1;
            lateSteps += ControlLag() > 0.1 + relay->delay + relay->jitter;
        }
    }

    double ShownFrame() {
        return On(1, [] { return network->ShownFrame(); });
    }
    /// Seconds by which what the client has heard is behind where it sees everybody.
    double EventLag() { return (ShownFrame() - offset - CartOn(1)->size) / Network::frameRate; }
    /// Seconds since the player's hand did what the server acts on.
    double ControlLag() const { return (frame - cart->velocity.z) / Network::frameRate; }

    Cart* cart = nullptr;
    std::optional<UdpRelay> relay;
    const enet_uint32 start = enet_time_get();
    double now = 0, offset = 0;
    int frame = 0;
    int played = 0, lateEvents = 0, lateSteps = 0; // in frames
};

TEST_F(HomeLine, LossesHardlyEverHoldUpEventsOrControls) {
    relay->losesOneIn = 20;
    played = lateEvents = lateSteps = 0;
    Play(60);
    EXPECT_LE(lateEvents, 0.02 * played);
    EXPECT_LE(lateSteps, 0.02 * played);
}

TEST_F(HomeLine, AfterABreakOfThreeSecondsAllIsBackWithinOne) {
    relay->losesOneIn = 33;
    for (int i = 0; i < 5; ++i) {
        relay->isBroken = true;
        Play(3);
        EXPECT_GT(ControlLag(), 2.9);
        relay->isBroken = false;
        Play(1);
        EXPECT_LT(EventLag(), 0.2);
        EXPECT_LT(ControlLag(), 0.3);
    }
}

TEST_F(HomeLine, WhoseAddressHasChangedIsBackWithinTwoSeconds) {
    relay->MoveToAnotherPort();
    const double change = now;
    while (On(1, [] { return network->IsClient(); }) && now < change + 10) Play(0.1);
    Connect();
    Play(0.4);
    EXPECT_LT(now - change, 2);
    EXPECT_LT(ControlLag(), 0.2);
}

} // namespace
} // namespace nettest
