/*
 * Builds a small playable level in code and keeps it running. OnCreated sets up the layers, the
 * tree tasks and the shared assets, then the level, the hero, the chasers and the screen, each
 * leaning on those before it. From then on events drive it: a shot takes a bullet from a pool, a
 * spent bullet leaves sparks and goes back, and a fallen chaser is counted and later stands up
 * elsewhere. Chasers are reused, not destroyed, so the raw pointers to them stay good. State and
 * Stuck read the result for tests.
 */
#include "tests/yard/Yard.h"

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/data/Json.h"
#include "engine/effects/Orb.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/models/Figure.h"
#include "engine/models/Item.h"
#include "engine/models/Solid.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/navigation/NavigationSurface.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PhysicsBody.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundSource.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/ui/Image.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Billboard.h"
#include "engine/view/Camera.h"
#include "engine/view/FlatShape.h"
#include "engine/view/Ground.h"
#include "engine/view/StickKeys.h"

#include <fmt/format.h>

using namespace engine;

namespace yard {
namespace {

// BuildLevel writes its walls, pit and gate as plain numbers that fit this size, so the two have
// to change together.
constexpr glm::vec2 yardSize{13, 21}; // metres
constexpr int chaserCount = 20;
constexpr int fallenForGate = 10;
constexpr float restTime = 2.5f; // seconds that the fallen lie

const LayerTable layers{
    {{"Default"}, {"Hero", {"Chaser"}}, {"Chaser", {"Chaser"}}, {"Bullet", {"Bullet", "Hero", "Pit"}}, {"Pit"}}};

// The selector tries the attack first and falls back to Chase when the prey is out of reach. The
// reach of 1.1 equals the agents' stoppingDistance in BuildChaser; keep them in step, so that a
// chaser that has stopped is also near enough to bite.
const char* chaserSteps = R"({"variables": {"reach": 1.1}, "root": {"task": "Selector", "children": [
    {"task": "Sequence", "watches": true, "children": [
        {"task": "PreyIsNear", "distance": "$reach"},
        {"task": "Bite"},
        {"task": "Wait", "seconds": 0.5, "upTo": 1.1}]},
    {"task": "Chase"}]}})";

constexpr const char* chaserModels[]{"MangCut", "OtHiem", "DuaKho", "MaTroi", "HeoRung"};

Solid& AddSolid(SceneObject& object, const std::string& prop, const glm::vec3& size) {
    Solid& solid = object.AddComponent<Solid>();
    solid.model = Assets::Load<Model>("Models/Props/" + prop);
    solid.size = size;
    return solid;
}

Joystick& AddStick(Screen& screen, std::string name, float left, std::string_view binding) {
    UiRect& ring = UiRect::Create(std::move(name), screen.GetObject());
    ring.Pin({0, 0}, {left, 90}, {320, 320});
    ring.GetObject().AddComponent<StickKeys>().binding = Assets::Load<KeyBinding>(binding);
    return ring.GetObject().AddComponent<Joystick>();
}

/// Follows the hero with a little delay, as battles do.
class Follower : public Component {
public:
    // Must be set before the first late frame, which uses it unchecked.
    Ref<Hero> hero;
    glm::vec3 offset{0};
    void OnLateFrame() override {
        glm::vec3 target = hero->GetTransform().Position();
        // Keeps 30 percent of the hero's distance from the middle: a hero at x 11.5 gives 11.5 *
        // 0.3 + 6.5 * 0.7 = 8.
        target.x = glm::mix(target.x, yardSize.x / 2, 0.7f); // the yard is hardly wider than the screen
        target.z = std::clamp(target.z, 6.5f, yardSize.y - 8);
        glm::vec3 place = GetTransform().Position();
        // Goes 15 percent of the remaining way each frame, which makes the delay.
        GetTransform().SetPosition(glm::mix(place, target + offset, 0.15f));
    }
};

} // namespace

// The order matters. Layers come first because the builders look them up by name, and tasks are
// added before the tree that names them is read. Chasers need the walls, which FreePlace tests
// against, and the hero, who is their prey. The screen comes last because it connects the camera
// and the sticks to the hero.
void Yard::OnCreated() {
    Layers::Use(layers);
    TreeTasks& tasks = *treeTasks;
    tasks.Add<PreyIsNear>();
    tasks.Add<Chase>();
    tasks.Add<Bite>();
    ReadJson(chaserSteps, chaserTree);
    animations = Assets::Load<AnimatorController>("Animators/Standard");

    BuildLevel();
    BuildHero();
    for (int i = 0; i < chaserCount; ++i) BuildChaser(i);
    BuildScreen();
}

// The object comes back inactive so that its components can be added and set before it takes part.
// The caller has to switch it on when done.
SceneObject& Yard::Place(std::string name, const glm::vec3& at, float yaw) {
    SceneObject& object = SceneObject::Create(std::move(name), {.isActive = false});
    object.GetTransform().SetPose(at, Rotation::FromYaw(yaw));
    return object;
}

void Yard::BuildLevel() {
    SceneObject& floor = Place("Floor", {yardSize.x / 2, 0, yardSize.y / 2});
    floor.GetTransform().SetRotation(Rotation::FromEuler({90, 0, 0}));
    // The floor is turned by 90 degrees, so the second number of the scale lies along z and
    // yardSize fits as it is.
    floor.GetTransform().SetLocalScale({yardSize, 1});
    floor.AddComponent<Ground>();
    floor.SetActive(true);

    BuildWall({6.5f, 0, 0.5f}, {13, 0.8f, 1});
    // These two pieces cover x 0 to 6 and 8 to 13, which leaves a gap 2 metres wide around x 7 for
    // the gate.
    BuildWall({3, 0, 20.5f}, {6, 0.8f, 1});
    BuildWall({10.5f, 0, 20.5f}, {5, 0.8f, 1});
    BuildWall({0.5f, 0, 10.5f}, {1, 0.8f, 19});
    BuildWall({12.5f, 0, 10.5f}, {1, 0.8f, 19});
    BuildWall({4, 0, 6.5f}, {2, 0.8f, 1});
    BuildWall({9.5f, 0, 8.5f}, {1, 0.8f, 3});
    BuildWall({3.5f, 0, 14.5f}, {1, 0.8f, 3});
    BuildWall({8.5f, 0, 15.5f}, {3, 0.8f, 1});
    BuildPit({5.5f, 0, 11}, {3, 1, 2});
    BuildGate({7, 0, 20.5f});

    SceneObject& ground = Place("Navigation", {0, 0, 0});
    NavigationSurface& surface = ground.AddComponent<NavigationSurface>();
    surface.cellSize = 0.25f;
    ground.SetActive(true);
    // Built after the walls, the pit and the gate are in place and active, so that the surface can
    // take them into account.
    surface.Build();
}

void Yard::BuildWall(const glm::vec3& middle, const glm::vec3& size) {
    SceneObject& wall = Place("Wall", middle);
    AddSolid(wall, "Block", size).isTiled = true;
    BoxCollider& collider = wall.AddComponent<BoxCollider>();
    // The collider is 2 metres high and stands on the floor, though the visible block is only 0.8
    // high. What counts for collisions is therefore taller than what is seen.
    collider.SetSize({size.x, 2, size.z});
    collider.SetCenter({0, 1, 0});
    wall.SetActive(true);
}

void Yard::BuildPit(const glm::vec3& middle, const glm::vec3& size) {
    SceneObject& pit = Place("Pit", middle);
    // A layer of its own lets the layer table treat the pit differently from walls, while
    // FreePlace and Stuck name both as blocked ground.
    pit.SetLayer(Layers::Find("Pit"));
    AddSolid(pit, "Pit", size);
    BoxCollider& edge = pit.AddComponent<BoxCollider>();
    edge.SetSize({size.x, 2, size.z});
    pit.SetActive(true);
}

// Two colliders share the gap. The doorway is a trigger on the gate itself and can report who
// stands in it; the door is a child with a solid collider, handed to Gate as the thing to open.
void Yard::BuildGate(const glm::vec3& middle) {
    SceneObject& object = Place("Gate", middle);
    BoxCollider& doorway = object.AddComponent<BoxCollider>();
    doorway.SetSize({2, 2, 1});
    doorway.SetTrigger(true);
    gate = &object.AddComponent<Gate>();

    SceneObject& door = SceneObject::Create("Door", {.parent = &object});
    door.GetTransform().SetLocalPosition({0, 0, 0});
    AddSolid(door, "Crate", {2, 1, 0.7f}).isTiled = true;
    door.AddComponent<BoxCollider>().SetSize({2, 3, 1});
    gate->door = &door;
    object.SetActive(true);
}

// Gives hero and chasers their common look. The figure is returned still inactive, because
// BuildHero and BuildChaser add their own parts before they switch it on.
SceneObject& Yard::BuildFigure(std::string name, const std::string& model, const glm::vec3& at, const Color& ring) {
    SceneObject& object = Place(std::move(name), at);
    object.AddComponent<Animator>().SetController(animations);
    object.AddComponent<Figure>().SetModel(Assets::Load<Model>("Models/Figures/" + model));
    SceneObject& mark = SceneObject::Create("Ring", {.parent = &object});
    mark.GetTransform().SetLocalPosition({0, 0, 0});
    mark.GetTransform().SetLocalRotation(Rotation::FromEuler({90, 0, 0}));
    mark.GetTransform().SetLocalScale(glm::vec3(1.1f));
    FlatShape& shape = mark.AddComponent<FlatShape>();
    shape.shape = FlatShape::Shape::Ring;
    shape.rim = 3.5f;
    shape.OwnMaterial().Set("_Color", ring);
    return object;
}

// Returns the fill, not the bar's root, since the fill is the part whose length changes. Unlike
// the figures, the bar is already switched on here. The fill sits 2 units inside the frame on each
// side: 74 by 14 leaves 70 by 10.
Image& Yard::BuildBar(SceneObject& owner, std::string style) {
    SceneObject& object = SceneObject::Create("Bar", {.parent = &owner, .isActive = false});
    UiRect& rect = object.AddComponent<UiRect>();
    rect.SetSize({74, 14});
    object.AddComponent<Screen>().place = Screen::Place::World;
    object.AddComponent<Image>().style = "well";
    UiRect& fill = UiRect::Create("Fill", object);
    fill.Fill({2, 2, 2, 2});
    Image& image = fill.GetObject().AddComponent<Image>();
    image.style = std::move(style);
    image.type = Image::Type::Filled;
    object.SetActive(true);
    return image;
}

void Yard::BuildHero() {
    SceneObject& object = BuildFigure("Hero", "HoaMai", {6.5f, 0, 3}, Rgb(0x8CF0FF));
    // The gun hangs from a part of the figure, so the model must have been set before, as
    // BuildFigure does.
    SceneObject& gun =
        SceneObject::Create("Gun", {.parent = object.GetComponent<Figure>()->FindPart("WeaponHolder_R")});
    gun.GetTransform().SetLocalPosition({});
    gun.AddComponent<Item>().model = Assets::Load<Model>("Models/Items/Rifle");
    object.SetLayer(Layers::Find("Hero"));
    Body& body = object.AddComponent<Body>();
    body.health = body.fullHealth = 1'000'000; // the yard is for trying things, not for losing
    CharacterMover& mover = object.AddComponent<CharacterMover>();
    mover.SetRadius(0.4f);
    mover.SetHeight(1.2f);
    mover.SetCenter({0, 0.7f, 0});
    hero = &object.AddComponent<Hero>();
    // Whoever posts onShoot gets a bullet through Shoot; a test uses this to fire without the
    // sticks.
    hero->onShoot.Add(hero, [this](const glm::vec3& muzzle, const glm::vec3& direction) { Shoot(muzzle, direction); });
    object.AddComponent<SoundSource>().volume = 0.4f;
    object.AddComponent<SoundListener>();
    object.SetActive(true);
    body.bar = &BuildBar(object, "fill.green");
}

void Yard::BuildChaser(int number) {
    SceneObject& object = BuildFigure(fmt::format("Chaser {}", number), chaserModels[number % std::size(chaserModels)],
                                      FreePlace(), Rgb(0xFF7A86));
    object.SetLayer(Layers::Find("Chaser"));
    CapsuleCollider& collider = object.AddComponent<CapsuleCollider>();
    collider.SetRadius(0.35f);
    collider.SetHeight(1.2f);
    collider.SetCenter({0, 0.6f, 0});
    NavigationAgent& agent = object.AddComponent<NavigationAgent>();
    // Speeds run from 1.6 to 2.3. Models repeat after 5 and speeds after 8, so no two of the
    // twenty chasers share both: number 13 gets the fourth model and speed 2.1.
    agent.speed = 1.6f + 0.1f * static_cast<float>(number % 8);
    agent.radius = 0.5f; // as wide as it looks
    agent.stoppingDistance = 1.1f;
    agent.turnSpeed = 500;
    Body& body = object.AddComponent<Body>();
    // Subscribed once per chaser, yet called at every fall, because the same body gets up again.
    body.onFallen.Add(hero, [this](Body& who) { CountFallen(who); });
    object.AddComponent<Chaser>().prey = hero;
    object.SetActive(true);
    // All chasers point to the one tree held by the yard, so chaserTree must neither move nor go
    // while they run.
    object.AddComponent<BehaviorTree>().SetTree(&chaserTree);
    body.bar = &BuildBar(object, "fill.red");
    chasers.push_back(&body);
}

void Yard::BuildScreen() {
    SceneObject& eye = Place("Camera", {0, 0, 0});
    glm::quat turn = Rotation::FromEuler({64.2f, 0, 0});
    Follower& follower = eye.AddComponent<Follower>();
    follower.hero = hero;
    // The camera stands 40 metres back along its line of sight, which at this pitch is about 36 up
    // and 17 behind; the 2.5 then shifts it forward along z.
    follower.offset = turn * glm::vec3(0, 0, -40) + glm::vec3(0, 0, 2.5f);
    eye.GetTransform().SetPose(glm::vec3(yardSize.x / 2, 0, 3) + follower.offset, turn);
    eye.AddComponent<Camera>().fieldOfView = 26;
    eye.SetActive(true);

    Screen& screen = Screen::Create("Controls");
    hero->stick = &AddStick(screen, "Stick", 70, "Keys/Move");
    hero->aimStick = &AddStick(screen, "AimStick", 690, "Keys/Attack");
    hero->aimStick->color = Rgb(0xFF7A86);
    hero->aimStick->icon = "sword";
    *aimOrigin = &hero->GetObject();
}

// The pool calls this when it needs another bullet, not at every shot. That is why onSpent is
// subscribed here: doing it in Shoot would add one more handler with each reuse, and a bullet
// would be given back several times. The hero must exist by then.
SceneObject& Yard::MakeBullet(SceneObject* parent) {
    SceneObject& object = SceneObject::Create("Bullet", {.parent = parent, .isActive = false});
    object.SetLayer(Layers::Find("Bullet"));
    object.AddComponent<Orb>();
    object.AddComponent<SphereCollider>().SetRadius(0.12f);
    // Continuous collision keeps so small a body from skipping through a wall between two steps.
    object.AddComponent<PhysicsBody>().SetContinuous(true);
    Bullet& bullet = object.AddComponent<Bullet>();
    bullet.onSpent.Add(hero, [this](Bullet& spent, const glm::vec3& away) { EndBullet(spent, away); });
    return object;
}

SceneObject& Yard::MakeSparks(SceneObject* parent) {
    SceneObject& object = SceneObject::Create("Sparks", {.parent = parent, .isActive = false});
    object.AddComponent<ParticleSystem>().emission = {.duration = 0.1f,
                                                      .burst = 9,
                                                      .life = {0.2f, 0.35f},
                                                      .speed = {2, 5},
                                                      .size = {0.05f, 0.11f},
                                                      .spread = 70,
                                                      .startColor = Rgb(0x9AF3FF),
                                                      .endColor = Rgb(0x4F8DFF, 0)};
    return object;
}

void Yard::Shoot(const glm::vec3& muzzle, const glm::vec3& direction) {
    bullets.Take(nullptr).GetComponent<Bullet>()->Fly(muzzle, direction);
    hero->GetComponent<SoundSource>()->PlayOneShot(Assets::Load<SoundClip>("Sfx/Shoot"), 0.5f);
}

// The position is read before the bullet goes back to the pool, where it may be taken and moved
// for the next shot.
void Yard::EndBullet(Bullet& bullet, const glm::vec3& away) {
    Start(Sparkle(bullet.GetTransform().Position(), away));
    bullets.GiveBack(bullet.GetObject());
}

// Takes its arguments by value, because a coroutine can outlast the references EndBullet was
// given. The sparks are posed before they are switched on, so that they burst at the right place,
// and stay out of the pool until the effect has run its full duration.
Task<> Yard::Sparkle(glm::vec3 place, glm::vec3 away) {
    SceneObject& object = sparks.Take(nullptr);
    object.GetTransform().SetPose(place, Rotation::Towards(away));
    object.SetActive(true);
    co_await Delay(object.GetComponent<ParticleSystem>()->TotalDuration());
    sparks.GiveBack(object);
}

void Yard::CountFallen(Body& body) {
    // Counts falls, not different chasers, so the number can pass twenty. Comparing for equality
    // opens the gate once, at the tenth fall, and not again at later ones.
    if (++fallen == fallenForGate) gate->Open();
    Start(Replace(&body));
}

// Takes a fallen chaser out of play for 3.3 seconds: 2.5 lying and 0.8 getting up. The tree is
// switched off first, so it gives no orders to a disabled agent, and restarted so it begins
// afresh. With the collider off the body blocks nothing. On the way back the tree comes last, when
// agent and collider work again.
Task<> Yard::Replace(Ref<Body> body) {
    body->GetComponent<BehaviorTree>()->SetEnabled(false);
    body->GetComponent<BehaviorTree>()->Restart();
    body->GetComponent<CapsuleCollider>()->SetEnabled(false);
    body->GetComponent<NavigationAgent>()->SetEnabled(false);
    co_await Delay(restTime);
    body->GetUp(FreePlace());
    co_await Delay(0.8);
    body->GetComponent<NavigationAgent>()->SetEnabled(true);
    body->GetComponent<CapsuleCollider>()->SetEnabled(true);
    body->GetComponent<BehaviorTree>()->SetEnabled(true);
}

// Draws places from z 6 up, beyond the hero's start at z 3, until one is clear of walls and the
// pit. Other figures are not looked at. After 50 misses it settles for a fixed spot, x 6.5 and z
// 19. The places come from Random, so the same seed gives the same ones.
glm::vec3 Yard::FreePlace() const {
    for (int attempt = 0; attempt < 50; ++attempt) {
        glm::vec3 place(Random::Range(1.5f, yardSize.x - 1.5f), 0, Random::Range(6.0f, yardSize.y - 1.5f));
        // With its centre at 0.6 and a radius of 0.5 the sphere ends 0.1 above the floor and does
        // not touch it.
        if (!Physics::CheckSphere(place + glm::vec3(0, 0.6f, 0), 0.5f, Layers::Mask({"Default", "Pit"}))) return place;
    }
    return {yardSize.x / 2, 0, yardSize.y - 2};
}

// Nine significant digits are enough to tell any two different floats apart, so even the smallest
// drift between two runs shows in the text. Chasers are listed in the order they were built.
std::string Yard::State() const {
    std::string state = fmt::format("fallen {} gate {} ", fallen, gate->isHeroInside);
    auto add = [&](const Component& who) {
        const glm::vec3& place = who.GetTransform().Position();
        state += fmt::format("{} {:.9g} {:.9g} {:.9g}, ", who.Name(), place.x, place.z,
                             Rotation::YawOf(who.GetTransform().Forward()));
    };
    add(*hero);
    for (const Body* chaser : chasers) {
        add(*chaser);
        state += fmt::format("{}; ", chaser->health);
    }
    return state;
}

// The spheres are smaller than the bodies, 0.35 against 0.4 for the hero and 0.25 against 0.35 for
// chasers, so leaning on a wall does not count, but sinking into it does.
std::string Yard::Stuck() const {
    std::string names;
    auto test = [&](const Component& who, float radius) {
        glm::vec3 middle = who.GetTransform().Position() + glm::vec3(0, 0.7f, 0);
        if (Physics::CheckSphere(middle, radius, Layers::Mask({"Default", "Pit"}))) names += who.Name() + " ";
    };
    test(*hero, 0.35f);
    for (const Body* chaser : chasers) test(*chaser, 0.25f);
    return names;
}

} // namespace yard
