// What clients see of a fighter: its movements, tinges and weapon, and how bushes hide it.
#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/view/FlatShape.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/components/CharacterVfxVisualizer.h"
#include "game/arena/entities/components/EntityAnimator.h"
#include "game/arena/entities/objects/ArenaEquipment.h"
#include "game/arena/world/props/GrassBushProp.h"
#include "tests/game/arena/ArenaRig.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Scenes.h"

#include <gtest/gtest.h>

using namespace arena;
using namespace engine;

namespace {

// A box of size 2 reaches one unit to each side, so bushes at x = 10 and x = 11 cover 9 to 11 and
// 10 to 12, and share 10 to 11.
constexpr char testBush[] = R"({"tag": "ArenaBushGrass", "BoxCollider": {"isTrigger": true, "size": [2, 2, 2]},
    "FlatShape": {}, "GrassBushProp": {"grassRender": "."}})";

/// Two bushes that overlap around x = 10.5.
class ArenaBushes : public ArenaRig, public testing::Test {
public:
    // The prefab exists just in this rig's file table, from which Plant then loads it by its bare
    // name.
    ArenaBushes() : ArenaRig({.files = {{"props/TestBush.json", testBush}}, .furnish = Plant}) {}

    static void Plant() {
        for (float x : {10.0f, 11.0f})
            Instantiate(*Assets::Load<SceneObject>("TestBush")).GetTransform().SetPosition({x, 0, 0});
    }
    // Settles after the move, so that an expectation right behind it judges the new place and not
    // the one before.
    void Put(ArenaHero& hero, float x, float z = 0) {
        hero.SetPosition({x, 0, z});
        Settle();
    }
    // Asks the server's copy of the hider, while IsShownOn asks the client's. The tests expect
    // both together, because the rule and its display could drift apart.
    bool IsSeenBy(const ArenaHero& viewer) const { return hider.BushVision()->CanBeSeen(viewer); }
    bool IsShownOn(Client& client) { return client.Mirror(hider)->Model()->IsActiveSelf(); }
    // Looks into the client's own world through On, since the server has grass of its own. It
    // takes the first bush found, so it speaks for one of the two.
    static float GrassAlpha(Client& client) {
        return client.On(
            [] { return FindAll<GrassBushProp>().at(0)->GetComponent<Renderer>()->GetMaterial().Number("_Alpha", 1); });
    }

    // Starts inside both bushes at once, so every test begins with a hidden fighter.
    ArenaHero& hider = Hero(glm::vec3(10.5f, 0, 0));
    ArenaHero& seeker = Hero();
};

// Reads the material of the first part of the model as the client has it now. It is looked up anew
// on each call, because a new model brings new materials.
float BodyValue(ArenaRig::Client& client, const ArenaHero& hero, std::string_view name) {
    return client.Mirror(hero)->GetAllModelGraphicPart().at(0)->GetMaterial().Number(name);
}

// Fetch this anew after a model change instead of keeping the reference: the animator may have
// gone with the old model.
Animator& AnimatorOn(ArenaRig::Client& client, const ArenaHero& hero) {
    return *client.Mirror(hero)->Animator()->Animator();
}

} // namespace

// At x = 9 the hider is out of the bush at 11 but still touches the one at 10, so a handler that
// forgot all bushes on the first exit would fail here. At x = 7 it is clear of both.
TEST_F(ArenaBushes, HideUntilTheLastOneIsLeft) {
    Client& client = Join();
    client.Play(seeker);
    EXPECT_FALSE(IsSeenBy(seeker) || IsShownOn(client));
    Put(hider, 9);
    EXPECT_FALSE(IsSeenBy(seeker) || IsShownOn(client));
    Put(hider, 7);
    EXPECT_TRUE(IsSeenBy(seeker) && IsShownOn(client));
    EXPECT_EQ(Mistakes(), "");
}

// The hit reveals first, then a reveal of one second is asked for. At 1.4 seconds the shorter one
// is over and the hider must still be visible; at 1.7 the longer one must have ended too, on the
// server and on the client.
TEST_F(ArenaBushes, AHitRevealsForAWhileThatNoShorterRevealCuts) {
    Client& client = Join();
    Hit(hider, 10);
    hider.BushVision()->TemporaryRevealedAll(1);
    ArenaRig::Run(1.4);
    EXPECT_TRUE(IsSeenBy(seeker) && client.Mirror(hider)->BushVision()->IsRevealed());
    ArenaRig::Run(0.3);
    EXPECT_FALSE(IsSeenBy(seeker) || client.Mirror(hider)->BushVision()->IsRevealed());
}

// The second viewer stays far off the whole time and must see nothing, which shows that the sight
// is granted to one hero and not to everybody.
TEST_F(ArenaBushes, WhoComesCloseSeesIntoThemUntilLeavingOrDying) {
    const ArenaHero& farAway = Hero(glm::vec3(-5, 0, 0));
    Client& client = Join();
    client.Play(seeker);
    // The first pass ends the sight by walking away, the second by dying on the spot. Death comes
    // last because the seeker is not revived.
    for (bool dies : {false, true}) {
        // The boxes end at z = 1, so at z = 2.5 the seeker stands beside the bushes and sees in by
        // closeness, not by sharing them.
        Put(seeker, 10.5f, 2.5f);
        Settle();
        EXPECT_TRUE(IsSeenBy(seeker) && IsShownOn(client));
        EXPECT_FALSE(IsSeenBy(farAway));
        EXPECT_EQ(GrassAlpha(client), 0.5f);

        // A dead seeker stays where it fell, still close enough, so death itself has to take the
        // sight away.
        dies ? Hit(seeker, 5000) : seeker.SetPosition({});
        Settle();
        EXPECT_FALSE(IsSeenBy(seeker) || IsShownOn(client));
        EXPECT_EQ(GrassAlpha(client), 1);
    }
}

// The hider entered the bushes before it belonged to the player, so no new entry happens when it
// becomes the local hero. The grass has to fade for bushes that were entered earlier.
TEST_F(ArenaBushes, ThoseAroundAHeroFadeWhenItBecomesTheLocalOne) {
    Client& client = Join();
    EXPECT_EQ(GrassAlpha(client), 1);
    client.Play(hider);
    ArenaRig::Run(0.5);
    EXPECT_EQ(GrassAlpha(client), 0.5f);
}

// While hidden, the model gets a lasting flag and a one-time trigger. After 1.3 seconds the
// trigger is too old to be played on reappearing, but the flag must still show as the stun state.
TEST_F(ArenaBushes, AHiddenModelKeepsItsFlagsButOldTriggersLapse) {
    Client& client = Join();
    hider.SetBoolAnimator("stun", true);
    hider.TriggerAnimator("die");
    ArenaRig::Run(1.3);
    Put(hider, 5);
    EXPECT_EQ(AnimatorOn(client, hider).CurrentState(), "stun");

    Put(hider, 10);
    // This time the hider reappears soon after the trigger, so the fall has to be played although
    // the model was hidden when it was sent.
    hider.TriggerAnimator("die");
    Settle();
    Put(hider, 5);
    EXPECT_EQ(AnimatorOn(client, hider).CurrentState(), "die");
}

// Burn and stun are set before the client joins, so they must come with the hero's initial state.
// The running speed is set afterwards and arrives as a change. Both kinds have to survive the
// change of model.
TEST(ArenaLooks, ANewModelTakesOverFlagsTingesAndTheWeapon) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero({.weapon = "201001"});
    hero.VfxVisualizer()->ActiveBurnVfx(true);
    hero.SetBoolAnimator("stun", true);
    ArenaRig::Client& late = rig.Join();
    EXPECT_EQ(AnimatorOn(late, hero).CurrentState(), "stun");
    hero.SetFloatAnimator("running_speed", 3);
    rig.Settle();
    EXPECT_EQ(BodyValue(late, hero, "_Burn_Active"), 1);

    // A Ref turns empty once its object is destroyed. The check below therefore proves that the
    // old model is gone and that the later expectations read the new one.
    const Ref<SceneObject> first = late.Mirror(hero)->Model();
    Start(hero.LoadGraphic("BuNhin", "Animators/BuNhin", 0, {}, {1, 0, 0, 0}));
    rig.Settle();
    ASSERT_FALSE(first);
    EXPECT_EQ(AnimatorOn(late, hero).Number("running_speed"), 3);
    EXPECT_EQ(BodyValue(late, hero, "_Burn_Active"), 1);
    EXPECT_EQ(BodyValue(late, hero, "_BurnPower"), 0.5f);
    // The hand bone went with the old model, so the weapon has to be hung on the bone of the same
    // name in the new one.
    const ArenaHero& mirror = *late.Mirror(hero);
    EXPECT_EQ(mirror.EquippedWeapon()->GetModel()->Parent(), mirror.FindModelBone("WeaponHolder_R"));
    EXPECT_EQ(rig.Mistakes(), "");
}

// Attaching loads the model again, so the order to hide it comes before there is a new model to
// hide. The weapon has to remember the order and apply it when the load is done.
TEST(ArenaLooks, AWeaponThatIsSwitchedOffBeforeItLoadsStaysOff) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero({.weapon = "201001"});
    ArenaRig::Client& client = rig.Join();
    ArenaEquipment& weapon = *client.Mirror(hero)->EquippedWeapon();
    const Ref<SceneObject> first = weapon.GetModel();
    client.On(hero, [&](ArenaHero& mirror) {
        weapon.ShowModel(false);
        weapon.AttachToActor(mirror);
    });
    rig.Settle();
    // An empty Ref shows that a fresh model was really loaded; otherwise the next line would just
    // see the old one switched off.
    EXPECT_FALSE(first);
    EXPECT_FALSE(weapon.GetModel()->IsActiveSelf());
}

// The server sets the same value in each of 60 frames, yet 4 messages arrive: one for the change
// and three repeats.
TEST(ArenaLooks, AnUnchangedValueIsSentAgainOnlyAfterAWhile) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero();
    ArenaRig::Client& client = rig.Join();
    int arrivals = 0;
    for (int frame = 0; frame < 60; ++frame) {
        hero.SetBoolAnimator("running", true);
        rig.Frame();
        arrivals += AnimatorOn(client, hero).Flag("running");
        // Clearing the client's flag makes every arrival count once, since it can be set again
        // just by another message.
        AnimatorOn(client, hero).SetFlag("running", false);
    }
    EXPECT_EQ(arrivals, 4);
}

// SetMoving is called a single time, before the freeze. The walk after the thaw must therefore
// come from a movement that the hero still remembers.
TEST(ArenaLooks, WhoeverFreezesInMidWalkStandsUntilTheThaw) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero();
    ArenaRig::Client& client = rig.Join();
    hero.SetMoving({1, 0, 0});
    rig.Settle();
    EXPECT_TRUE(AnimatorOn(client, hero).Flag("running"));
    rig.Buff(hero, "freeze_buff"); // for a second
    rig.Settle();
    EXPECT_FALSE(AnimatorOn(client, hero).Flag("running"));
    rig.Run(1);
    EXPECT_TRUE(AnimatorOn(client, hero).Flag("running"));
}

// The frost is switched off after a tenth of a second, while it is still growing. A full freeze
// reaches 0.5, as the next test shows, so a fade that began at full strength would go well above
// the 0.25 expected here.
TEST(ArenaLooks, FrostFadesOutFromTheStrengthThatItHasReached) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero();
    ArenaRig::Client& client = rig.Join();
    hero.VfxVisualizer()->ActiveFreezeVfx(true);
    rig.Run(0.1);
    hero.VfxVisualizer()->ActiveFreezeVfx(false);
    float strongest = 0;
    for (int frame = 0; frame < 40; ++frame) {
        rig.Frame();
        // The opacity counts just while the effect is switched on, hence the product of the two
        // values.
        strongest =
            std::max(strongest, BodyValue(client, hero, "_SnowOpacity") * BodyValue(client, hero, "_Freeze_Active"));
    }
    EXPECT_NEAR(strongest, 0.25, 0.06);
    EXPECT_EQ(BodyValue(client, hero, "_Freeze_Active"), 0);
}

// The first frost ends at 1.0 seconds and the second, from another hero, at 1.5. At 1.4 the look
// must still be at full strength, and at 2.0 it must be gone.
TEST(ArenaLooks, OfTwoFrostsTheLastToEndTakesTheLookAlong) {
    ArenaRig rig;
    ArenaHero &hero = rig.Hero(), &other = rig.Hero({9, 0, 0});
    ArenaRig::Client& client = rig.Join();
    rig.Buff(hero, "freeze_buff", &hero); // each for a second
    rig.Run(0.5);
    rig.Buff(hero, "freeze_buff", &other);
    rig.Run(0.9);
    EXPECT_EQ(BodyValue(client, hero, "_SnowOpacity"), 0.5f);
    rig.Run(0.6);
    EXPECT_EQ(BodyValue(client, hero, "_SnowOpacity"), 0);
}

// Five hits in five frames must give about six lit frames together, not five flashes in a row. The
// lift of 1500 comes out as 1.5 units on the graphic holder, while the fighter's own position
// stays on the ground.
TEST(ArenaLooks, QuickHitsShareOneFlashAndALiftMovesOnlyTheModel) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero();
    ArenaRig::Client& client = rig.Join();
    const ArenaHero& mirror = *client.Mirror(hero);
    hero.VfxVisualizer()->VisualKnockInAirborne(600, 1500);
    float flashFrames = 0, highest = 0;
    for (int frame = 0; frame < 50; ++frame) {
        if (frame < 5) rig.Hit(hero, 1);
        rig.Frame();
        // The switch is 1 while the flash is on, so its sum is the number of lit frames.
        flashFrames += BodyValue(client, hero, "_Fresnel_Active");
        highest = std::max(highest, mirror.GraphicHolder()->GetTransform().Position().y);
        EXPECT_EQ(mirror.Position().y, 0);
    }
    EXPECT_NEAR(flashFrames, 6, 1);
    EXPECT_NEAR(highest, 1.5, 0.05);
    EXPECT_EQ(mirror.GraphicHolder()->GetTransform().Position().y, 0);
}

// The cane is handed over after the running flag was set, so it has to take that flag over.
// Passing null afterwards must not let go of it, because the trigger that follows still has to
// reach both animators.
TEST(ArenaLooks, ArthursCaneFollowsHisAnimator) {
    ArenaRig rig;
    rig.Join().On([] {
        auto& arthur = SceneObject::Create("Arthur").AddComponent<ArthurHeroAnimator>();
        auto& body = SceneObject::Create("Model").AddComponent<Animator>();
        auto& cane = SceneObject::Create("Sword").AddComponent<Animator>();
        const auto controller = Assets::Load<AnimatorController>("Animators/Standard");
        cane.SetController(controller);
        arthur.SetAnimator(&body, controller);
        arthur.SetBoolAnimator("running", true);
        arthur.SetCaneWeapon(&cane.GetObject());
        arthur.SetCaneWeapon(nullptr);
        arthur.TriggerAnimator("shoot");
        for (const Animator* animator : {&body, &cane})
            EXPECT_TRUE(animator->Flag("running") && animator->Flag("shoot"));
    });
}
