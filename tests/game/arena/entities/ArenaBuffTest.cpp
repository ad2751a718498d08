/*
 * Checks how buffs stack, run out, hurt, heal, lock movement and reach clients. The fixture is
 * itself the arena rig, loaded with small records made for these tests, and holds a source and a
 * target hero. A test requests a buff, moves time on in fixed frames and reads the target's stats,
 * health, position or list of buffs; damage and effects come from events, which it has to listen
 * for before the request. The last test takes the shipped records instead and looks for modifiers
 * that stay behind.
 */
#include "game/arena/entities/buffs/ArenaBuff.h"

#include "engine/assets/Assets.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/buffs/CharacterBuffHandler.h"
#include "game/arena/entities/content/BuffRecord.h"
#include "game/arena/world/bots/IAISupporter.h"
#include "game/arena/world/effects/IArenaVfxHandler.h"
#include "tests/game/arena/ArenaRig.h"

#include <gtest/gtest.h>

using namespace arena;

namespace {

// The numbers are chosen for heroes with 100 attack and 1000 health, and the tests below calculate
// with them. Durations and ticks are in milliseconds.
constexpr char testBuffs[] = R"({"CoreGameplay/Configs/BuffDatas": {
    "stacking": {"stackType": "Stack", "maxStackCount": 3, "duration": 1000, "effectCreator": [
        {"class": "StatModifiersEffectCreator", "statModifier": [{"stat": "ATK", "flatBonus": 10}]}]},
    "restarting": {"stackType": "Reset", "duration": 1000, "effectCreator": [
        {"class": "StatModifiersEffectCreator", "statModifier": [{"stat": "ATK", "flatBonus": 10}]}]},
    "hit": {"stackType": "Independence", "effectCreator": [
        {"class": "DamageEffectCreator", "flatDamage": 100, "percentDamageScale": 50}]},
    "live_dot": {"duration": 1000, "tick": 500, "effectCreator": [
        {"class": "DamageOverTimeEffectCreator", "percentDamageScale": 50}]},
    "fixed_dot": {"duration": 1000, "tick": 500, "effectCreator": [
        {"class": "DotEffectCreator", "percentDamageScale": 50, "trueDamage": true}]},
    "stacked_dot": {"duration": 1000, "tick": 500, "maxStackCount": 3, "effectCreator": [
        {"class": "JackSkill3DotEffectCreator", "flatDamage": 40}]},
    "share_dot": {"duration": 1000, "tick": 500, "effectCreator": [
        {"class": "DotHpPercentEffectCreator", "percent": 2}]},
    "heal": {"duration": 1000, "maxStackCount": 2, "effectCreator": [
        {"class": "HealEffectCreator", "percentMaxHeal": 10, "flatHeal": 20, "trueHeal": 5}]},
    "stun": {"stackType": "Independence", "duration": 1000, "effectCreator": [{"class": "StunBuffEffectCreator"}]},
    "push": {"stackType": "Independence", "duration": 200, "effectCreator": [
        {"class": "KnockbackEffectCreator", "knockbackForce": 5000}]},
    "haste": {"duration": 500, "effectCreator": [{"class": "LunaSkill1EffectCreator"}]},
    "glow": {"duration": 500, "effectCreator": [{"class": "VfxAttachEffectCreator", "attachVfxId": "glow_vfx"}]}}})";

// Inherits from Watched so that its own methods can be registered as listeners.
class ArenaBuffs : public ArenaRig, public engine::Watched, public testing::Test {
public:
    ArenaBuffs() : ArenaRig({.files = {{"content/TestBuffs.json", testBuffs}}}) {}

    // Frames of 0.1 seconds divide the durations and ticks above evenly, so a buff ends exactly in
    // the frame a test names.
    void Play(double seconds) { ArenaRig::Run(seconds, 0.1); }
    std::vector<ArenaBuff*> Buffs() const { return target.BuffHandler()->Buffs(); }
    void Push(std::optional<glm::vec3> way) {
        // Posts the event itself, because the direction of the push travels as additional data; it
        // may be missing.
        Post(CoreGameplayEventID::EntityTakeBuff,
             TakeBuffData{.from = &source, .target = &target, .buffId = "push", .additionalTakeBuffData = way});
    }

    void KeepDamage(const TakeDamageData& data) { hits.push_back(data.damage); }
    void KeepEffect(const ShowVfxData& data) { effects.push_back(data); }
    std::vector<float> hits;
    std::vector<ShowVfxData> effects;

    // The heroes are created by the base class, which is complete before these members are
    // initialized.
    ArenaHero& source = Hero(glm::vec3(-5, 0, 0));
    ArenaHero& target = Hero();
};

// Counts beginnings up and ends down for stuns and knock-backs together: 1 means held once,
// however many stuns overlap, and 0 means that each beginning had its end.
struct CountingDriver : engine::Component, IAISupporter {
    void BeginKnockBackEffect() override { ++holds; }
    void EndKnockBackEffect() override { --holds; }
    void BeginStunEffect() override { ++holds; }
    void EndStunEffect() override { --holds; }
    int holds = 0;
};

// Stands in for a visual effect and remembers only whether it was told to hide.
struct NotedEffect : engine::Watched, IArenaVfxHandler {
    float CurrentLifeTime() const override { return -1; }
    const ScriptableBaseVfxData* VfxData() const override { return nullptr; }
    engine::SceneObject* GraphicHolder() const override { return nullptr; }
    engine::SceneObject* Model() const override { return nullptr; }
    void InitializeVfx(const ScriptableBaseVfxData&) override {}
    void Show(ArenaEntity*) override {}
    void Hide() override { isHidden = true; }
    bool isHidden = false;
};

} // namespace

TEST_F(ArenaBuffs, StacksStopAtTheirLimitAndOnlyANewStackRestartsTheTimer) {
    // Requests come at 0, 0.3, 0.6 and 0.9 seconds. The third adds the last stack and restarts the
    // timer, so the buff ends at 1.6; had the fourth restarted it as well, it would last until
    // 1.9.
    for (int stacks : {1, 2, 3, 3}) {
        Buff(target, "stacking", &source);
        EXPECT_EQ(Buffs().at(0)->StackCount(), stacks);
        EXPECT_EQ(target.GetAttackDamage(), 100 + 10 * stacks);
        Play(0.3);
    }
    Play(0.3);
    EXPECT_EQ(Buffs().size(), 1u);
    Play(0.1);
    EXPECT_TRUE(Buffs().empty());
    EXPECT_EQ(target.GetAttackDamage(), 100);
}

TEST_F(ArenaBuffs, EachSourceHasItsOwnBuffWhichARequestRestarts) {
    Buff(target, "restarting", &source);
    Buff(target, "restarting", &target);
    Play(0.9);
    Buff(target, "restarting", &source);
    // Two buffs of 10 each: the repeated request restarts the source's buff and adds nothing to
    // it.
    EXPECT_EQ(target.GetAttackDamage(), 120);
    Play(0.9);
    // At 1.8 seconds the target's own buff is over, having started at 0. The source's was
    // restarted at 0.9 and ends at 1.9.
    ASSERT_EQ(Buffs().size(), 1u);
    EXPECT_EQ(Buffs()[0]->Source(), &source);
    Play(0.1);
    EXPECT_EQ(target.GetAttackDamage(), 100);
}

TEST_F(ArenaBuffs, TimeCountsInWholeMillisecondsAndARequestMayOverrideIt) {
    // A frame of 16.7 ms counts as 16: 1000 / 16 = 62.5 takes 63 frames, where the exact time
    // would need only 60, and 300 / 16 = 18.75 takes 19. A duration of 0 still lasts one frame,
    // and none at all means the record's 1000.
    for (auto [duration, frames] : {std::pair<std::optional<int>, int>{{}, 63}, {300, 19}, {0, 1}}) {
        Post(CoreGameplayEventID::EntityTakeBuff, TakeBuffData{&source, &target, "restarting", duration});
        int lasted = 0;
        for (; !Buffs().empty() && lasted < 100; ++lasted) Frame(0.0167);
        EXPECT_EQ(lasted, frames);
    }
}

TEST_F(ArenaBuffs, ARequestPassesOverABuffThatHasJustEnded) {
    for (const char* id : {"stacking", "restarting"}) {
        Buff(target, id, &source);
        // The ended buff is still around when the next request comes in the same frame. Stacking
        // on it or restarting it would lose the request.
        Buffs().at(0)->End();
        Buff(target, id, &source);
        Play(0.1);
        EXPECT_EQ(Buffs().size(), 1u);
        // One bonus only: the new buff starts at one stack and the old one has taken its own back.
        EXPECT_EQ(target.GetAttackDamage(), 110);
        target.BuffHandler()->RemoveBuff(id, &source);
        // Removing a buff takes its bonus away at once, without waiting for a frame.
        EXPECT_EQ(target.GetAttackDamage(), 100);
    }
}

TEST_F(ArenaBuffs, EachKindOfDamageFollowsItsOwnRule) {
    struct Case {
        const char* id;
        std::vector<float> hits;
    };
    Listen(CoreGameplayEventID::EntityTakeDamage, this, &ArenaBuffs::KeepDamage);
    target.AddStatModifier({CharacterStatType::DEF, 30});
    // Raises the source's attack from 100 to 200.
    const CharacterStatModifier doubled{CharacterStatType::ATK, 100};
    // The source's attack doubles between the first and the second request. The last tick is in the last frame.
    for (const Case& c : {Case{"hit", {120, 170}}, Case{"live_dot", {20, 70, 70}}, Case{"fixed_dot", {50, 50, 50}},
                          Case{"stacked_dot", {10, 20, 20}}, Case{"share_dot", {20, 20}}}) {
        hits.clear();
        Buff(target, c.id, &source);
        source.AddStatModifier(doubled);
        Buff(target, c.id, &source);
        Play(2);
        // Takes the attack back to 100, or the next case would start with the wrong one.
        source.RemoveStatModifier(doubled);
        EXPECT_EQ(hits, c.hits) << c.id;
    }
}

TEST_F(ArenaBuffs, AHealComesWithEveryStackUnlessHealingIsBlocked) {
    Hit(target, 900);
    target.AddStatModifier({CharacterStatType::HealingModify, 0.5f});
    Buff(target, "heal", &source);
    Buff(target, "heal", &source);
    // One stack heals (10 percent of 1000 + 20) * 1.5 + 5 = 185: the modifier raises the first two
    // parts and leaves the true heal alone.
    EXPECT_FLOAT_EQ(target.GetCurrentHp(), 100 + 2 * 185);
    target.AddStatusModifier({CharacterStatusType::CanTakeHeal, false});
    // Another source makes this a new buff, so it is the block that stops the heal and not the
    // stack limit.
    Buff(target, "heal", &target);
    EXPECT_FLOAT_EQ(target.GetCurrentHp(), 100 + 2 * 185);
}

TEST_F(ArenaBuffs, RegenerationBeginsThreeQuietSecondsAfterAHitAndStopsWhenFull) {
    Hit(target, 200);
    Buff(target, Const::ARENA_REGEN_BUFF_ID, &target);
    Play(5.5);
    EXPECT_EQ(target.GetCurrentHp(), 800) << "it has not seen a hit yet";
    Hit(target, 100);
    Play(2);
    // The second hit, at 7.5 seconds, starts the wait anew; counted from the first at 5.5, healing
    // would begin long before the check at 10.9.
    Hit(target, 100);
    Play(3.4);
    EXPECT_EQ(target.GetCurrentHp(), 600);
    Play(0.2);
    // The rest is over at 10.5, but heals come at whole seconds of the buff, so the first 130
    // arrive at 11.
    EXPECT_EQ(target.GetCurrentHp(), 730);
    Play(5);
    EXPECT_EQ(target.GetCurrentHp(), 1000);
    // The maximum is now 1500 and the hero no longer full, yet a regeneration that has stopped
    // waits for another hit.
    target.AddStatModifier({CharacterStatType::HP, 500});
    Play(5);
    EXPECT_EQ(target.GetCurrentHp(), 1000);
}

TEST_F(ArenaBuffs, StunsOverlapAndSpareWhoWasImmuneAtTheirStart) {
    const auto& driver = target.GetObject().AddComponent<CountingDriver>();
    const CharacterStatusModifier immune{CharacterStatusType::CanBeStun, false};
    Buff(target, "stun", &source);
    Play(0.5);
    Buff(target, "stun", &source);
    // At 1.2 seconds the first stun is over and the second runs until 1.5. The driver must still
    // be held, and only once.
    Play(0.7);
    EXPECT_FALSE(target.CanMove());
    EXPECT_EQ(driver.holds, 1);

    // Immunity is asked for only when a stun begins: removing it right afterwards does not let the
    // third stun take hold, though that buff runs on until 2.2.
    target.AddStatusModifier(immune);
    Buff(target, "stun", &source);
    target.RemoveStatusModifier(immune);
    Play(0.3);
    EXPECT_TRUE(target.CanMove());
    // The same modifier that a stun uses, added by hand. When the spared stun ends it must not
    // remove it, because it never added one of its own.
    target.AddStatusModifier(Const::STUN_STATUS);
    Play(1);
    EXPECT_FALSE(target.CanMove()) << "the spared stun took another's modifier";
    EXPECT_EQ(driver.holds, 0);
}

TEST_F(ArenaBuffs, AKnockBackPushesAlongItsVectorAndLocksMeanwhile) {
    const auto& driver = target.GetObject().AddComponent<CountingDriver>();
    // The length of 7 does not count, only the direction: a force of 5000 is 5 units a second, and
    // 200 ms of it move the hero by 1.
    Push(glm::vec3(0, 0, 7));
    EXPECT_FALSE(target.CanMove() || target.CanRotate());
    EXPECT_EQ(driver.holds, 1);
    ArenaRig::Run(0.5, 0.02);
    EXPECT_TRUE(target.CanMove() && target.CanRotate());
    EXPECT_NEAR(target.Position().z, 1, 0.01);

    // A push without a direction moves nobody, so z is still 1 at the end.
    Push(std::nullopt);
    Play(0.5);
    target.AddStatusModifier({CharacterStatusType::CanBeKnockBack, false});
    Push(glm::vec3(0, 0, 1));
    // An immune hero is not even locked.
    EXPECT_TRUE(target.CanMove());
    Play(0.5);
    EXPECT_NEAR(target.Position().z, 1, 0.01);
    EXPECT_EQ(driver.holds, 0);
}

TEST_F(ArenaBuffs, HasteDoublesTheAttackSpeedOfItsMoment) {
    auto total = [&](CharacterStatType stat) { return target.Stats().GetStatTotal(stat); };
    target.AddStatModifier({CharacterStatType::AtkSpeed, 0, 0.2f});
    Buff(target, "haste", &source);
    // Doubles the 1.2 that the target has at this moment. Adding 100 percent to the base of 1
    // would give only 2.2.
    EXPECT_FLOAT_EQ(total(CharacterStatType::AtkSpeed), 2.4f);
    // The reload stat drops to a tenth for as long as the haste lasts, and both are back when it
    // ends.
    EXPECT_FLOAT_EQ(total(CharacterStatType::Reload_Speed), 0.1f);
    Play(0.5);
    EXPECT_FLOAT_EQ(total(CharacterStatType::AtkSpeed), 1.2f);
    EXPECT_FLOAT_EQ(total(CharacterStatType::Reload_Speed), 1);
}

TEST_F(ArenaBuffs, AnAttachedEffectIsHiddenWhenItsBuffEndsAndNeverHangsOnTheDead) {
    Listen(CoreGameplayEventID::ShowGameVfx, this, &ArenaBuffs::KeepEffect);
    Buff(target, "glow", &source);
    ASSERT_EQ(effects.size(), 1u);
    EXPECT_EQ(effects[0].attachTarget, &target);
    NotedEffect shown;
    // Plays the part of the effect system, which hands the created effect back to the buff so that
    // the buff can hide it later.
    effects[0].createdVfxHandler(shown);
    Play(0.4);
    EXPECT_FALSE(shown.isHidden);
    Play(0.1);
    EXPECT_TRUE(shown.isHidden);

    // This kills the target, and a request on the dead must not show another effect.
    Hit(target, 1000);
    Buff(target, "glow", &source);
    EXPECT_EQ(effects.size(), 1u) << "nothing would end it";
}

TEST_F(ArenaBuffs, ClientsMirrorABuffWithoutItsEffects) {
    // One client is there before the buff and learns of the second stack as a change; the other
    // joins afterwards and has to get both stacks at once.
    Client& early = Join();
    Buff(target, "stacking", &source);
    Settle();
    Buff(target, "stacking", &source);
    Client& late = Join();

    // A Ref turns empty when its object is destroyed, which the end of the test relies on.
    const engine::Ref<ArenaBuff> buff = Buffs().at(0);
    std::vector<engine::Ref<ArenaBuff>> mirrors;
    for (Client* client : {&early, &late}) {
        const ArenaBuff& mirror = *mirrors.emplace_back(client->Mirror(*buff));
        ASSERT_NE(mirror.BuffData(), nullptr);
        EXPECT_EQ(mirror.BuffData()->ID(), "stacking");
        EXPECT_EQ(mirror.Source(), client->Mirror(source));
        EXPECT_EQ(mirror.Target(), client->Mirror(target));
        EXPECT_EQ(mirror.StackCount(), 2);
        EXPECT_EQ(mirror.InitDuration(), 1000);
        // A mirror may lag by the time the news takes to arrive, hence the 200 ms.
        EXPECT_NEAR(mirror.CurrentDuration(), buff->CurrentDuration(), 200);
        // Effects run on the server's buff only; on a mirror they would change the stats a second
        // time.
        EXPECT_TRUE(mirror.BuffEffects().empty());
    }
    ArenaRig::Run(1);
    EXPECT_FALSE(buff || mirrors[0] || mirrors[1]);
    EXPECT_EQ(Mistakes(), "");
}

TEST(ArenaBuffRecords, NoBuffThatShipsLeavesAModifierBehind) {
    ArenaRig rig;
    ArenaHero& source = rig.Hero(glm::vec3(-5, 0, 0));
    ArenaHero& target = rig.Hero();
    // Taken before the first buff, as the state to which the target must return after each record.
    const auto stats = target.Stats().CreateStatSyncData().syncValue;
    const auto statuses = target.Statuses().CreateStatusSyncData().syncValue;
    const auto shipped = engine::Assets::LoadFolder<ScriptableBaseBuffData>(records::buff.folder);
    ASSERT_FALSE(shipped.empty());
    for (const auto& record : shipped) {
        SCOPED_TRACE(record->ID());
        // Requested twice, so that stacking and restarting are covered as well as the first start.
        for (int i = 0; i < 2; ++i) rig.Buff(target, record->ID(), &source);
        rig.Run(0.5, 0.1);
        target.BuffHandler()->RemoveAllBuffs();
        // Heals what the buff has cost, so that damage does not add up over the records until the
        // target dies.
        rig.Heal(target, 1000);
        // Adding and removing bonuses leaves small rounding errors, so stats are compared with a
        // tolerance; statuses have to match exactly.
        for (const auto& [id, total] : stats)
            EXPECT_NEAR(target.Stats().GetStatTotal(static_cast<CharacterStatType>(id)), total, 1e-3) << id;
        EXPECT_EQ(target.Statuses().CreateStatusSyncData().syncValue, statuses);
    }
    EXPECT_EQ(rig.Mistakes(), "");
}
