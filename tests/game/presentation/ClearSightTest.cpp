#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Rotation.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/models/Figure.h"
#include "engine/models/Solid.h"
#include "engine/view/Camera.h"
#include "engine/view/StickKeys.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/VfxData.h"
#include "tests/game/combat/BattleRig.h"

#include <map>

using namespace engine;
using namespace game;

namespace {

/// A hero on an empty stage, seen as in a battle, whom effects and props hide more or less.
class ClearSight : public testing::Test, protected BattleRig {
protected:
    ClearSight() {
        hero.AddComponent<Figure>().SetModel(Assets::Load<Model>("Models/Figures/HoaMai"));
        const glm::quat turn = Rotation::FromEuler({64, 0, 0});
        SceneObject& eye = SceneObject::Create("Eye");
        eye.GetTransform().SetPose(glm::vec3(0, 0, 0.4f) + turn * glm::vec3(0, 0, -40), turn);
        camera = &eye.AddComponent<Camera>();
        camera->fieldOfView = 2.6f;
        whole = DifferenceOfHero();
    }

    using BattleRig::Run;

    /// The share of her that shows through what covers her.
    float Visible() { return DifferenceOfHero() / whole; }

    SceneObject& hero = SceneObject::Create("Hero");

private:
    /// How much the picture changes when she leaves it.
    float DifferenceOfHero() {
        Draw(with);
        hero.SetActive(false);
        Draw(without);
        hero.SetActive(true);
        float difference = 0;
        for (std::size_t i = 0; i < with.Pixels().size(); ++i) {
            for (int channel : {0, 8, 16}) {
                const auto shown = [&](const Picture& picture) {
                    return static_cast<int>(picture.Pixels()[i] >> channel & 255);
                };
                difference += static_cast<float>(std::abs(shown(with) - shown(without)));
            }
        }
        return difference;
    }
    void Draw(Picture& picture) {
        constexpr glm::vec2 units(160);
        painter.Draw(picture, [&](Canvas& canvas) { camera->Draw(canvas, {0, 0, units.x, units.y}); }, units);
    }

    Ref<Camera> camera;
    Painter painter;
    Picture with{{40, 40}}, without{{40, 40}};
    float whole = 0;
};

TEST_F(ClearSight, NoEffectHidesTheHeroForLongerThanAFlash) {
    constexpr float step = 0.1f, longest = 0.25f;                      // seconds
    std::map<std::pair<std::string, float>, Ref<SceneObject>> effects; // by name and scale
    for (const auto& effect : Assets::LoadFolder<SceneObject>("Vfx")) effects[{effect->Name(), 1}] = effect;
    for (const VfxData* row : ContentManager::Instance()->Storage.VfxDatas.Rows()) {
        const Ref<SceneObject> effect = Assets::Load<SceneObject>(row->Path);
        effects[{effect->Name(), row->ScaleX}] = effect;
    }
    EXPECT_GT(effects.size(), 100u);
    for (const auto& [kind, original] : effects) {
        const auto& [name, scale] = kind;
        SceneObject& effect = Instantiate(*original);
        effect.GetTransform().SetPose({0, 0, scale / 2}, Rotation::FromYaw(180)); // also those that fly ahead meet her
        effect.GetTransform().SetLocalScale(glm::vec3(scale));
        float hidden = 0;
        for (float passed = 0; passed < 1.2f; passed += step) {
            Run(step, step / 2);
            if (Visible() < 0.45f) hidden += step;
        }
        EXPECT_LT(hidden, longest) << name << " at scale " << scale;
        Destroy(&effect);
    }
}

TEST_F(ClearSight, ATreeFadesWhileSomebodyStandsBehindIt) {
    SceneObject& tree = SceneObject::Create("Tree");
    tree.GetTransform().SetPosition({0, 0, -0.8f});
    tree.AddComponent<Solid>().model = Assets::Load<Model>("Models/Props/OrchardTree");
    EXPECT_LT(Visible(), 0.3f);
    for (int frame = 0; frame < 20; ++frame) {
        Run(0.02);
        Visible();
    }
    EXPECT_GT(Visible(), 0.5f);
}

TEST_F(ClearSight, ThePlayersHeroShinesThroughABossThatStandsBeforeIt) {
    SceneObject& boss = SceneObject::Create("Boss");
    boss.GetTransform().SetPosition({0, 0, -0.8f});
    boss.GetTransform().SetLocalScale(glm::vec3(3));
    boss.AddComponent<Figure>().SetModel(Assets::Load<Model>("Models/Figures/SauRieng"));
    EXPECT_LT(Visible(), 0.3f);
    *aimOrigin = &hero;
    EXPECT_GT(Visible(), 0.4f);
}

} // namespace
