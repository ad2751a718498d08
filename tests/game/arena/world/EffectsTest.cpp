// What clients show and play of the server's events.
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/network/MemoryNetwork.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/world/effects/DefaultSfxHandler.h"
#include "game/arena/world/effects/EffectHelpers.h"
#include "game/arena/world/effects/VfxHandlers.h"
#include "game/arena/world/overhead/WorldEventText.h"
#include "tests/AppRig.h"
#include "tests/game/arena/ArenaRig.h"

#include <gtest/gtest.h>

using namespace arena;
using namespace engine;

namespace {

// The effects come in pairs, one local and one with `useNetwork`, so that tests can run the same
// check on both. Those with a `lifeTime` of -1 stay until they are hidden or their anchor dies.
// "boneless" names a bone that the model lacks.
constexpr char effectRecords[] = R"({
    "CoreGameplay/Configs/VfxDatas": {
        "puff": {"graphicPath": "Vfx/Stun", "lifeTime": 1, "graphicPositionOffset": [0, 2, 0]},
        "net_puff": {"graphicPath": "Vfx/Stun", "lifeTime": 1, "graphicPositionOffset": [0, 2, 0], "useNetwork": true},
        "attach": {"graphicPath": "Vfx/Stun", "lifeTime": -1, "controllerPath": "AttachVfxHandler",
                   "attachBoneName": "Head"},
        "net_attach": {"graphicPath": "Vfx/Stun", "lifeTime": -1, "controllerPath": "AttachVfxHandler",
                       "attachBoneName": "Head", "useNetwork": true},
        "follow": {"graphicPath": "Vfx/Stun", "lifeTime": -1, "controllerPath": "FollowVfxHandler",
                   "attachBoneName": "Head"},
        "net_follow": {"graphicPath": "Vfx/Stun", "lifeTime": -1, "controllerPath": "FollowVfxHandler",
                       "attachBoneName": "Head", "useNetwork": true},
        "boneless": {"graphicPath": "Vfx/Stun", "lifeTime": -1, "controllerPath": "AttachVfxHandler",
                     "attachBoneName": "Third arm", "useNetwork": true}},
    "CoreGameplay/Configs/SfxDatas": {"bang": {"path": "Sfx/Shoot", "lifetime": 1000}}})";

// The fixture is the rig itself, so tests call its methods directly. Both bases have a `Run`, and
// the name would be ambiguous without the using-declaration.
class ArenaEffects : public ArenaRig, public testing::Test {
public:
    ArenaEffects() : ArenaRig({.files = {{"content/Effects under test.json", effectRecords}}}) {}
    using ArenaRig::Run;

    /// The handler, if it is created in the poster's app.
    static Ref<IArenaVfxHandler> Show(std::string id, ArenaEntity* anchor = nullptr) {
        // The callback writes to this local variable, so it has to be called before `Post`
        // returns. If no handler is created in this app, the reference stays empty. It also
        // becomes empty once the handler is gone, which tests use to see its end.
        Ref<IArenaVfxHandler> created;
        Post(CoreGameplayEventID::ShowGameVfx,
             ShowVfxData{.vfxId = std::move(id),
                         .position = {1, 0, 3},
                         .attachTarget = anchor,
                         .createdVfxHandler = [&](IArenaVfxHandler& handler) { created = &handler; }});
        return created;
    }
    static std::vector<VfxGraphic*> Graphics(Client& client) {
        return client.On([] { return FindAll<VfxGraphic>(true); });
    }
    // Reads the labels of the first client, in the order in which their events were posted.
    std::vector<WorldLabel*> Numbers() {
        std::vector<WorldLabel*> labels;
        for (auto* number : client.On([] { return FindAll<WorldEventText>(); })) labels.push_back(number->text.Get());
        return labels;
    }

    // Members are set up in this order after the rig, so the hero already exists when the client
    // joins.
    ArenaHero& hero = Hero();
    Client& client = Join();
};

} // namespace

// A local effect is created by the clients themselves, so the server gets no handler and a
// latecomer sees nothing. A networked one has its handler on the server and reaches latecomers
// too.
TEST_F(ArenaEffects, ReachEveryClientAndLateJoinersOnlyWhenNetworked) {
    for (const bool isNetworked : {false, true}) {
        SCOPED_TRACE(isNetworked);
        const Ref<IArenaVfxHandler> handler = Show(isNetworked ? "net_puff" : "puff");
        EXPECT_EQ(static_cast<bool>(handler), isNetworked);
        Client& late = Join();
        ASSERT_EQ(Graphics(client).size(), 1u);
        EXPECT_EQ(Graphics(client)[0]->GetObject().Children().size(), 1u);
        // The posted position (1, 0, 3) plus the record's offset (0, 2, 0).
        EXPECT_EQ(Graphics(client)[0]->Model()->GetTransform().Position(), glm::vec3(1, 2, 3));
        ASSERT_EQ(Graphics(late).size(), isNetworked ? 1u : 0u);
        // The server keeps the handler of a networked effect but loads no model for it.
        EXPECT_TRUE(!isNetworked || (Graphics(late)[0]->Model() && !handler->Model()));
        Run(0.7);
        EXPECT_TRUE(Graphics(client).empty() && Graphics(late).empty() && !handler);
    }
    EXPECT_EQ(Mistakes(), "");
}

// With the delay, the client hears of the graphic more than once. Loading it again would destroy
// the first model and play the burst anew, so the reference to that model must outlive the next
// half second.
TEST_F(ArenaEffects, ANetworkedBurstPlaysOnceThoughItsGraphicIsToldTwice) {
    wires->delay = 0.1;
    Show("net_puff");
    Run(0.25);
    const Ref<SceneObject> first = Graphics(client).at(0)->Model();
    ASSERT_TRUE(first);
    Run(0.5);
    EXPECT_TRUE(first);
}

// A client may show a local effect, but posting a networked one, an empty id or a sound there does
// nothing. The refusals are silent, as the empty `Mistakes()` shows.
TEST_F(ArenaEffects, AClientShowsOnlyItsOwnLocalEffects) {
    client.On([] {
        EXPECT_FALSE(Show("net_puff") || Show(""));
        EXPECT_TRUE(Show("puff"));
        Post(CoreGameplayEventID::PlayGameSfx, PlaySfxData{.sfxId = "bang"});
    });
    Settle();
    EXPECT_EQ(Graphics(client).size(), 1u);
    EXPECT_FALSE(client.On([] { return FindFirst<DefaultSfxHandler>(); }));
    EXPECT_EQ(Mistakes(), "");
}

TEST_F(ArenaEffects, StickToTheirAnchorHideWithItAndEndWithItsDeath) {
    // The client's own hero stands well away from the anchors, so that a bush can hide them from
    // its player.
    hero.SetPosition({20, 0, 0});
    client.Play(hero);
    for (const std::string id : {"attach", "net_attach", "follow", "net_follow", "boneless"}) {
        SCOPED_TRACE(id);
        ArenaHero& anchor = Hero(glm::vec3(0, 0, 5));
        Settle();
        Show(id, &anchor);
        // Moved after the effect is shown, so that a graphic that took its place just once would
        // be left behind.
        anchor.SetPosition({4, 0, 5});
        Settle();

        const VfxGraphic& graphic = *Graphics(client).at(0);
        const ArenaHero& mirror = *client.Mirror(anchor);
        // The local "follow" keeps to the graphic holder although its record names a bone, and
        // "boneless" falls back to the same holder. The other three find the head.
        const SceneObject* place =
            id == "follow" || id == "boneless" ? mirror.GraphicHolder() : mirror.FindModelBone("Head");
        EXPECT_LT(glm::distance(graphic.GetTransform().Position(), place->GetTransform().Position()), 0.05f);
        // The attaching kinds become children of their place. The following ones keep another
        // parent and copy the position, hence the small tolerance above.
        EXPECT_EQ(graphic.GetObject().Parent() == place, !id.ends_with("follow"));

        anchor.BushVision()->EnterBush();
        Settle();
        // Hiding switches off the model and keeps the graphic, so it can come back when the anchor
        // leaves the bush.
        EXPECT_FALSE(graphic.Model()->IsActiveSelf());
        anchor.BushVision()->ExitBush();
        Settle();
        EXPECT_TRUE(graphic.Model()->IsActive());

        // The anchor's death ends the effect, so the next id finds its own graphic at index 0.
        Hit(anchor, 1e6f);
        Settle();
        EXPECT_TRUE(Graphics(client).empty());
    }
    EXPECT_EQ(Mistakes(), "");
}

// Effect and bush both come before the client joins, so it has to work out the parent and the
// hidden state from what it receives on arrival.
TEST_F(ArenaEffects, ALateJoinerFindsAnEffectOnAHiddenHeroHidden) {
    const Ref<IArenaVfxHandler> handler = Show("net_attach", &hero);
    hero.BushVision()->EnterBush();
    Client& late = Join();
    const VfxGraphic& graphic = *Graphics(late).at(0);
    // Looks the bone up anew on each call, because the reload below replaces the model and its
    // bones.
    const auto isOnHead = [&] { return graphic.GetObject().Parent() == late.Mirror(hero)->FindModelBone("Head"); };
    EXPECT_TRUE(isOnHead());
    EXPECT_FALSE(graphic.Model()->IsActive());
    // The old head disappears with the old model. The effect must survive that and move to the
    // head of the new one.
    Start(hero.LoadGraphic("BuNhin", "", 0, {}, {1, 0, 0, 0}));
    Settle();
    ASSERT_EQ(Graphics(late).size(), 1u);
    EXPECT_TRUE(isOnHead());

    // A despawn without `Hide` takes the holder off the anchor, too.
    network->Despawn(dynamic_cast<NetworkComponent&>(*handler));
    Settle();
    EXPECT_TRUE(Graphics(late).empty());
}

// `Hide` comes right after `Show`, while the graphic is still loading. The load must not put a
// model into the scene afterwards, and a second `Hide` must do no harm. Tried with a local effect
// on the client and a networked one on the server.
TEST_F(ArenaEffects, EndingWhileTheGraphicLoadsLeavesNothingAndMayBeRepeated) {
    const auto hideTwice = [](const Ref<IArenaVfxHandler>& handler) {
        handler->Hide();
        handler->Hide();
    };
    client.On(hero, [&](ArenaHero& mirror) { hideTwice(Show("attach", &mirror)); });
    hideTwice(Show("net_attach", &hero));
    Settle();
    EXPECT_TRUE(Graphics(client).empty());
    EXPECT_FALSE(client.On([] { return FindFirst<ParticleSystem>(true); }));
    // The anchor dies after its effects have ended, and must not stumble over them.
    Hit(hero, 1e6f);
    Settle();
    EXPECT_EQ(Mistakes(), "");
}

// The record's lifetime of 1000 is in milliseconds: the sound is still there after 0.9 s and gone
// at 1.15 s. The anchor moves after the post, so x = 3 shows that the sound follows it.
TEST_F(ArenaEffects, ASoundMovesWithItsAnchorForItsLifetime) {
    Post(CoreGameplayEventID::PlayGameSfx, PlaySfxData{.sfxId = "bang", .attachTarget = &hero});
    hero.SetPosition({3, 0, 0});
    Run(0.9);
    const Ref<DefaultSfxHandler> sound = client.On([] { return FindFirst<DefaultSfxHandler>(); });
    ASSERT_TRUE(sound);
    EXPECT_NEAR(sound->GetTransform().Position().x, 3, 0.01);
    Run(0.25);
    EXPECT_FALSE(sound || FindFirst<DefaultSfxHandler>());
    EXPECT_EQ(Mistakes(), "");
}

TEST_F(ArenaEffects, NumbersTellCritsMissesAndHealsAndArcAway) {
    Post(CoreGameplayEventID::EntityTakeDamage, TakeDamageData{nullptr, &hero, 250.7f, true});
    // Marked as both a crit and a miss: the miss wins, in text and in colour.
    Post(CoreGameplayEventID::EntityTakeDamage, TakeDamageData{nullptr, &hero, 10, true, true});
    Heal(hero, 33.2f);
    Run(0.5);
    const std::vector<WorldLabel*> numbers = Numbers();
    const auto& service = *client.On([] { return FindFirst<CoreGameplayEventTextService>(); });
    ASSERT_EQ(numbers.size(), 3u);
    // Fractions are cut off and not rounded, so 250.7 reads 250.
    EXPECT_TRUE(numbers[0]->text == "<sprite=0> 250" && numbers[0]->color == service.damageColor);
    EXPECT_TRUE(numbers[1]->text == "Missed" && numbers[1]->color == service.missedColor);
    EXPECT_TRUE(numbers[2]->text == "33" && numbers[2]->color == service.healColor);

    // At 1.1 s the numbers have almost finished: out to one side, down at 0.5 and faded to
    // nothing. They have to exist still, as their labels are read through the pointers from
    // before. At 1.3 s they are gone.
    Run(0.6);
    for (const WorldLabel* number : numbers) {
        const glm::vec3 end = number->GetTransform().Position();
        EXPECT_NEAR(std::abs(end.x), 1.2, 0.5) << "beside the hero";
        EXPECT_NEAR(end.y, 0.5, 0.01);
        EXPECT_NEAR(number->color.a, 0, 0.01);
    }
    Run(0.2);
    EXPECT_TRUE(Numbers().empty());
}

TEST_F(ArenaEffects, NumbersAreReusedAndNeverGiveAwayAHeroInABush) {
    // Posts on the client with its own mirror as the target, so that nothing but the client's text
    // service decides whether a number appears.
    const auto post = [&](int count) {
        client.On(hero, [&](ArenaHero& mirror) {
            for (int i = 0; i < count; ++i)
                Post(CoreGameplayEventID::TextServiceShowHeal, WorldEventTextData{{}, "1", &mirror});
        });
    };
    const auto copies = [&] {
        return client.On([] { return FindFirst<CoreGameplayEventTextService>()->textHolder->Children().size(); });
    };
    hero.BushVision()->EnterBush();
    Settle();
    post(5);
    EXPECT_TRUE(Numbers().empty());
    // The holder still has its one child, so no label was made for the hidden hero.
    EXPECT_EQ(copies(), 1u);

    // The hero stays in the bush but is revealed for longer than the rest of the test takes.
    hero.BushVision()->TemporaryRevealedAll(5);
    Settle();
    post(210);
    EXPECT_EQ(Numbers().size(), 210u);
    Run(1.2);
    // When the 210 numbers are done, the holder keeps 200 children for reuse and lets the surplus
    // go.
    EXPECT_EQ(copies(), 200u);
    EXPECT_EQ(Mistakes(), "");
}

// Helpers of effect templates

TEST(ArenaEffectHelpers, AnElectricLineJittersBetweenFixedEnds) {
    AppRig rig;
    SceneObject& from = SceneObject::Create("From");
    SceneObject& to = SceneObject::Create("To");
    to.GetTransform().SetPosition({2, 0, 0});
    auto& line = from.AddComponent<LineRenderer>();
    auto& connector = from.AddComponent<ElectricConnector>();
    connector.lineRenderer = &line;
    connector.randomBoundary = 0.2f;
    // The ends lie 2 apart on the x axis, so five points without jitter would be at 0, 0.5, 1, 1.5
    // and 2.
    connector.SetConnectors(&from, &to);
    rig.app.GetLoop().RunFrame(0.03);

    const std::vector<glm::vec3> first = line.points;
    ASSERT_EQ(first.size(), 5u);
    for (int i = 0; i < 5; ++i) {
        const glm::vec3 stray = glm::abs(first[i] - glm::vec3(0.5 * i, 0, 0));
        // Index 0 and 4 are the ends and must be exact. The three between may stray up to
        // `randomBoundary` along each axis.
        EXPECT_LE(std::max({stray.x, stray.y, stray.z}), i % 4 == 0 ? 0 : 0.2f) << i;
    }
    EXPECT_FLOAT_EQ(line.GetMaterial().Vector("_MainTex_Scale").x, 0.8f);
    // The line does not change with every frame: another 0.03 s leaves it alone, while 0.1 s more
    // bring a new shape.
    rig.app.GetLoop().RunFrame(0.03);
    EXPECT_EQ(line.points, first);
    rig.Run(0.1);
    EXPECT_NE(line.points, first);
}

TEST(ArenaEffectHelpers, OnlyTheExtendedBoltFiresWhenItIsSwitchedOff) {
    AppRig rig;
    for (const bool isExtended : {false, true}) {
        SceneObject& object = SceneObject::Create("Bolt");
        SceneObject& target = SceneObject::Create("Target");
        target.GetTransform().SetPosition({0, 0, 4});
        auto& line = object.AddComponent<LineRenderer>();
        auto& controller = object.AddComponent<LightningBoltScriptController>();
        // The extended script derives from `LightningBolt`, so the controller drives either
        // through the same pointer.
        controller.boltScript =
            isExtended ? &object.AddComponent<LightningBoltScriptExtended>() : &object.AddComponent<LightningBolt>();
        controller.SetConnectors(&object, &target);
        rig.app.GetLoop().RunFrame(0.03);
        const std::vector<glm::vec3> bolt = line.points;
        EXPECT_EQ(bolt.back(), glm::vec3(0, 0, 4));
        object.SetActive(false);
        // Switched off, the plain bolt clears its line. The extended one leaves a new bolt in it,
        // different from the last.
        EXPECT_NE(line.points, bolt);
        EXPECT_EQ(line.points.empty(), !isExtended);
    }
}

// One object carries all the helpers, and the two runs add up to 2.2 s.
TEST(ArenaEffectHelpers, AnEffectSpinsFeedsItsMaterialAndStartsItsSecondStage) {
    AppRig rig;
    SceneObject& effect = SceneObject::Create("Effect");
    SceneObject& stage = SceneObject::Create("Stage", {.parent = &effect, .isActive = false});
    const auto& particles = effect.AddComponent<ParticleSystem>();
    effect.AddComponent<Rotate>().angleOverTime = {0, 30, 0};
    effect.AddComponent<RangeLemonDieVfx>().dieVfx2 = &stage;
    auto& material = effect.AddComponent<SharedMaterial>();
    rig.Run(1.8);
    // The second stage waits: it is still off at 1.8 s and on by 2.2 s, when the component that
    // started it has removed itself.
    EXPECT_FALSE(stage.IsActive());

    // Set while the effect is running, so the value has to be passed on to the particles' material
    // in later frames and not just at the start.
    material.offU = 0.25f;
    rig.Run(0.4);
    EXPECT_TRUE(stage.IsActive() && !effect.GetComponent<RangeLemonDieVfx>());
    // 30 degrees a second for 2.2 s make 66.
    EXPECT_NEAR(Rotation::YawOf(effect.GetTransform().Forward()), 66, 1);
    EXPECT_EQ(particles.GetMaterial().Vector("_MainTex_Offset").x, 0.25f);
}
