/*
 * Puts buffs on a live unit and checks when their hooks run, how they stack and what ends them.
 * Most tests grant to `carrier` and move its buff set by hand, with `OnUpdate` for seconds and
 * `ProcessEvents` for events, so no frame passes unless a test asks for it with `Run`. The
 * `Witness` effect writes its hook calls into one shared string, and comparing that string checks
 * both their number and their order. `TakeHooks` empties it, so each reading covers just what
 * happened since the one before.
 */
#include "game/combat/core/stats/CharacterHandlers.h"
#include "game/combat/scripts/effects/ABuffEffect.h"
#include "game/presentation/effects/VfxHandler.h"
#include "tests/game/combat/BuffRig.h"

using namespace engine;
using namespace game;
using enum BuffStackType;

namespace {

// Shared by all witnesses, because effects are created from a script name and a test holds no
// pointer to them.
const PerApp<std::string> hooks;

/// Writes down the hooks that its buff calls.
struct Witness : ABuffEffect {
    using ABuffEffect::ABuffEffect;
    BuffEffectType GetType() const override { return BuffEffectType::None; }
    void OnSetStack() override { *hooks += fmt::format("stack{} ", StackCount); }
    void OnAdd() override { *hooks += "add "; }
    void OnTrigger() override { *hooks += "trigger "; }
    void OnEnd() override { *hooks += "end "; }
};

struct Buffs : BuffRig {
    // Rows refer to a script by its name, and granting a buff with an unregistered name throws, so
    // this must come before the first grant.
    Buffs() { BuffEffectCreator::Add<Witness>("Witness"); }

    int Witnessed(BuffData row) { return Define(std::move(row), {{.ScriptName = "Witness"}}); }
    static std::string TakeHooks() { return std::exchange(*hooks, {}); }
    CharacterBuffs& Set() { return *carrier.CharacterBuff(); }
    // Dereferences without a check, so the buff must still be in the set. An ended buff can still
    // be found here, which is why tests may ask it for `IsEnded`.
    game::Buff& Held(int id) { return *Set().GetBuffWithID(id); }
    int EffectsShown() const { return static_cast<int>(All<VfxHandler>().size()); }

    AttackableUnit& carrier = Dummy({2, 0, 2});
    AttackableUnit& one = Dummy({4, 0, 2});
    AttackableUnit& other = Dummy({6, 0, 2});
};

} // namespace

// The buff has ended by the time `Grant` returns, so the next grant is a fresh start and not a
// second stack, even from the same source. The set still holds one entry after three grants, so
// ended buffs do not pile up.
TEST_F(Buffs, AnInstantBuffRunsAllItsHooksAndCanBeGrantedAgain) {
    int id = Witnessed({.EndType = BuffEventType::Immediately});
    for (AttackableUnit* from : {&one, &one, &other}) {
        Grant(id, from, carrier);
        EXPECT_EQ(TakeHooks(), "stack1 add trigger end stack0 ");
    }
    EXPECT_EQ(Set().Buffs.size(), 1u);
}

// A tick of 400 ms against frames of 250 ms. The clock reaches 0.5 s in frame 2 and keeps 0.1,
// reaches 0.6 in frame 4 and keeps 0.2, then 0.45 in frame 5 and 0.55 in frame 7. Dropping the
// remainder would give frames 2, 4 and 6.
TEST_F(Buffs, TicksCarryTheirRemainderOver) {
    Grant(Witnessed({.BuffTickTime = 400}), &one, carrier);
    std::vector<int> frames;
    for (int frame = 1; frame <= 7; ++frame) {
        TakeHooks();
        Set().OnUpdate(0.25f);
        if (TakeHooks() == "trigger ") frames.push_back(frame);
    }
    EXPECT_EQ(frames, (std::vector{2, 4, 5, 7}));
}

// The nine seconds before the hurt neither use up the 500 ms nor reach the listener. Five frames
// follow, yet the reports stop at 0.5, since an ended buff makes no more progress.
TEST_F(Buffs, TimeRunsFromTheTriggerAndListenersSeeItsEnd) {
    int id = Witnessed({.TriggerType = BuffEventType::GotHurt, .BuffTime = 500});
    Grant(id, &one, carrier);
    std::vector<float> elapsed;
    Held(id).OnBuffProgress.Add(this, [&](float seconds, float) { elapsed.push_back(seconds); });
    Set().OnUpdate(9);
    Set().ProcessEvents(BuffEventType::GotHurt);
    for (int frame = 0; frame < 5; ++frame) Set().OnUpdate(0.25f);
    EXPECT_EQ(elapsed, (std::vector{0.f, 0.25f, 0.5f}));
    EXPECT_TRUE(Held(id).IsEnded());
}

TEST_F(Buffs, ResistanceShortensDebuffsAndOneOfNoLengthEndsAtOnce) {
    int debuff = Witnessed({.BuffTime = 3000, .IsDebuff = true});
    int blessing = Witnessed({.BuffTime = 3000});
    Stat& resistance = *carrier.Stats().GetAdditionalStat(AdditionalStatDefinitions::decrease_debuff_time);
    resistance.SetBaseValue(0.5f);
    // The last argument replaces the row's 3 seconds with 10, and the resistance of 0.5 then
    // halves that to 5. The blessing is no debuff and keeps its 3.
    Set().AddBuff(debuff, &one, carrier, nullptr, false, 10);
    Set().AddBuff(blessing, &one, carrier);
    EXPECT_FLOAT_EQ(Held(debuff).Duration, 5);
    EXPECT_FLOAT_EQ(Held(blessing).Duration, 3);

    Set().EndBuff(debuff);
    // Full resistance leaves 3 * (1 - 1) = 0 seconds. Such a buff is still active when the grant
    // returns, and the next update ends it, however short that is.
    resistance.SetBaseValue(1);
    Set().AddBuff(debuff, &one, carrier);
    EXPECT_TRUE(Held(debuff).IsActive);
    Set().OnUpdate(0.01f);
    EXPECT_TRUE(Held(debuff).IsEnded());
}

// In `sources` each letter is one grant, `a` from `one` and `b` from `other`. With "aaa" and a
// limit of 2, the third grant adds no stack but still restarts the time. With "aabb" the same
// source stops at 2 and the other one lifts the count to 3, where it stays.
TEST_F(Buffs, TheRowSaysWhatAFurtherGrantDoes) {
    struct Case {
        BuffStackType same, different;
        std::string_view sources;
        int stacks, instances;
        bool restarts; // the last grant
    };
    for (Case c : {Case{UnStackable, UnStackable, "aab", 1, 1, false},
                   {Overwrite, Overwrite, "aab", 1, 1, false},
                   {Independent, UnStackable, "aab", 1, 2, false},
                   {UnStackable, Independent, "aab", 1, 2, false},
                   {Stackable, UnStackable, "aaa", 2, 1, true},
                   {UnStackable, Stackable, "aab", 2, 1, true},
                   {Stackable, Stackable, "aabb", 3, 1, true}}) {
        SCOPED_TRACE(fmt::format("{} {}", EnumName(c.same), EnumName(c.different)));
        // `instances` is compared with the size of the whole set, so the buffs of the case before
        // must be gone.
        Set().ClearAllBuffs();
        int id = Witnessed({.BuffTime = 9000,
                            .StackTypeSameSource = c.same,
                            .StackLevelMaxSameSource = 2,
                            .StackTypeDiffSource = c.different,
                            .StackLevelMaxDiffSource = 3});
        for (char source : c.sources) {
            // Gives the held buff some age before each further grant. Without it `TimeElapsed`
            // would be 0 in any case and `restarts` would prove nothing.
            Set().OnUpdate(1);
            Grant(id, source == 'a' ? &one : &other, carrier);
        }
        EXPECT_EQ(Held(id).StackCount, c.stacks);
        EXPECT_EQ(std::ssize(Set().Buffs), c.instances);
        EXPECT_EQ(Held(id).TimeElapsed == 0, c.restarts);
    }
}

// The first stack of a buff is not counted in its group. Five grants therefore reach 3 stacks, one
// free and two counted, and then the group is full and turns away even the first stack of
// `second`. Ending `first` gives its counted stacks back, which makes room again.
TEST_F(Buffs, AStackGroupLimitsAllItsBuffsButMissesTheirFirstStacks) {
    const BuffData row{.StackGroupId = 4,
                       .StackGroupLevelMax = 2,
                       .StackTypeSameSource = Stackable,
                       .StackLevelMaxSameSource = 9,
                       .StackLevelMaxDiffSource = 9};
    int first = Witnessed(row), second = Witnessed(row);
    for (int i = 0; i < 5; ++i) Grant(first, &one, carrier);
    Grant(second, &one, carrier);
    EXPECT_EQ(Held(first).StackCount, 3);
    EXPECT_FALSE(Set().HasBuff(second));

    Set().EndBuff(first);
    EXPECT_EQ(Set().GroupStackBuffs.front()->GroupStackCount, 0);
    Grant(second, &one, carrier);
    EXPECT_TRUE(Set().HasBuff(second));
}

TEST_F(Buffs, ACooldownGroupClosesAtEveryEndAndAnOwnCooldownOpensForGood) {
    using enum BuffEventType;
    // Looks at the start of the text alone, because an `end` may follow the trigger within the
    // same event.
    auto triggers = [&](BuffEventType event) {
        TakeHooks();
        Set().ProcessEvents(event);
        return TakeHooks().starts_with("trigger");
    };
    for (BuffEventType event : {GotHurt, CastSkill}) {
        Grant(Witnessed({.TriggerType = event, .EndType = event, .GroupCooldownId = 1, .GroupCooldownTime = 3000}),
              &one, carrier);
    }
    // This cooldown counts from the grant: closed after 2 seconds, open after 3. The last two
    // checks come with no time between them, so a trigger does not close it again, whereas the
    // group's cooldown shuts out CastSkill once GotHurt has run.
    Grant(Witnessed({.TriggerType = NewLevel, .EndType = NewLevel, .Cooldown = 3000}), &one, carrier);

    EXPECT_TRUE(triggers(GotHurt));
    Set().OnUpdate(2);
    EXPECT_FALSE(triggers(CastSkill));
    EXPECT_FALSE(triggers(NewLevel));
    Set().OnUpdate(1);
    EXPECT_TRUE(triggers(CastSkill));
    EXPECT_TRUE(triggers(NewLevel));
    EXPECT_TRUE(triggers(NewLevel));
}

// The flags stand in the order of `all`. The first signal ends `onAdded` and wakes `wakes`, the
// second changes nothing, and the third reaches the stack count that `onThird` waits for. Ending
// the signal ends both buffs that wait for a loss, one by id and one by type.
TEST_F(Buffs, BuffsAnswerToTheirNeighbours) {
    using enum BuffEventType;
    int signal = Define(
        {.BuffType = 7, .StackTypeSameSource = Stackable, .StackLevelMaxSameSource = 3, .StackLevelMaxDiffSource = 3});
    int onAdded = Define({.EndType = BuffAdded, .EndCookies = {-1, signal}});
    int onThird = Define({.EndType = BuffAddWithStack, .EndCookies = {signal, 3}});
    int onLost = Define({.EndType = BuffLost, .EndCookies = {signal}});
    int onTypeLost = Define({.EndType = BuffTypeLost, .EndCookies = {7}});
    int wakes = Define({.TriggerType = BuffTypeAdd, .TriggerCookies = {7}});
    const std::vector all{onAdded, onThird, onLost, onTypeLost, wakes};
    auto active = [&] {
        std::string flags;
        for (int id : all) flags += Held(id).IsActive ? '1' : '0';
        return flags;
    };
    for (int id : all) Grant(id, &one, carrier);
    EXPECT_EQ(active(), "11110");
    for (std::string_view expected : {"01111", "01111", "00111"}) {
        Grant(signal, &one, carrier);
        EXPECT_EQ(active(), expected);
    }
    Set().EndBuff(signal);
    EXPECT_EQ(active(), "00001");
}

// Each buff is of the type whose loss ends the other. The second ends inside the end of the first,
// so both `end` hooks come before either stack drops to 0, and the second loss must not end the
// first again.
TEST_F(Buffs, TwoBuffsThatEndWithEachOtherEndOnce) {
    for (int i = 0; i < 2; ++i) {
        Grant(Witnessed({.BuffType = 7, .EndType = BuffEventType::BuffTypeLost, .EndCookies = {7}}), &one, carrier);
    }
    TakeHooks();
    Set().Buffs.front()->ForceEnd();
    EXPECT_EQ(TakeHooks(), "end end stack0 stack0 ");
}

TEST_F(Buffs, EventBuffsRunOnAClockOfTheirOwn) {
    int gift = Define({.BuffTime = 9000}), ordinary = Define({.BuffTime = 9000});
    // The fifth argument marks an event buff. Advancing the two clocks by different amounts, 1 and
    // 2, shows a mix-up, as a buff moved by both would stand at 3.
    Set().AddBuff(gift, &one, carrier, nullptr, true);
    Set().AddBuff(ordinary, &one, carrier);
    Set().OnUpdate(1);
    Set().UpdateEventBuffs(2);
    EXPECT_EQ(Held(gift).TimeElapsed, 2);
    EXPECT_EQ(Held(ordinary).TimeElapsed, 1);
}

TEST_F(Buffs, TheEndRemovesEveryEndlessEffectAndLetsAnInstantOnePlay) {
    constexpr int glow = 1014, sparks = 1001;
    Run(2); // until the dummies' own dust has settled
    int lasting = Define({.TriggerType = BuffEventType::GotHurt, .VfxTriggered = glow, .BuffTime = 9000});
    // The first pass ends the buff before its effect has had time to load, the second while it is
    // showing. Two triggers start two copies, and both must go. The half second after the end
    // would reveal a copy that finished loading too late.
    for (double loadTime : {0.0, 0.5}) {
        Grant(lasting, &one, carrier);
        Set().ProcessEvents(BuffEventType::GotHurt);
        Set().ProcessEvents(BuffEventType::GotHurt);
        if (loadTime > 0) {
            Run(loadTime);
            EXPECT_EQ(EffectsShown(), 2);
        }
        Set().EndBuff(lasting);
        Run(0.5);
        EXPECT_EQ(EffectsShown(), 0);
    }

    int instant = Define({.EndType = BuffEventType::Immediately, .VfxTriggered = sparks});
    for (int time = 0; time < 2; ++time) { // the second time its model is loaded already
        Grant(instant, &one, carrier);
        Run(0.3);
        EXPECT_EQ(EffectsShown(), 1);
        Run(1);
    }
}

// The hook text would hold a second `end` if the second `Clear` ended the buff again. Afterwards
// the classic handler has no set, while the component keeps one that accepts buffs but does not
// advance their time.
TEST_F(Buffs, BothHandlersEndTheirBuffsOnceHoweverOftenTheyAreCleared) {
    int id = Witnessed({.BuffTime = 1000});
    auto& object = SceneObject::Create("Handlers");
    ACharacterBuffHandler& classic = object.AddComponent<ClassicCharacterBuffHandler>();
    ACharacterBuffHandler& component = object.AddComponent<CharacterBuffHandlerComponent>();
    for (ACharacterBuffHandler* handler : {&classic, &component}) {
        handler->InitializeCharacterBuffs();
        handler->GetCharacterBuff()->AddBuff(id, &one, carrier);
        handler->Clear();
        handler->Clear();
        EXPECT_EQ(TakeHooks(), "stack1 add trigger end stack0 ");
    }
    EXPECT_EQ(classic.GetCharacterBuff(), nullptr);

    CharacterBuffs& resting = *component.GetCharacterBuff();
    resting.AddBuff(id, &one, carrier);
    resting.OnUpdate(0.5f);
    EXPECT_EQ(resting.GetBuffWithID(id)->TimeElapsed, 0);
}

TEST_F(Buffs, AnUnknownScriptOrAMissingLabelFailsAndAMissingRowIsSkipped) {
    // Returns the text of the exception, or an empty string if the grant succeeds.
    auto failureOf = [&](BuffEffectData effect) -> std::string {
        try {
            Set().AddBuff(Define({}, {std::move(effect)}), &one, carrier);
        } catch (const std::exception& error) {
            return error.what();
        }
        return {};
    };
    EXPECT_EQ(failureOf({.ScriptName = "stunEffect"}), "not implement buff effect stunEffect");
    EXPECT_EQ(failureOf({.ScriptName = "KnockBackEffect"}), "Cannot find data for label: knock_back_speed");

    // Neither the condition nor the extra effect has a row. The buff goes on without them, and its
    // remaining effect runs as usual.
    int id = Witnessed({.AddCondition = 987, .EffectsID = {987}});
    Grant(id, &one, carrier);
    EXPECT_EQ(TakeHooks(), "stack1 add trigger ");
}
