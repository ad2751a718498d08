#include "engine/assets/Assets.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsBody.h"
#include "game/combat/core/units/AnimationControllers.h"
#include "game/combat/core/units/CharacterFusion.h"
#include "game/combat/core/units/SlotManagers.h"
#include "tests/game/combat/units/UnitRig.h"

using namespace game;

TEST(Model, OffersThePartsOfItsFigureByName) {
    UnitRig battle;
    auto unit = battle.Dummy({0, 0, 0});
    EXPECT_EQ(&unit->GetWeaponHolder("WeaponHolder_R"), unit->FindBone("WeaponHolder_R"));
    EXPECT_EQ(&unit->GetWeaponHolder("Tentacle"), &unit->DefaultWeaponHolder());
    EXPECT_NE(unit->BodyPartManager()->GetBodyPart("Head"), nullptr);
    EXPECT_NE(unit->GraphicPartManager()->GetGraphicPart("Body"), nullptr);
}

TEST(Model, ListedSlotsNeedUniqueNames) {
    AppRig rig;
    auto& model = engine::SceneObject::Create("Model");
    auto& first = engine::SceneObject::Create("First", {.parent = &model});
    auto& second = engine::SceneObject::Create("Second", {.parent = &model});
    auto& bones = model.AddComponent<MonsterBoneManager>();
    bones.externalBones = {{"Jaw_L", &first}};
    EXPECT_EQ(bones.GetBone("Jaw_L"), &first);
    EXPECT_EQ(bones.GetBone("Jaw_R"), nullptr);

    auto& parts = model.AddComponent<ChampionBodyPartManager>();
    parts.externalParts = {{ExternalBodyParts::Sword, &first}, {ExternalBodyParts::Sword, &second}};
    EXPECT_THROW(parts.InitParts(), std::invalid_argument);
    EXPECT_EQ(parts.GetBodyPart("Sword"), &first);
    parts.TurnOffPart(ExternalBodyParts::Sword);
    EXPECT_EQ(std::pair(first.IsActive(), second.IsActive()), std::pair(false, true));
}

TEST(Model, TheLatestRequestWinsOverASlowerLoad) {
    UnitRig battle;
    auto unit = battle.Dummy({0, 0, 0});
    unit->ChangeModel("BuNhin_00"); // takes a frame
    unit->ChangeModel("HoaMai_00"); // is cached
    battle.Run(0.1);
    EXPECT_EQ(unit->CurrentModel()->Name(), "HoaMai_00");
    EXPECT_EQ(unit->GraphicHolder().GetAllInChildren<BaseBoneManager>().size(), 1u);
}

TEST(Model, AnimationsSetTheirSpeedAndAStopEndsTheWalkBlend) {
    UnitRig battle;
    auto unit = battle.Dummy({0, 0, 0});
    unit->PlayAnimation("attack", 1.5f);
    unit->AnimationController()->SetFloatAnimator(moveXId, 0.5f);
    unit->PlayStopMoveAnimation();
    battle.Frame(0.02);
    EXPECT_EQ(unit->Animator()->CurrentState(), "attack");
    EXPECT_EQ(unit->Animator()->Number("attack_speed"), 1.5f);
    EXPECT_EQ(unit->Animator()->Number(moveXId), 0);
}

TEST(Model, ClipsThatCannotBeLoadedAreLeftOutAndTheOthersReplaceTheirStates) {
    UnitRig battle;
    const std::vector<GraphicObject::StateClipPath> paths{
        {"idle", ""}, {"hit", "Clips/Missing"}, {"attack", "Clips/Endless"}};
    auto loaded = battle.Wait(GraphicObject::LoadAnimationClips(paths));
    ASSERT_EQ(loaded.size(), 1u);
    EXPECT_EQ(loaded[0].state, "attack");

    auto unit = battle.Dummy({0, 0, 0});
    battle.Wait(unit->LoadAnimations(paths));
    battle.Run(0.02);
    unit->PlayAnimation("attack");
    battle.Run(3);
    EXPECT_EQ(unit->Animator()->CurrentState(), "attack");
}

TEST(CollisionDetector, ReportsOnlyOtherDetectors) {
    struct Toucher : CollisionDetectorCallback {
        std::vector<CollisionDetectorCallback*> touched;
        void TriggerEnterWith(CollisionDetector& other) override { touched.push_back(other.ColliderCallback()); }
    };
    AppRig rig;
    auto make = [](bool hasDetector) {
        auto& object = engine::SceneObject::Create("Toucher");
        object.AddComponent<engine::PhysicsBody>();
        object.AddComponent<engine::SphereCollider>().SetTrigger(true);
        auto* toucher = &object.AddComponent<Toucher>();
        if (hasDetector) object.AddComponent<CollisionDetector>().actor = toucher;
        return toucher;
    };
    Toucher* one = make(true);
    Toucher* other = make(true);
    make(false);
    rig.Run(0.2);
    EXPECT_EQ(one->touched, std::vector<CollisionDetectorCallback*>{other});
    EXPECT_EQ(other->touched, std::vector<CollisionDetectorCallback*>{one});
}

TEST(FusionLook, ShowsTheBaseColoursOnAllPartsAndLeavesTheSharedDescriptionsAlone) {
    struct Skin : engine::Renderer {
        void Draw(engine::WorldCanvas&, engine::ViewPass) override {}
    };
    AppRig rig;
    auto& model = engine::SceneObject::Create("Model");
    auto& controller = model.AddComponent<CharacterFusionController>();
    auto& horn = model.AddComponent<CharacterHornFusionPart>();
    horn.graphicHolder = horn.meshFilter = &engine::SceneObject::Create("Horn", {.parent = &model});
    controller.hornPart = &horn;
    for (auto* part : {&controller.headPart, &controller.bodyPart, &controller.handPart, &controller.legPart}) {
        *part = &model.AddComponent<CharacterFusionPart>();
    }
    for (auto* part : model.GetComponents<CharacterFusionPart>()) part->partRenderer = &model.AddComponent<Skin>();

    const engine::Color red = engine::Rgb(0xFF0000), blue = engine::Rgb(0x0000FF);
    CharacterHeadHornPartData head;
    head.HornMesh = &engine::SceneObject::Create("Antler");
    head.RotationOffset = {0, 90, 0};
    CharacterFusionPartData limb;
    limb.SkinColor1 = blue;
    limb.RimPower = 3;
    for (int time = 0; time < 2; ++time) controller.ApplyFusionData({red, red, &limb, &limb, &head, &limb});
    rig.Run(0.1);

    for (auto* skin : model.GetComponents<Skin>()) EXPECT_EQ(skin->GetMaterial().ColorOf("_Skincolor1", {}), red);
    EXPECT_EQ(controller.legPart->partRenderer->GetMaterial().Number("Rim_Power"), 3);
    EXPECT_EQ(limb.SkinColor1, blue);
    EXPECT_EQ(horn.meshFilter->Children().size(), 1u);
    EXPECT_NEAR(horn.graphicHolder->GetTransform().Forward().x, 1, 0.001);
}

TEST(FusionLook, LoadsThePartsThatExist) {
    BattleRig battle(R"({"Fusion": {"Head": {"class": "CharacterHeadHornPartData", "RimPower": 2},
                                    "Limb": {"class": "CharacterFusionPartData"}}})");
    auto& hero = dynamic_cast<ChampionCharacter&>(*battle.Hero());
    const FusionLoadedData loaded = battle.Wait(hero.LoadFusionData({"Fusion/Head", "Fusion/Limb", "Fusion/None", ""}));
    EXPECT_EQ(loaded.headHornPart->RimPower, 2);
    EXPECT_TRUE(loaded.bodyPart);
    EXPECT_FALSE(loaded.handPart || loaded.legPart);
}
