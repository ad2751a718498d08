// The camera, the bars above heads, and the widgets of the match's windows.
#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Picture.h"
#include "engine/ui/UiRect.h"
#include "game/arena/entities/components/CharacterAttributeController.h"
#include "game/arena/world/camera/PvpGameplayCameraController.h"
#include "game/arena/world/overhead/ArenaCharacterHeadUI.h"
#include "game/arena/world/overhead/BarHandlers.h"
#include "game/arena/world/props/LevelCrateProp.h"
#include "game/arena/world/widgets/Character3DRenderer.h"
#include "game/arena/world/widgets/MatchWidgets.h"
#include "game/combat/core/units/SlotManagers.h"
#include "tests/AppRig.h"
#include "tests/game/arena/MatchRig.h"
#include "tests/game/arena/abilities/AttackRig.h"

using namespace arena;
using namespace engine;

namespace {

// Takes the server's entity and answers with the bars that the client has over its own mirror of
// it. Both lookups are dereferenced unchecked, so the client must already have the mirror and its
// bars when this is called.
ArenaCharacterHeadUI& HeadOf(ArenaRig::Client& client, const ArenaEntity& entity) {
    return *ArenaCharacterHeadUI::Of(*client.Mirror(entity));
}

} // namespace

// The loop is stepped by hand with chosen frame lengths, because the expected positions depend on
// how long each frame lasts.
TEST(ArenaCamera, ZoomsInAndClosesOnItsTarget) {
    AppRig rig;
    auto& controller = SceneObject::Create("Rig").AddComponent<PvpGameplayCameraController>();
    auto& camera = SceneObject::Create("Eye", {.isActive = false}).AddComponent<Camera>();
    // The empty first slot must be skipped, and the second camera must be sized although its
    // object is inactive.
    controller.controllingCameras = {nullptr, &camera};
    SceneObject& fighter = SceneObject::Create("Fighter");
    fighter.GetTransform().SetPosition({6, 0, 0});

    controller.FocusTarget(&fighter, true);
    rig.app.GetLoop().RunFrame(1.0 / 60);
    // One frame of 1/60 s covers 1 of the 6 units to the fighter. The next frame is twelve times
    // as long and must land exactly on 6, so a long frame may not overshoot.
    EXPECT_NEAR(controller.GetTransform().Position().x, 1, 1e-3);
    EXPECT_GT(camera.orthographicSize, 12);
    rig.app.GetLoop().RunFrame(0.2);
    EXPECT_EQ(controller.GetTransform().Position().x, 6);
    // The zoom takes longer than the move: the size is still above 12 after the first frame and
    // needs these further frames to reach 6 exactly.
    rig.Run(0.2);
    EXPECT_EQ(camera.orthographicSize, 6);

    controller.focusSize = 8;
    // With false as its second argument the new size applies at once, so no frame is run before
    // the check. A null target must be accepted.
    controller.FocusTarget(nullptr, false);
    EXPECT_EQ(camera.orthographicSize, 8);

    // The picture is wider than it is high, so the size shrinks by its proportions: 8 * 90 / 160 =
    // 4.5.
    camera.SetTarget(std::make_shared<Picture>(PixelSize{160, 90}));
    rig.app.GetLoop().RunFrame(0.2);
    EXPECT_EQ(camera.orthographicSize, 4.5f) << "a wide window must not see more ground than an upright one";
}

TEST(ArenaCamera, TheEarsStayOnTheLocalHero) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero(glm::vec3(4, 0, 0));
    ArenaRig::Client& client = rig.Join();
    // The listener is created before the client plays the hero, so that it is there when the hero
    // becomes the local one.
    const auto* ears =
        client.On([] { return &SceneObject::Create("Ears").AddComponent<PvpGameplayAudioListenerController>(); });
    client.Play(hero);
    // Announcing a null hero must neither fail nor pull the ears away: they are still expected at
    // the x of 4 where the hero stands.
    client.On([] { Post(CoreGameplayEventID::OnSetLocalHero, static_cast<ArenaHero*>(nullptr)); });
    rig.Frame();
    EXPECT_NEAR(ears->GetTransform().Position().x, 4, 0.01);
}

TEST(ArenaBars, ShowHitPointsAndShieldAlsoToLateJoiners) {
    // Both fill and shieldEnd are shares of the whole bar. The shield's stretch begins where the
    // hit points end, which is why fill is compared twice below.
    struct Case {
        float hp, shield, fill, shieldEnd;
        int marks;
        const char* text;
    };
    ArenaRig rig;
    ArenaRig::Client& early = rig.Join();
    ArenaHero& hero = rig.Hero();
    // The first two cases are shares of 1000: 599.2 fills 0.5992 and reads 600, rounded up, and
    // 600 with a shield of 200 ends at 0.8. In the third, 900 + 300 = 1200 exceeds that, so the
    // sum becomes the whole bar: 900 / 1200 = 0.75, the shield ends at 1, and there is a sixth
    // mark.
    for (const Case& expected :
         {Case{599.2f, 0, 0.5992f, 0.5992f, 5, "600"}, Case{600, 200, 0.6f, 0.8f, 5, "<sprite=5>600"},
          Case{900, 300, 0.75f, 1, 6, "<sprite=5>900"}}) {
        SCOPED_TRACE(expected.text);
        hero.GetComponent<CharacterAttributeController>()->SetCurrentHp(expected.hp);
        hero.GetComponent<CharacterAttributeController>()->SetCurrentVirtualHp(expected.shield);
        // A further client joins in each round after both values are set. Its bars cannot rely on
        // having seen the change and must start from the current state, while the early client has
        // to follow the changes.
        for (ArenaRig::Client* client : {&early, &rig.Join()}) {
            const ArenaCharacterHeadUI& head = HeadOf(*client, hero);
            EXPECT_FLOAT_EQ(head.hpBar->Fill(), expected.fill);
            EXPECT_FLOAT_EQ(head.virtualHpBar->Stretch().x, expected.fill);
            EXPECT_FLOAT_EQ(head.virtualHpBar->Stretch().y, expected.shieldEnd);
            EXPECT_EQ(dynamic_cast<HpFillerBar&>(*head.hpBar).MarkCount(), expected.marks);
            EXPECT_EQ(head.textHp->text, expected.text);
        }
    }
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST(ArenaBars, StayPutWhileTheirHeroTurns) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero();
    ArenaRig::Client& client = rig.Join();
    ArenaCharacterHeadUI& head = HeadOf(client, hero);
    // The offset has a z part on purpose. If the bars turned with the hero, a yaw of 90 degrees
    // would swing that 0.3 from z to x and the distance check would fail.
    head.SetPosition({0, 0.5f, 0.3f});
    hero.SetRotation(Rotation::FromYaw(90));
    rig.Settle();
    EXPECT_LT(glm::distance(head.GetTransform().Position(), glm::vec3(0, 0.5f, 0.3f) + head.offset), 0.01f);
    // Facing is checked apart from the position, since bars could stay in place and still turn.
    // Forward must remain +z.
    EXPECT_NEAR(head.GetTransform().Forward().z, 1, 1e-4);
}

TEST(ArenaBars, OnlyAGunHasAMagazineWhichGivesWayToItsReload) {
    AttackRig rig;
    // The two weapons differ in whether they have a magazine. The fencer stands 9 units aside,
    // apart from the gunner.
    ArenaHero& gunner = rig.Hero({.weapon = "201002"});
    ArenaHero& fencer = rig.Hero({.weapon = "201011", .at = {-9, 0, 0}});
    ArenaRig::Client& client = rig.Join();
    const ArenaCharacterHeadUI& head = HeadOf(client, gunner);
    EXPECT_TRUE(head.bulletBar->IsActive());
    EXPECT_FALSE(HeadOf(client, fencer).bulletBar->IsActive());

    // The attack is repeated at each step until the magazine bar hides, so the test needn't know
    // how many shots it holds.
    rig.Until([&] {
        gunner.Attack(AttackRig::ahead);
        return !head.bulletBar->IsActive();
    });
    // The checks come right when the bars change places: the magazine has run empty and the reload
    // has only begun, so both fills are exactly 0.
    EXPECT_EQ(head.bulletBar->Fill(), 0);
    EXPECT_TRUE(head.reloadBar->IsActive());
    EXPECT_EQ(head.reloadBar->Fill(), 0);

    rig.Until([&] { return head.bulletBar->IsActive(); });
    EXPECT_EQ(head.bulletBar->Fill(), 1);
    EXPECT_FALSE(head.reloadBar->IsActive());
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST(ArenaBars, AMatchColoursItsPlayersAndCratesAndFollowsTheLocalHero) {
    MatchRig rig({.seats = {MatchRig::Human(7), MatchRig::Human(8)}});
    MatchRig::Client& client = rig.Join(7);
    rig.Join(8);
    rig.RunUntilPlaying();
    // This is the server's crate. Its hit points are set here, and the run that follows gives them
    // time to reach the clients.
    LevelCrateProp& crate = *FindFirst<LevelCrateProp>();
    crate.SetCurrentHp(0.4f);
    rig.Run(1);

    const auto& colors = *rig.Hero(7).GetComponent<CharacterHpBarHandler>();
    const ArenaHero& own = *client.Hero(7);
    const ArenaHero& rival = *client.Hero(8);
    // Colours depend on who is looking: on the client of player 7, hero 7 is blue and hero 8 red.
    EXPECT_EQ(ArenaCharacterHeadUI::Of(own)->hpBar->filler, colors.blueTeamColor);
    EXPECT_EQ(ArenaCharacterHeadUI::Of(rival)->hpBar->filler, colors.redTeamColor);
    EXPECT_EQ(ArenaCharacterHeadUI::Of(rival)->textUserName->text, "Player 8");
    // Player names are shown as plain text, so tags that a player puts in a name have no effect.
    EXPECT_FALSE(ArenaCharacterHeadUI::Of(rival)->textUserName->hasTags);

    client.On([&] {
        // The client has its own copy of the crate, found by the object's id and the component's
        // index within it.
        const auto& head = *ArenaCharacterHeadUI::Of(*network->Find(crate.ObjectId(), crate.ComponentIndex()));
        // The label rounds up, so 0.4 hit points read as 1 rather than 0, while the bar's fill
        // keeps the exact share.
        EXPECT_EQ(head.textHp->text, "1");
        EXPECT_FLOAT_EQ(head.hpBar->Fill(), 0.4f / crate.MaxHP());
        // The middle of the screen, projected to the ground, must fall on the own hero, which
        // shows that the camera follows it.
        EXPECT_LT(glm::distance(Camera::Main()->ToGround(Screen::minSize / 2.0f), own.Position()), 0.1f);
    });
}

TEST(ArenaWidgets, TellTheFrameRateTheSpectatorsAndANameAsItIs) {
    AppRig rig;
    // The three widgets share this panel and its text, so the order counts: the count of 0 hides
    // the panel, and the banner has to show it again.
    SceneObject& panel = UiRect::Create("Panel", Screen::Create("Screen").GetObject()).GetObject();
    auto& text = panel.AddComponent<Text>();

    auto& counter = panel.AddComponent<SpectatorCountComponent>();
    counter.textCount = &text;
    counter.SetCount(3);
    EXPECT_TRUE(panel.IsActive() && text.text == "3");
    counter.SetCount(0);
    EXPECT_FALSE(panel.IsActive());

    auto& banner = panel.AddComponent<InspectorModePanel>();
    banner.textFollowing = &text;
    // The name carries both a size tag and a format placeholder. It must come through unchanged,
    // neither read as markup nor filled in as an argument.
    banner.Show("<size=300>{0}");
    EXPECT_TRUE(panel.IsActive());
    EXPECT_EQ(WithoutMarkup(text.text), "Following <size=300>{0}");

    panel.AddComponent<FpsDisplayController>().text = &text;
    // 1 / 0.125 = 8 frames a second. The second frame alone would make 16, yet the figure stays at
    // 8, so it does not jump with each frame.
    rig.app.GetLoop().RunFrame(0.125);
    rig.app.GetLoop().RunFrame(0.0625);
    EXPECT_TRUE(text.text.starts_with("FPS: 8 | AVG: ")) << text.text;
}

TEST(ArenaPortrait, ShowsTheLatestHeroWithItsWeaponInOnePicture) {
    // The added content has two weapons that differ in where they go: "cane" names a bone to
    // attach to, "loose" names none.
    ArenaRig rig({.files = {{"content/Portrait.json", R"({
        "CoreGameplay/Configs/CharacterDatas": {
            "knight": {"modelCode": "AnhTuyet", "animatorCode": "Animators/ArthurAnimator"}},
        "CoreGameplay/Configs/EquipmentDatas": {
            "cane": {"graphicCode": "201011", "overrideAnimationSuffix": "_Cane",
                     "additionalDatas": [{"key": "attach_bone", "value": "WeaponHolder_R"}]},
            "loose": {"graphicCode": "201002"}}})"}}});
    ArenaRig::Client& client = rig.Join();
    Character3DRenderer& portrait = *client.On([] {
        return Instantiate(*Assets::Load<SceneObject>("ArenaPvpGameplay/CharacterRenderer"))
            .GetComponent<Character3DRenderer>();
    });
    portrait.renderTextureSize = {32, 32};
    // Only starts the loading and doesn't wait for it, so that a second call can overtake the
    // first.
    const auto show = [&](const char* hero, const char* weapon) {
        client.On([&] { Start(portrait.ShowCharacter(hero, 0, weapon)); });
    };
    // Gives the loading time to finish, then insists on a single model in the holder, which shows
    // that the earlier one was removed.
    const auto shown = [&]() -> SceneObject& {
        rig.Run(0.1);
        EXPECT_EQ(portrait.characterHolder->Children().size(), 1u);
        return *portrait.characterHolder->Children().at(0);
    };
    const auto held = [](SceneObject& hero) {
        return hero.GetComponent<game::BaseBoneManager>()->GetBone("WeaponHolder_R")->Children().size();
    };

    // An empty hero id shows nothing, so there is no picture yet.
    show("", "201002");
    EXPECT_FALSE(portrait.OutputTexture());
    show("101001", "201002");
    const std::shared_ptr<Picture> picture = portrait.OutputTexture();
    // The Ref turns false once its object is destroyed, which is how the replacement of this model
    // is noticed later on.
    const Ref<SceneObject> fox = &shown();
    EXPECT_EQ(held(*fox), 1u);
    const std::size_t foxParts = fox->Children().size();

    // The first model has yet to load, and so comes after the second.
    show("101002", "201002");
    show("101001", "loose");
    // With no bone named, the weapon hangs directly under the hero. That makes one child more than
    // the same hero had with its weapon in the hand.
    EXPECT_EQ(shown().Children().size(), foxParts + 1);
    EXPECT_FALSE(fox);

    const auto showsSword = [&] {
        return shown().GetComponent<game::BaseBodyPartManager>()->GetBodyPart("Sword")->IsActive();
    };
    show("knight", "201002");
    EXPECT_FALSE(showsSword());
    // The hand is counted with the gun and compared with the count for the cane, so other things
    // under that bone don't matter. The cane adds no model there: the hero's own Sword part
    // appears in its place.
    const std::size_t heldWithGun = held(shown());
    show("knight", "cane");
    EXPECT_TRUE(showsSword());
    EXPECT_EQ(held(shown()), heldWithGun - 1);
    // The picture is the same object after all the changes of hero, so whoever displays it can
    // keep it.
    EXPECT_EQ(portrait.OutputTexture(), picture);
}
