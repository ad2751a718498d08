/*
 * Tests what spells have in common, by means of a small skill defined here: states and cooldown,
 * target filter, box and landing checks, projectiles and aiming marks. SkillRig registers the
 * skill, writes its record and those of some projectiles and marks into the content, and arms a
 * hero with it as his normal attack. Tests drive the skill on the server and look at its mirror on
 * a joined client to learn what was sent. Before they compare a list of what a client was told,
 * they let the rig settle.
 */
#include "tests/game/arena/abilities/AttackRig.h"

#include "engine/assets/Classes.h"
#include "engine/core/Rotation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/view/FlatShape.h"
#include "game/arena/abilities/framework/ActiveSpell.h"
#include "game/arena/abilities/framework/SpellIndicators.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/content/PresentationRecords.h"

using namespace arena;
using namespace engine;

namespace {

/// Channels if its record has a channel, ends when interrupted, and opens its tools to the tests.
class OpenSkill : public SelfBuffSpell {
public:
    REFLECT(OpenSkill)
    std::function<void()> onTrigger = [] {};

    using AArenaSpell::OverlapsRect, AArenaSpell::SpawnProjectile, AArenaSpell::ValidatePosition;
    using SelfBuffSpell::ReportSelfBuff;

    // The order matters: if there is a channel, FinishCast leads from the cast into it and
    // FinishChannel out of it again. Without one the spell must still finish just once, which a
    // test below counts.
    void Interrupt() override { FinishCast(), FinishChannel(); }

private:
    void TriggerCast() override { onTrigger(); }
    void FinishCast() override { spellData->channelDuration > 0 ? StartChannel() : SelfBuffSpell::FinishCast(); }
    // The length of this buff is what ReportSelfBuff tells the clients, 4 s in the test below.
    std::optional<int> SelfBuffDuration() const override { return DurationOfBuff("shield_buff"); }
};

struct SkillRig : AttackRig {
    // The record names its controller as text, so the class has to be registered and its body file
    // supplied along with it. The records can be read here, before any member of the rig exists,
    // because they are static.
    explicit SkillRig(std::string_view fields = R"("cooldown": 0)")
        : AttackRig(
              fmt::format(R"("spellControllerName": "OpenSkill", {})", fields),
              {.files = {{"bodies/CoreGameplay/Controllers/SpellControllers/OpenSkill.json", R"({"OpenSkill": {}})"},
                         {"content/Skill.json", records}},
               .addClasses = [](Classes& classes) { classes.Add<OpenSkill>(); }}) {}

    static constexpr char records[] = R"({
        "CoreGameplay/Configs/ProjectileDatas": {
            "still": {"tag": "Projectile"},
            "trap": {"tag": "Projectile", "entityLogicController": "ArthurTrap", "modelCode": "Projectiles/Walnut",
                     "colliderSize": {"class": "SphereColliderSize", "radius": 0.5}}},
        "CoreGameplay/Configs/SpellIndicatorDatas": {
            "arrow": {"class": "RangeIndicatorData", "logicController": "Direction", "range": 6, "positionOffset": [0, 0, 1]},
            "circle": {"class": "RangeIndicatorData", "logicController": "Range", "range": 3},
            "cone": {"class": "ConeRangeIndicatorData", "logicController": "Cone", "range": 4, "coneAngle": 60},
            "box": {"class": "RectAoeIndicatorData", "logicController": "Rect", "rectSize": [2, 1, 5], "positionOffset": [0, 0, 2.5]},
            "point": {"class": "PositionIndicatorData", "logicController": "Position", "range": 6, "positionSize": 2},
            "fan": {"class": "BuckSkill3IndicatorData", "logicController": "Fan", "range": 5, "numberOfRay": 3, "recoil": 30}}})";

    ArenaHero& hero = Armed();
    // Has to be declared after hero: members are initialised in the order of their declaration,
    // and this one uses it.
    OpenSkill& skill = dynamic_cast<OpenSkill&>(*hero.GetNormalAttackSpell());
};

TEST(ArenaSkill, CastsChannelsAndCoolsDownAsItsClientsAreTold) {
    SkillRig rig(R"("castDuration": 200, "castTriggerFrame": 100, "channelDuration": 300, "cooldown": 1000,
                    "canRotateOnChanneling": true)");
    std::vector<int> told;
    ArenaRig::Client& client = rig.Join();
    // Both handlers write into one list, so the final comparison also checks the order: the
    // cooldown of 800 is told after the channel's state and before the state that follows it.
    client.On(rig.skill, [&](OpenSkill& mirror) {
        mirror.onChangeState.Add(&mirror, [&](int state) { told.push_back(state); });
        mirror.onSpellCooldownSet.Add(&mirror, [&](int cooldown) { told.push_back(cooldown); });
    });
    rig.hero.AddStatModifier({.stat = CharacterStatType::SkillCdRate, .baseValue = 0.25f});
    int triggers = 0;
    rig.skill.onTrigger = [&] { ++triggers; };
    const auto untilState = [&](int state) { return rig.Until([&] { return rig.skill.CurrentState() == state; }); };

    rig.skill.Execute({}, nullptr);
    EXPECT_FALSE(rig.skill.CanCancel() || rig.hero.CanRotate());
    // Until gives the milliseconds that passed: 100 to the trigger, then the other 100 of the
    // cast, then 300 of channel.
    EXPECT_EQ(rig.Until([&] { return triggers == 1; }), 100);
    EXPECT_EQ(untilState(BaseSpellState::Channeling), 100);
    EXPECT_TRUE(rig.hero.CanRotate() && !rig.hero.CanMove());
    EXPECT_EQ(untilState(BaseSpellState::Cooldown), 300);
    EXPECT_TRUE(rig.IsFree(rig.hero));
    // The rate divides the cooldown rather than being taken off it: 1000 / 1.25 = 800, not 750.
    EXPECT_EQ(untilState(BaseSpellState::Idle), 800);
    rig.Settle();
    EXPECT_EQ(triggers, 1);
    EXPECT_EQ(told, (std::vector{202, 203, 800, 204, 201}));
    EXPECT_EQ(client.On(rig.skill, &OpenSkill::GetCooldown), 800);
}

TEST(ArenaSkill, ACooldownLosesTheFractionOfEveryStep) {
    SkillRig rig(R"("cooldown": 100)");
    rig.skill.Execute({}, nullptr);
    std::vector<int> left;
    while (!rig.skill.CanCast()) {
        // A step of 16.7 ms leaves 83.3 of 100, which is cut to 83; the next leaves 66.3, cut to
        // 66. Each step so costs 17, and the last one stops at 0 instead of going below. The first
        // frame still shows 100, as the cooldown only begins in it.
        rig.Frame(0.0167);
        left.push_back(rig.skill.CurrentCoolDown());
    }
    EXPECT_EQ(left, (std::vector{100, 83, 66, 49, 32, 15, 0}));
}

TEST(ArenaSkill, InterruptedByItsOwnTriggerItFinishesOnceAndLeavesOtherLocks) {
    SkillRig rig(R"("cooldown": 500)");
    int finishes = 0;
    rig.skill.onSpellFinished.Add(&rig, [&] { ++finishes; });
    // The interruption arrives while the trigger is still running. When the trigger returns, the
    // spell is already over and must not finish again or release its locks twice.
    rig.skill.onTrigger = [&] { rig.hero.InterruptCurrentActions(); };
    // Belongs to no spell, so it has to survive the end of this one.
    rig.hero.AddStatusModifier(Const::LOCK_MOVEMENT_STATUS);
    rig.skill.Execute({}, nullptr);
    rig.Frame();

    EXPECT_EQ(finishes, 1);
    EXPECT_FALSE(rig.hero.CanMove());
    rig.hero.RemoveStatusModifier(Const::LOCK_MOVEMENT_STATUS);
    EXPECT_TRUE(rig.IsFree(rig.hero));
}

TEST(ArenaSkill, ASelfBuffTellsClientsItsSeconds) {
    SkillRig rig;
    glm::vec2 seconds{0};
    rig.Join().On(rig.skill, [&](OpenSkill& mirror) {
        mirror.onSelfBuffDurationUpdate.Add(&mirror, [&](float left, float total) { seconds = {left, total}; });
    });
    rig.skill.ReportSelfBuff();
    rig.Settle();
    EXPECT_NEAR(seconds.x, 4, 1); // by two clocks that count whole seconds
    EXPECT_EQ(seconds.y, 4);
}

TEST(ArenaSkill, ItsFilterPicksAmongItselfItsTeamAndTheOthers) {
    struct Case {
        const char* filter;
        ArenaTeam team;
        std::string_view accepted; // of itself, one of the same team, one of another, a dead one and a prop
    };
    // Under Free even heroes of the same team are enemies of each other, and nobody is an ally,
    // not even the caster of himself. In TeamA an ally is the mate or the caster. The dead hero is
    // refused by each filter, while the prop passes each, even None.
    for (const Case& wanted : {Case{"Enemy", ArenaTeam::Free, "-xx-x"},
                               {"Ally", ArenaTeam::Free, "----x"},
                               {"Self", ArenaTeam::Free, "x---x"},
                               {"Enemy", ArenaTeam::TeamA, "--x-x"},
                               {"Ally", ArenaTeam::TeamA, "xx--x"},
                               {"None", ArenaTeam::TeamA, "----x"}}) {
        SkillRig rig(fmt::format(R"("targetFilter": "{}")", wanted.filter));
        ArenaHero &mate = rig.Hero({2, 0, 0}), &rival = rig.Hero({4, 0, 0}), &dead = rig.Hero({6, 0, 0});
        rig.hero.SetTeam(wanted.team);
        mate.SetTeam(wanted.team);
        rival.SetTeam(ArenaTeam::TeamB);
        rig.Hit(dead, 5000);
        std::string accepted;
        for (ArenaEntity* entity : std::vector<ArenaEntity*>{&rig.hero, &mate, &rival, &dead, &rig.AddProp({8, 0, 0})})
            accepted += rig.skill.ValidateTarget(entity) ? 'x' : '-';
        EXPECT_EQ(accepted, wanted.accepted) << wanted.filter;
    }
}

TEST(ArenaSkill, APassivesRecordIgnoresWhatOnlyActiveSpellsHave) {
    // The cooldown and the filter are given here on purpose to be ignored: a passive's record must
    // keep 0 and None, while the name, which passives have too, is read.
    AttackRig rig(R"("class": "BaseNftHeroPassiveData", "spellName": "Calm", "cooldown": 5, "targetFilter": "All")");
    const ScriptableBaseSpellData& passive = *AContentProvider::Instance()->GetSpellData("tried");
    EXPECT_EQ(passive.spellName, "Calm");
    EXPECT_EQ(passive.cooldown, 0);
    EXPECT_EQ(passive.targetFilter, ArenaTargetFilter::None);
    EXPECT_FALSE(passive.revealWhenExecuting || passive.revealWhenAiming);
}

TEST(ArenaSkill, ABoxLiesAlongItsDirection) {
    SkillRig rig;
    ArenaHero& along = rig.Hero({13, 0, 0});
    // Stands where the box would lie if it kept its length along z instead of turning it towards
    // +x.
    rig.Hero({10, 0, 3});
    EXPECT_EQ(OpenSkill::OverlapsRect({10, 0, 0}, {1, 0, 0}, {1, 2, 6}), std::vector<ArenaEntity*>{&along});
}

TEST(ArenaSkill, ALandingBacksOutOfBlockersButCrossesThoseOnTheWay) {
    SkillRig rig;
    // The blocks are 1 deep, so those at 4 and 5 touch and fill 3.5 to 5.5. The one at 8 is
    // walkable and must not count.
    for (float z : {0.9f, 4.0f, 5.0f, 8.0f}) {
        AttackRig::Prop& block = rig.AddProp({20, 0, z});
        block.isWalkable = z == 8;
        block.SetObjectLayer(Layers::Find(Const::HARD_BLOCK_LAYER));
        block.GetObject().AddComponent<BoxCollider>().SetSize({1, 2, 1});
    }
    for (const auto& [wanted, landing] :
         {std::pair{0.0f, 0.0f}, {1, 0}, {2.5f, 2.5f}, {4, 3}, {5.2f, 3}, {7, 7}, {8, 8}})
        EXPECT_NEAR(OpenSkill::ValidatePosition({20, 0, 0}, {20, 0, wanted}, 0.5f).z, landing, 0.001f) << wanted;
    // Without a radius he may stand right at the face of the block.
    EXPECT_NEAR(OpenSkill::ValidatePosition({20, 0, 2}, {20, 0, 4}, 0).z, 3.5f, 0.001f);
}

TEST(ArenaProjectiles, BulletsAgeInWholeMillisecondsAndDieOnce) {
    SkillRig rig;
    int deaths = 0;
    const auto launch = [&](const char* id, int lifeTime) {
        Ref<ArenaProjectile> projectile = OpenSkill::SpawnProjectile(id, {5, 1, 0}, Rotation::FromYaw(90));
        // Counts the deaths of all three projectiles together, so a second call caused by the
        // repeated removal would show as 2.
        projectile->onDie.Add(&rig, [&] { ++deaths; });
        projectile->Launch({.lifeTime = lifeTime, .speed = 10000});
        return projectile;
    };
    const Ref<ArenaProjectile> bullet = launch("lead_ball", 1000), still = launch("still", -1),
                               trap = launch("trap", -1);
    // The bullet is measured from when it has its id.
    rig.Until([&] { return bullet->ID() != 0; });
    rig.Frame(0.0166);
    // A step of 16.6 ms leaves 983.4 of 1000, cut to 983. The flight keeps its fraction: a speed
    // of 10000 is 10 units a second, so 0.0166 s adds 0.166 to the x of 5.
    EXPECT_EQ(bullet->CurrentLifeTime(), 983);
    EXPECT_NEAR(bullet->Position().x, 5.166f, 0.001f);

    bullet->SetRemoved();
    bullet->SetRemoved();
    rig.Run(0.1);
    EXPECT_EQ(deaths, 1);
    EXPECT_EQ(rig.Projectiles(), std::vector{trap.Get()});
}

TEST(ArenaProjectiles, ALateClientGetsATrapWithItsSightAndSeesItOnlyIfItMay) {
    SkillRig rig;
    auto& trap = *OpenSkill::SpawnProjectile<ArthurTrap>("trap", {20, 0, 0}, {1, 0, 0, 0});
    trap.SetSource(&rig.hero);
    trap.Launch({});
    // Source, sight and bush are all set before the client joins, so it can know them only from
    // the state sent on joining.
    trap.SetBushVision(6);
    trap.BushVision()->EnterBush();
    ArenaRig::Client& client = rig.Join();
    const auto isShown = [&] { return client.On(trap, [](ArthurTrap& mirror) { return mirror.Model()->IsActive(); }); };

    EXPECT_EQ(client.On(trap, &ArthurTrap::SightRange), 6);
    EXPECT_EQ(client.On(trap, &ArthurTrap::Source), client.Mirror(rig.hero));
    EXPECT_FALSE(isShown());
    trap.BushVision()->ExitBush();
    rig.Settle();
    EXPECT_TRUE(isShown());
}

/// Where the far end of each visible shape lies on the ground, to a tenth.
std::string TipsOf(const SpellIndicator& mark) {
    std::string tips;
    for (const FlatShape* shape : mark.GetAllInChildren<FlatShape>()) {
        // In their own space, shapes that start at their object reach from 0 to 1, and the others
        // are centred on it with the far edge at 0.5.
        const glm::vec3 tip = shape->GetTransform().ToWorld({0, shape->startsAtObject ? 1 : 0.5f, 0});
        // Adding zero turns a negative zero into a plain one, which would otherwise be printed as
        // -0.
        tips += fmt::format("({:g} {:g})", std::round(tip.x * 10) / 10 + 0.0f, std::round(tip.z * 10) / 10 + 0.0f);
    }
    return tips;
}

TEST(ArenaAimMarks, ReachAsFarAsTheirRecordsSayFromWhereTheHeroIs) {
    SkillRig rig;
    ArenaRig::Client& client = rig.Join();
    rig.hero.SetPosition({10, 0, 0});
    // The hero stands at x = 10. The arrow adds its offset of 1 to its range of 6 and ends at 17;
    // the box is centred 2.5 ahead and ends at 15. Half a stick puts the point's spot 3 away, at
    // 13, while its ring stays at 6. The fan splits 30 degrees among three rays, at 15, 5 and -5
    // degrees.
    for (const auto& [id, tips] : {std::pair{"arrow", "(17 0)"},
                                   {"circle", "(10 3)"},
                                   {"cone", "(14 0)"},
                                   {"box", "(15 0)"},
                                   {"point", "(10 6)(13 1)"},
                                   {"fan", "(14.8 1.3)(15 0.4)(15 -0.4)"}}) {
        SpellIndicator* mark = client.On(rig.skill, [id = id](OpenSkill& mirror) {
            const auto& data = *AContentProvider::Instance()->GetIndicatorData(id);
            auto& made =
                ServiceLocator::GetService<SpellIndicatorCreator>()->CreateSpellIndicator(data.logicController);
            made.SetData(data, &mirror);
            made.AssignTransform(&mirror.SpellOwner()->GetObject());
            made.Show();
            made.SetDirection({0.5f, 0, 0});
            return &made;
        });
        rig.Settle();
        EXPECT_EQ(TipsOf(*mark), tips) << id;
    }
}

TEST(ArenaAimMarks, StartHiddenAndFirstPointWhereTheHeroFaces) {
    SkillRig rig(R"("indicatorId": "arrow")");
    rig.Join().On(rig.skill, [](OpenSkill& mirror) {
        SpellIndicator& mark = *mirror.GetIndicator();
        EXPECT_EQ(TipsOf(mark), "");
        mark.Show();
        mark.SetDirection({-1, 0, 0});
        // Showing a mark that is already visible keeps its direction. Only after Hide does Show
        // point it along the hero's facing again, here +z.
        mark.Show();
        EXPECT_EQ(TipsOf(mark), "(-7 0)");
        mark.Hide();
        mark.Show();
        EXPECT_EQ(TipsOf(mark), "(0 7)");
    });
}

} // namespace
