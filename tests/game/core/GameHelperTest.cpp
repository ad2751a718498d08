/*
 * Checks id lookups, random rolls, label lookups and the frame choice of UVAnimation. The lookups
 * are plain calls, while the rolls run under an App with a fixed seed. The animation test puts
 * Animator, UVAnimation and FigurePart on one object: a number set on the animator passes through
 * UVAnimation during a frame and ends up as an offset in the renderer's material.
 */
#include "game/core/GameHelper.h"
#include "engine/animation/Animator.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/models/Figure.h"
#include "game/core/GameItemHelper.h"
#include "game/core/GameItemIDHelper.h"
#include "game/core/MathHelper.h"
#include "game/core/UVAnimation.h"

using namespace game;

namespace {

TEST(GameItemIDHelper, KnowsIdsByTheirFirstDigits) {
    using IDType = GameItemIDHelper::IDType;
    struct Case {
        std::string id;
        IDType type;
        TypeResource resource;
    };
    // The length matters as well as the leading digits: 500001 is an enemy, but 50001, one digit
    // shorter, stays Undefined.
    const Case cases[] = {
        {"101001", IDType::Hero, TypeResource::Hero},           {"270001", IDType::Weapon, TypeResource::Equipment},
        {"210001", IDType::Backpack, TypeResource::Equipment},  {"260001", IDType::Hat, TypeResource::Equipment},
        {"300001", IDType::Material, TypeResource::NormalItem}, {"500001", IDType::Enemies, TypeResource::Hero},
        {"730001", IDType::Chest, TypeResource::NormalItem},    {"720001", IDType::Box, TypeResource::NormalItem},
        {"800001", IDType::Package, TypeResource::NormalItem},  {"50001", IDType::Undefined, TypeResource::None},
        {"600001", IDType::Undefined, TypeResource::None},      {"", IDType::Undefined, TypeResource::None},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(GameItemIDHelper::GetIDType(each.id), each.type) << each.id;
        EXPECT_EQ(GameItemIDHelper::GetTypeResourceOfItem(each.id), each.resource) << each.id;
    }
    EXPECT_TRUE(GameItemIDHelper::IsEquipmentId(270001));
    // An enemy id has a known type and a resource, yet doesn't count as a game item.
    EXPECT_FALSE(GameItemIDHelper::IsGameItemId("500001"));
    // Empty text gives -1, but text with anything after the digits throws.
    EXPECT_EQ(GameItemIDHelper::ConvertFromString(""), -1);
    EXPECT_THROW(GameItemIDHelper::ConvertFromString("1x"), std::invalid_argument);
    EXPECT_TRUE(GameItemHelper::CheckIfItemId("7"));
}

TEST(GameHelper, RollsOfOneMomentDiffer) {
    engine::App app{{.virtualTime = true}};
    // The fixed seed makes the counts repeatable. For 1000 rolls at 30 percent the standard
    // deviation is about 14.5, so a tolerance of 60 leaves some four deviations of room.
    engine::Random::Seed(5);
    int hits = 0;
    for (int i = 0; i < 1000; i++) hits += GameHelper::Chance(30);
    EXPECT_NEAR(hits, 300, 60);

    int never = 0;
    // Adds up hits at 0 percent and misses at 100 percent, so a single wrong roll makes the sum
    // positive.
    for (int i = 0; i < 1000; i++) never += GameHelper::Chance(0) + MathHelper::Chance(0) + !MathHelper::Chance(100);
    EXPECT_EQ(never, 0);

    std::array<int, 3> picked{};
    // The weights sum to 4, so index 0 should come up in 1000 * 1 / 4 = 250 rolls and index 1,
    // with weight 0, in none.
    const float weights[] = {1, 0, 3};
    for (int i = 0; i < 1000; i++) picked.at(GameHelper::ChooseRandom(weights))++;
    EXPECT_NEAR(picked[0], 250, 60);
    EXPECT_EQ(picked[1], 0);
    // With nothing to choose from, the result is -1, which callers must not use as an index.
    EXPECT_EQ(GameHelper::ChooseRandom({}), -1);
}

TEST(GameHelper, FindsScriptValuesWhateverTheBlanks) {
    const std::vector<AdditionalKeyValue> values{{"Slow Time", "1"}, {"slow  time", "2"}};
    EXPECT_EQ(GameHelper::GetDataValueByName("slowtime", values), "2");
    try {
        GameHelper::GetDataValueByName("slow down", values);
        // Reached only if nothing was thrown. The try block stands in for EXPECT_THROW because the
        // message is checked too; it quotes the label as asked for, blanks included.
        ADD_FAILURE();
    } catch (const std::invalid_argument& error) {
        EXPECT_STREQ(error.what(), "Cannot find data for label: slow down");
    }
}

TEST(UVAnimation, ShowsTheFrameThatTheAnimatorNames) {
    engine::App app{{.virtualTime = true}};
    engine::AnimatorController controller;
    controller.numbers["face"] = 0;
    auto& object = engine::SceneObject::Create("Face");
    auto& animator = object.AddComponent<engine::Animator>();
    animator.SetController(&controller);
    auto& animation = object.AddComponent<UVAnimation>();
    auto& renderer = object.AddComponent<engine::FigurePart>();
    animation.customProperties = {"face"};
    animation.skinnedMeshRenderer = &renderer;
    animation.listOffset = {{0, 0}, {0.25f, 0}, {0.5f, 0}};
    auto offsetAt = [&](float value) {
        animator.SetNumber("face", value);
        app.GetLoop().RunFrame(0.02);
        return renderer.GetMaterial().Number("_BaseMap_X");
    };
    // The order of these checks matters, since an unusable value keeps the last offset. 2.0004 is
    // near enough to 2 to pick the third entry; 1.3 is no frame and 3 lies past the list, so both
    // stay at 0.5. Only 1 moves it, to 0.25.
    EXPECT_EQ(offsetAt(2.0004f), 0.5f);
    EXPECT_EQ(offsetAt(1.3f), 0.5f);
    EXPECT_EQ(offsetAt(3), 0.5f);
    EXPECT_EQ(offsetAt(1), 0.25f);
}

} // namespace
