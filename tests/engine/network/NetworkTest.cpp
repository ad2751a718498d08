/*
 * Checks what spawning, remote calls, synced values, ownership and poses look like on each side of
 * a connection. A test acts on the server's object or on a client's copy, runs the rig for some
 * frames and compares what the other side has. Where `network` is used outside On, it is that of
 * the app added last, so with clients present it is the newest client's. An empty `log` at the end
 * shows that nothing was warned about on the way.
 */
#include "tests/engine/network/NetworkRig.h"

namespace nettest {
namespace {

TEST(NetworkObjects, CallsReachWhomTheyAreFor) {
    NetworkRig rig(1);
    ConnectionId second = rig.Join();
    Cart& cart = rig.SpawnCart();
    EXPECT_EQ(cart.ServerRpcSteer.Number(), 5); // after the five of its base
    rig.On(0, [&] {
        cart.ClientRpcSay("all");
        cart.TargetRpcSay(second, "you");
        // The cart was spawned without an owner, so this call has no receiver, and that is no
        // reason for a warning.
        cart.TargetRpcSay(cart.Owner(), "nobody");
    });
    rig.Run();
    // The request and its answer each have to cross, and both do so within the next Run.
    rig.On(1, [&] { rig.CartOn(1)->ServerRpcGreet(network->Self()); });
    rig.Run();
    // Calls to observers don't run on the server's own object, and Greet leaves no note there.
    EXPECT_EQ(cart.heard, "");
    EXPECT_EQ(rig.CartOn(1)->heard, "start all hello ");
    EXPECT_EQ(rig.CartOn(2)->heard, "start all you ");
    EXPECT_EQ(rig.log, "");
}

TEST(NetworkObjects, ACallFromTheWrongSideOnlyWarns) {
    NetworkRig rig(1);
    Cart& cart = rig.SpawnCart();
    rig.Run();
    rig.On(0, [&] { cart.ServerRpcOrder({1}); });
    rig.CartOn(1)->ClientRpcSetSize(3);
    rig.CartOn(1)->ServerRpcSteer({1, 0, 0}); // not the owner
    rig.Run();
    // Had a call run, it would have added 1, 3 or 1. None is negative, so they can't cancel out.
    EXPECT_EQ(cart.size + rig.CartOn(1)->size + cart.velocity.x, 0);
    EXPECT_EQ(rig.warnings.size(), 3u);
    EXPECT_TRUE(rig.log.starts_with("nettest::Cart::TakeOrder can't be called")) << rig.log;
}

TEST(NetworkObjects, ALateJoinerGetsValuesAndKeptCallsInTheOrderLastMade) {
    NetworkRig rig;
    Cart& cart = rig.SpawnCart();
    Cart& later = rig.SpawnCart();
    cart.GetTransform().SetPosition({4, 0, 2});
    cart.coins = 700;
    cart.ClientRpcSay("missed");
    cart.ClientRpcSetSize(1);
    cart.ClientRpcSetDoubleSize(2);
    // Of each kept call the last one counts, at the place where it was last made: double 2, then
    // 3, which leaves 3. If this call kept its first place, the doubling would come last and leave
    // 4.
    cart.ClientRpcSetSize(3);
    cart.GetComponents<Crate>().back()->ClientRpcSetSize(8); // the crate on it
    cart.ClientRpcLoad(&later);
    rig.Run();
    rig.Join();
    Cart& mirror = *rig.CartOn(1);
    EXPECT_EQ(mirror.coins, 700);
    EXPECT_EQ(mirror.size, 3);
    EXPECT_EQ(mirror.GetComponents<Crate>().back()->size, 8);
    EXPECT_EQ(mirror.heard, "start ");
    // The reference was to the server's second cart and must arrive as the client's own second
    // cart.
    EXPECT_EQ(mirror.load, rig.All<Cart>(1).at(1));
    EXPECT_EQ(mirror.GetTransform().Position(), glm::vec3(4, 0, 2));
}

TEST(NetworkObjects, ASyncedValueGoesOutTenTimesASecondAndEndsRight) {
    NetworkRig rig(1);
    Cart& cart = rig.SpawnCart();
    rig.Run();
    std::set<int> seen;
    // About ten updates fit into these frames, and with the 0 from the start that makes some 11
    // different values. The last one must still arrive after the changes have ended.
    for (int frame = 0; frame < 58; ++frame) {
        cart.coins += 1;
        rig.Run(1);
        seen.insert(rig.CartOn(1)->coins);
    }
    rig.Run();
    EXPECT_NEAR(seen.size(), 11, 1);
    EXPECT_EQ(rig.CartOn(1)->coins, 58);
}

TEST(NetworkObjects, ObjectsOfTheSceneAreMatchedAndStayGone) {
    NetworkRig rig(1);
    rig.On(0, [&] {
        FindAll<Crate>()[2]->ClientRpcSetSize(7);
        network->Despawn(*FindAll<Crate>()[0]);
    });
    rig.Join();
    // Each app makes this object for itself, as when all load the same map. The server then has to
    // bring it into the network.
    for (int app = 0; app < 3; ++app) rig.On(app, [] { SceneObject::Create("map").AddComponent<Crate>(); });
    rig.On(0, [&] {
        network->SpawnSceneObjects();
        FindAll<Crate>().back()->ClientRpcSetSize(9);
    });
    rig.Run();
    for (int client : {1, 2}) {
        std::vector<int> sizes;
        for (Crate* crate : rig.All<Crate>(client)) sizes.push_back(crate->size);
        // The first crate is gone, the second was left alone, the third got 7 and the new one 9.
        // Client 2 joined after the despawn and the first call, yet must end up the same.
        EXPECT_EQ(sizes, (std::vector{0, 7, 9}));
    }
    EXPECT_EQ(rig.log, "");
}

TEST(NetworkObjects, WhatTheServerDespawnsOrDestroysGoesEverywhere) {
    NetworkRig rig(1);
    // Hold lets the test read the notes of a component that has been despawned.
    Hold<Cart> despawned(&rig.SpawnCart());
    Cart& destroyed = rig.SpawnCart();
    rig.Run();
    Hold<Cart> mirror(rig.CartOn(1));
    mirror->ServerRpcOrder({1}); // crosses the despawn
    rig.On(0, [&] {
        network->Despawn(*despawned.Get());
        Destroy(&destroyed.GetObject());
        // Spawned and despawned within one frame, this cart must leave nothing behind on the
        // client.
        network->Despawn(rig.SpawnCart());
    });
    rig.Run();
    EXPECT_EQ(despawned->heard, "stop ");
    EXPECT_EQ(mirror->heard, "start stop ");
    EXPECT_EQ(rig.All<Cart>(0).size() + rig.All<Cart>(1).size(), 0u);
    EXPECT_EQ(rig.log, "");
}

TEST(NetworkObjects, OwnershipIsHandedOverAndEndsWithTheConnection) {
    NetworkRig rig;
    ConnectionId first = rig.Join(), second = rig.Join();
    Cart& hero = rig.SpawnCart();
    Ref<Cart> player = &rig.SpawnCart(second);
    rig.On(0, [&] { network->GiveOwnership(hero, first); });
    rig.Run();
    rig.On(0, [&] { network->GiveOwnership(hero, second); });
    // Client 1 still takes itself for the owner, but the server goes by its own record and
    // refuses, so z stays 0.
    rig.On(1, [&] { rig.CartOn(1)->ServerRpcSteer({0, 0, 9}); }); // it hasn't heard of the change yet
    rig.Run();
    EXPECT_EQ(hero.velocity.z, 0);
    rig.CartOn(2)->ServerRpcSteer({1, 0, 0});
    rig.Run();
    EXPECT_EQ(hero.velocity.x, 1);

    rig.wires->Cut(second);
    rig.Run();
    // The cart that was spawned for the connection goes with it. The one handed over later stays
    // and has no owner.
    EXPECT_FALSE(player);
    EXPECT_EQ(hero.Owner(), ConnectionId::None);
    EXPECT_EQ(rig.CartOn(1)->Owner(), ConnectionId::None);
}

TEST(NetworkObjects, MirrorsOutliveADisconnectAndAreReplacedAtTheNextConnect) {
    NetworkRig rig;
    ConnectionId before = rig.Join();
    Cart& cart = rig.SpawnCart();
    rig.Run();
    Ref<Cart> mirror = rig.CartOn(1);
    rig.On(0, [&] {
        cart.ClientRpcSay("bye");
        network->Disconnect(before);
    });
    rig.Run();
    EXPECT_EQ(network->ClientState(), ConnectionState::Stopped);
    // There is no "stop" yet: the copy stays as it was until the next connect.
    EXPECT_EQ(mirror->heard, "start bye ");

    cart.coins = 5;
    network->StartClient({.port = rig.port});
    rig.Run();
    EXPECT_NE(network->Self(), before);
    EXPECT_FALSE(mirror);
    ASSERT_EQ(rig.All<Cart>(1).size(), 1u);
    EXPECT_EQ(rig.CartOn(1)->coins, 5);
    // A crate of the scene isn't replaced. The same one is stopped and started again, so it still
    // has its first "start".
    EXPECT_EQ(rig.All<Crate>(1)[0]->heard, "start stop start ");
}

TEST(NetworkObjects, AStoppedServerSaysItsLastWords) {
    NetworkRig rig(1);
    rig.On(0, [&] {
        FindFirst<Crate>()->ClientRpcSay("end");
        network->StopServer();
    });
    rig.Run(1);
    EXPECT_EQ(rig.All<Crate>(1)[0]->heard, "start end ");
    EXPECT_FALSE(network->IsClient());
}

TEST(NetworkPoses, AMirrorBeginsWhereItsObjectWasPlacedAfterTheSpawn) {
    NetworkRig rig(1);
    rig.SpawnCart().GetTransform().SetPosition({2, 0, 1});
    // Stops at the first frame that has the copy, so a copy that begins elsewhere and is corrected
    // later would fail.
    for (int frame = 0; frame < 10 && !rig.CartOn(1); ++frame) rig.Run(1);
    ASSERT_TRUE(rig.CartOn(1));
    EXPECT_EQ(rig.CartOn(1)->GetTransform().Position(), glm::vec3(2, 0, 1));
}

TEST(NetworkPoses, AMirrorFollowsTheWayDespiteDelayAndLoss) {
    NetworkRig rig;
    rig.wires->delay = 0.05;
    Cart& cart = rig.SpawnCart(rig.Join());
    rig.wires->loss = 0.05;
    rig.Run(90);
    // Join ran 30 frames and the line above 90, so frames 0 to 120 are already over, with the cart
    // at rest.
    std::vector<float> way(121, 0); // by the server's frame
    std::vector<float> errors;
    for (int frame = 0; frame < 1200; ++frame) {
        // Forward, rest, back, rest, for 40 frames each: at frame 80 the index is 2, which gives
        // -5.
        if (frame % 40 == 0) cart.velocity.x = std::array{5.0f, 0.0f, -5.0f, 0.0f}[frame / 40 % 4];
        rig.Run(1);
        way.push_back(cart.GetTransform().Position().x);
        // If frame 130.25 is shown, the cart belongs a quarter of the way from way[130] to
        // way[131].
        double whole = 0, fraction = std::modf(network->ShownFrame(), &whole);
        double trueX = std::lerp(way.at(whole), way.at(whole + 1), fraction);
        errors.push_back(std::abs(rig.CartOn(1)->GetTransform().Position().x - trueX));
    }
    std::ranges::sort(errors);
    EXPECT_LT(errors[errors.size() * 95 / 100], 0.01);
    EXPECT_LT(errors.back(), 0.3);
    EXPECT_NEAR(way.size() - network->ShownFrame(), 7, 2); // the delay, and three frames
}

TEST(NetworkPoses, ACallIsPlayedWhereItWasMadeAndALeapIsNoWay) {
    NetworkRig rig(1);
    Cart& cart = rig.SpawnCart();
    rig.Run();
    cart.GetTransform().SetPosition({20, 0, 0});
    rig.On(0, [&] { cart.ClientRpcSetSize(1); });
    for (int frame = 0; frame < 10; ++frame) {
        rig.Run(1);
        // `size` is 0 before the call and 1 after it, so x must be 0 or 20. The leap has to show
        // in the same frame as the call, with nothing in between.
        EXPECT_EQ(rig.CartOn(1)->GetTransform().Position().x, 20 * rig.CartOn(1)->size);
    }
    EXPECT_EQ(rig.CartOn(1)->size, 1);
}

TEST(NetworkPoses, WhatRestsCostsNextToNothing) {
    NetworkRig rig;
    ConnectionId client = rig.Join();
    for (int i = 0; i < 100; ++i) rig.SpawnCart();
    // Lets the spawns go out first, so that only the cost of resting carts is counted.
    rig.Run(30);
    std::size_t before = rig.wires->BytesSentTo(client);
    rig.Run(60);
    EXPECT_EQ(rig.wires->BytesSentTo(client) - before, 60 * 4 + 100 * 12u); // the clock, and one reminder each
}

} // namespace
} // namespace nettest
