#include "engine/core/Scenes.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/world/powerups/PowerUpEntity.h"
#include "tests/game/arena/MatchRig.h"

#include <gtest/gtest.h>

using namespace engine;

namespace arena {
namespace {

/// The damage numbers that one client is asked to show.
struct NumbersSeen : Watched {
    NumbersSeen() { Listen(CoreGameplayEventID::TextServiceShowDamage, this, &NumbersSeen::Add); }
    void Add(const WorldEventDamageTextData& number) { text += number.text + " "; }
    std::string text;
};

TEST(MatchCommands, ATapAimsByItselfAndAHeldAttackEndsWithItsConnection) {
    MatchRig rig({.seats = {MatchRig::Human(7, "101001", "201001"), MatchRig::Human(3)}});
    auto& seven = rig.Join(7);
    rig.RunUntilPlaying();
    ArenaHero& target = rig.Hero(3);
    target.SetPosition(rig.Hero(7).Position() + glm::vec3(1.5f, 0, 0));
    auto hurts = [&](UserInputType type, glm::vec2 stick) {
        const float before = target.GetCurrentHp();
        seven.Press(type, stick);
        rig.Run(1.5);
        return target.GetCurrentHp() < before;
    };
    EXPECT_FALSE(hurts(UserInputType::ReleaseAttack, {-0.3f, 0}));
    EXPECT_TRUE(hurts(UserInputType::ReleaseAttack, {0, 0}));
    EXPECT_TRUE(hurts(UserInputType::HoldingAttack, {1, 0}));
    seven.Quit();
    rig.Run(1);
    const float left = target.GetCurrentHp();
    rig.Run(2);
    EXPECT_GE(target.GetCurrentHp(), left);
    EXPECT_FALSE(target.IsDead());
}

TEST(MatchCommands, AHeroWhoseLineIsDeadStandsStillAfterASecond) {
    MatchRig rig({.seats = {MatchRig::Human(7), MatchRig::Human(3)}});
    auto& seven = rig.Join(7);
    rig.RunUntilPlaying();
    auto walksWithin = [&](double seconds) {
        const glm::vec3 before = rig.Hero(7).Position();
        rig.Run(seconds);
        return glm::distance(rig.Hero(7).Position(), before) > 0.1f;
    };
    seven.Press(UserInputType::PressingMovement, glm::vec2(1, 0)); // where no wall stops him for three seconds
    EXPECT_TRUE(walksWithin(0.5));
    rig.wires->isBroken = true;
    EXPECT_TRUE(walksWithin(1.1));
    EXPECT_FALSE(walksWithin(1));
    seven.Press(UserInputType::PressingMovement, glm::vec2(-1, 0));
    rig.wires->isBroken = false;
    EXPECT_TRUE(walksWithin(0.2));
}

TEST(MatchCommands, TheZoneRevealsNobodyAndALethalHitShowsNoNumber) {
    MatchRig rig({.seats = {MatchRig::Human(7), MatchRig::Human(3)}});
    auto& seven = rig.Join(7);
    const auto numbers = seven.On([] { return std::make_unique<NumbersSeen>(); });
    rig.RunUntilPlaying();
    rig.Hero(3).BushVision()->EnterBush();
    rig.Hit(3, 100);
    EXPECT_FALSE(rig.Hero(3).BushVision()->IsRevealed());
    rig.Hit(3, 0.5f, 7);
    EXPECT_TRUE(rig.Hero(3).BushVision()->IsRevealed());
    Post(CoreGameplayEventID::EntityTakeDamage, TakeDamageData{&rig.Hero(7), &rig.Hero(3), 5000, false, true});
    EXPECT_EQ(rig.Hero(3).GetCurrentHp(), 899.5f);
    rig.Kill(3, 7);
    rig.Run(0.3);
    EXPECT_EQ(numbers->text, "100 5000 ");
}

TEST(MatchCommands, ABrokenCrateFinishesNobodyAndItsPowerUpIsReported) {
    MatchRig rig({.seats = {MatchRig::Human(7), MatchRig::Human(3)}});
    rig.RunUntilPlaying();
    const Ref<ArenaEntity> crate = rig.Controller().FindNearestEntity({}, [](ArenaEntity& entity) {
        return entity.Team() == ArenaTeam::Neutral && entity.AsAttackable() && entity.AsAttackable()->CanTakeDamage();
    });
    Post(CoreGameplayEventID::EntityTakeDamage, TakeDamageData{&rig.Hero(7), crate, 1e6f});
    rig.Run(0.5);
    EXPECT_FALSE(crate);
    EXPECT_TRUE(rig.rankReports.empty());
    ASSERT_TRUE(FindFirst<PowerUpEntity>());
    rig.Hero(7).SetPosition(FindFirst<PowerUpEntity>()->Position());
    rig.Run(0.5);
    rig.Kill(3);
    rig.RunToTheEnd();
    EXPECT_EQ(rig.finalReport.at(0).powerUpCollected, 1);
    EXPECT_EQ(rig.finalReport.at(0).kills, 0);
}

} // namespace
} // namespace arena
