/*
 * Puts one thing on show: a model, an effect template or a level. Show is the entry point; it
 * builds a level outright, or gets an object from PutOnStage, hangs a Turntable on it and sets a
 * camera and a floor around it. PrepareAssets has to run first, because the later loads rely on
 * the classes and the asset folder it registers.
 */
#include "tests/yard/Stage.h"

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Lineage.h"
#include "engine/core/App.h"
#include "engine/core/Paths.h"
#include "engine/core/Rotation.h"
#include "engine/core/Time.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/models/Figure.h"
#include "engine/view/Camera.h"
#include "engine/view/Ground.h"
#include "game/content/ContentManager.h"
#include "game/flow/GameClasses.h"
#include "tests/yard/Levels.h"

using namespace engine;

namespace yard {
namespace {

constexpr float cameraPitch = 64; // degrees
constexpr float cameraDistance = 40;

/// Keeps what is shown in motion.
class Turntable : public Component {
public:
    void OnCreated() override {
        // Without a controller nothing is started, so PlayAll may use it unchecked.
        if (Animator* animator = GetComponent<Animator>(); animator && animator->Controller()) Start(PlayAll(animator));
    }
    void OnFrame() override {
        constexpr float turnSpeed = 30; // degrees a second
        // A full turn takes 12 seconds, starting from yaw 180.
        if (GetComponent<Figure>()) GetTransform().SetRotation(Rotation::FromYaw(180 + turnSpeed * IdleTime()));
        if (auto* particles = GetComponent<ParticleSystem>(); particles && !particles->IsAlive()) particles->Play();
    }

private:
    Task<> PlayAll(Ref<Animator> animator) {
        Ref<AnimatorController> controller = animator->Controller();
        for (;;) {
            // Besides the pause between rounds, this wait keeps the endless loop yielding when the
            // lineage has no states at all.
            co_await Delay(2);
            for (const AnimatorController* link : Lineage(*controller)) {
                for (const AnimationState& state : link->states) {
                    animator->Play(state.name);
                    co_await Delay(state.Length() + 0.5);
                }
            }
        }
    }
};

} // namespace

void PrepareAssets() {
    game::AddGameClasses(*classes);
    Assets::AddFolder(Paths::Assets() / "../tests/yard/assets");
    auto& content = SceneObject::Create("Content").AddComponent<game::ContentManager>();
    // Content is initialised by running frames, so this pumps the loop for at most 100 of them, 2
    // seconds of loop time, and then goes on either way.
    for (int frame = 0; frame < 100 && !content.Initialized(); ++frame) App::Current().GetLoop().RunFrame(0.02);
}

Camera& MakeBattleCamera(float metres) {
    SceneObject& eye = SceneObject::Create("Camera");
    glm::quat turn = Rotation::FromEuler({cameraPitch, 0, 0});
    eye.GetTransform().SetPose(turn * glm::vec3(0, 0, -cameraDistance), turn);
    Camera& camera = eye.AddComponent<Camera>();
    // Half the wanted height over the distance is the tangent of half the angle: 10 metres at
    // distance 40 gives 2 * atan(0.125), about 14.25 degrees.
    camera.fieldOfView = 2 * glm::degrees(std::atan(metres / 2 / cameraDistance));
    return camera;
}

SceneObject& PutOnStage(const std::string& path) {
    if (Ref<Model> model = Assets::Load<Model>(path)) {
        SceneObject& object = SceneObject::Create(model->Name());
        // A controller named after the model goes before the standard one.
        auto own = Assets::Load<AnimatorController>("Animators/" + model->Name());
        object.AddComponent<Animator>().SetController(own ? own
                                                          : Assets::Load<AnimatorController>("Animators/Standard"));
        object.AddComponent<Figure>().SetModel(model);
        return object;
    }
    Ref<SceneObject> original = Assets::Load<SceneObject>(path);
    if (!original) throw std::runtime_error(fmt::format("there is no model or template '{}'", path));
    SceneObject& object = Instantiate(*original);
    object.GetTransform().SetPosition({0, 0, 0});
    return object;
}

void Show(const std::string& path) {
    if (const std::optional<int> map = MapAt(path)) {
        LevelStage stage;
        stage.Build(*map);
        stage.LookAt(0.5f);
        return;
    }
    SceneObject& shown = PutOnStage(path);
    shown.AddComponent<Turntable>();
    const Figure* figure = shown.GetComponent<Figure>();
    // Four times the figure's height leaves room for its movements; the lower bound keeps the view
    // at 3.2 metres or more for tiny ones.
    MakeBattleCamera(figure ? 4 * std::max(figure->Height(), 0.8f) : 10);
    SceneObject& floor = SceneObject::Create("Floor");
    floor.GetTransform().SetRotation(Rotation::FromEuler({90, 0, 0}));
    floor.GetTransform().SetLocalScale({14, 14, 1});
    floor.AddComponent<Ground>();
}

} // namespace yard
