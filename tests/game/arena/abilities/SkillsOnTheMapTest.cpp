// Abilities among the map's walls, ponds, crates and bushes.
#include "engine/network/MemoryNetwork.h"
#include "game/arena/abilities/framework/ActiveSpell.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "tests/game/arena/world/ArenaMapRig.h"

#include <gtest/gtest.h>

using namespace arena;

namespace {

constexpr glm::vec3 north{0, 0, 1};

TEST(ArenaSkillsOnTheMap, ALeapThatEndsOverAPondComesDownOnTheNearerShore) {
    ArenaMapRig rig({.rows = R"(["~~~~~", "~~~~~", "~~~~~"])"});
    ArenaHero& buck = rig.Hero({.id = "105001", .at = {0, 0, -3}});
    // Where the stun finds him, and where he then stands.
    for (const auto& [stunnedAt, end] : {std::pair{-2.3f, -2.2f}, {-0.7f, -1.9f}, {0.3f, 1.9f}}) {
        buck.SetPosition({0, 0, -3});
        buck.CastSpell(1, north);
        // The limit of 60 frames turns a leap that never gets this far into a failed expectation
        // instead of an endless loop.
        for (int frame = 0; frame < 60 && buck.Position().z < stunnedAt; ++frame) rig.Frame();
        buck.InterruptCurrentActions();
        // At -0.7 the shore at -1.9 is nearer than the one at 1.9, so he goes back; at 0.3 it is
        // the other way round. At -2.3 he isn't over water yet and stays about where he is.
        EXPECT_NEAR(buck.Position().z, end, 0.15f) << stunnedAt;
        buck.GetActiveSpellByIndex(1)->SetCooldown(0, true);
        rig.Frame();
    }
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST(ArenaSkillsOnTheMap, AChargeReboundsStraightOffTheOuterWall) {
    ArenaMapRig rig({.rows = R"(["."])"});
    ArenaHero& bufeno = rig.Hero({.id = "104001", .at = {20, 0, 26}});
    bufeno.CastSpell(2, {});
    rig.Run(1.2);
    // He runs along z, and an unchanged x shows that the wall sends him back without turning him
    // aside.
    EXPECT_NEAR(bufeno.Position().x, 20, 0.01f);
    EXPECT_LT(bufeno.Position().z, 28.3f);
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST(ArenaSkillsOnTheMap, NoBlinkOrLeapCrossesTheOuterWall) {
    ArenaMapRig rig({.rows = R"(["."])"});
    for (const auto& [id, slot] : {std::pair{"101003", 2}, {"102001", 2}, {"105001", 1}}) {
        ArenaHero& hero = rig.Hero({.id = id, .at = {0, 0, 28}});
        hero.CastSpell(slot, north);
        rig.Run(0.6);
        // All three would end beyond the wall from z = 28, and all are held at the same distance
        // before it.
        EXPECT_NEAR(hero.Position().z, 29.1f, 0.05f) << id;
        hero.SetPosition({9, 0, 0});
    }
}

TEST(ArenaSkillsOnTheMap, AnAttackAimsAtACrateOnlyWhileTheEnemyHides) {
    ArenaMapRig rig({.rows = R"(["....C......*."])"});
    ArenaHero& rival = rig.Hero({5, 0, 0});
    ArenaHero& gunner = rig.Hero({.weapon = "201001"});
    rig.Run(0.1);

    // With no direction given, the attack picks its own aim. The crate is 2 to the left and the
    // rival 5 to the right in the bush, so the crate is chosen; once revealed, he is preferred
    // although he is farther away.
    gunner.Attack({});
    EXPECT_LT(gunner.FaceDirection().x, -0.99f);
    rig.Run(0.6);
    rig.Hit(rival, 1); // reveals him
    gunner.Attack({});
    EXPECT_GT(gunner.FaceDirection().x, 0.99f);
}

TEST(ArenaSkillsOnTheMap, ATrapInABushHidesFromThoseFarAway) {
    ArenaMapRig rig({.rows = R"(["*"])"});
    ArenaHero& arthur = rig.Hero({.id = "101003"});
    ArenaHero& rival = rig.Hero({0, 0, 8});
    arthur.CastSpell(1, {});
    rig.Run(0.5);

    const auto* trap = engine::FindFirst<ArthurTrap>();
    ASSERT_TRUE(trap);
    // The owner sees his trap in the bush. The rival doesn't from 8 away, but does from 2.
    EXPECT_TRUE(trap->BushVision()->CanBeSeen(arthur));
    EXPECT_FALSE(trap->BushVision()->CanBeSeen(rival));
    rival.SetPosition({0, 0, 2});
    rig.Run(0.1);
    EXPECT_TRUE(trap->BushVision()->CanBeSeen(rival));
}

TEST(ArenaSkillsOnTheMap, ABurningTrailCostsClientsLittle) {
    ArenaRig rig;
    ArenaHero& fox = rig.Hero({.id = "101001"});
    // Asked on the client's side, where Self is the client's own id and not the server's.
    const engine::ConnectionId client = rig.Join().On([] { return engine::network->Self(); });
    fox.CastSpell(1, north);
    rig.Run(0.8);
    // Taken after 0.8 s, so that joining and the start of the cast aren't counted.
    const std::size_t before = rig.wires->BytesSentTo(client);
    rig.Run(1);
    EXPECT_LT(rig.wires->BytesSentTo(client) - before, 3000u); // 15 KB if every step of every piece is sent
}

} // namespace
