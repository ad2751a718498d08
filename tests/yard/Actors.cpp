/*
 * Plays out a small arena fight between a hero steered by two sticks and the chasers that
 * behaviour tree tasks lead to it. Damage goes through Body::TakeHit, which a bullet calls on
 * contact and a bite calls when its wind-up ends; a fall is then announced by onFallen. The hero
 * makes no bullets itself: it posts a muzzle and a direction through onShoot, and a bullet posts
 * onSpent when its flight is over, so the listeners decide what becomes of both. Movement and
 * timers are scaled by Time::Delta() rather than counted in frames.
 */
#include "tests/yard/Actors.h"

#include "engine/animation/Animator.h"
#include "engine/core/Loop.h"
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/models/Figure.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/PhysicsBody.h"
#include "engine/ui/Image.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Screen.h"
#include "engine/view/Camera.h"

using namespace engine;

namespace yard {
namespace {

constexpr float heroSpeed = 4.2f; // metres per second
constexpr float turnSpeed = 720;  // degrees per second
constexpr float gunRange = 7;     // metres
constexpr float gunPause = 0.22f; // seconds between two shots
constexpr float muzzleHeight = 0.55f;
constexpr float muzzleReach = 0.75f;
constexpr float bulletSpeed = 13;
constexpr float bulletLife = 1.4f; // seconds
constexpr int mostBounces = 1;
constexpr float doorTime = 0.8f; // seconds to open
constexpr float doorHeight = 1.1f;

void TurnTo(Component& who, const glm::vec3& direction) {
    Transform& place = who.GetTransform();
    place.SetRotation(Rotation::RotateTowards(place.Rotation(), Rotation::FromYaw(Rotation::YawOf(direction)),
                                              turnSpeed * Time::Delta()));
}

glm::vec3 Flat(glm::vec3 way) {
    way.y = 0;
    return way;
}

} // namespace

void Body::TakeHit(int damage) {
    // Hits on a fallen body are dropped, so onFallen is posted once until GetUp restores the
    // health.
    if (!IsAlive()) return;
    health -= damage;
    ShowHealth();
    Start(Flash());
    if (IsAlive()) return GetComponent<Animator>()->SetTrigger("hit");
    GetComponent<Animator>()->SetTrigger("die");
    // Posted last, so that listeners find the health, the bar and the animation already changed.
    onFallen.Post(*this);
}

void Body::OnLateFrame() {
    if (!bar) return;
    float height = GetComponent<Figure>()->Height() * 1.05f;
    bar->GetInParents<Screen>()->GetTransform().SetPosition(GetTransform().Position() + Camera::Standing() * height);
}

void Body::ShowHealth() {
    if (!bar) return;
    // Without the casts this would be an integer division, and 2 of 3 would show as an empty bar.
    bar->fill = static_cast<float>(health) / static_cast<float>(fullHealth);
    bar->GetInParents<Screen>()->SetEnabled(IsAlive());
}

Task<> Body::Flash() {
    for (SceneObject* part : GetComponent<Figure>()->Parts()) {
        if (auto* renderer = part->GetComponent<FigurePart>()) renderer->OwnMaterial().Set("_Fresnel_Active", 1);
    }
    co_await Delay(0.1);
    for (SceneObject* part : GetComponent<Figure>()->Parts()) {
        if (auto* renderer = part->GetComponent<FigurePart>()) renderer->OwnMaterial().Set("_Fresnel_Active", 0);
    }
}

void Body::GetUp(const glm::vec3& place) {
    health = fullHealth;
    // Has to follow the new health, because ShowHealth hides the bar's screen while the body isn't
    // alive.
    ShowHealth();
    GetTransform().SetPosition(place);
    GetComponent<Animator>()->Play("rise");
}

// Resets all that an earlier flight left behind, so one bullet can be launched again and again. It
// is placed and turned before it is activated, so it doesn't show up where the last flight ended.
void Bullet::Fly(const glm::vec3& muzzle, const glm::vec3& newDirection) {
    GetTransform().SetPosition(muzzle);
    bounces = 0;
    timeLeft = bulletLife;
    Turn(newDirection);
    GetObject().SetActive(true);
    GetComponent<PhysicsBody>()->FlyFromHere();
}

void Bullet::Turn(const glm::vec3& newDirection) {
    // Needs a direction with a horizontal part, since a zero vector can't be normalized. OnFrame
    // relies on the unit length to keep the speed at bulletSpeed.
    direction = glm::normalize(Flat(newDirection));
    GetTransform().SetRotation(Rotation::Towards(direction));
}

void Bullet::OnFrame() {
    timeLeft -= Time::Delta();
    // Nothing was hit, so straight up stands in for the normal. A bullet gets about 18 metres far
    // at most: 13 metres per second for 1.4 seconds.
    if (timeLeft <= 0) return onSpent.Post(*this, glm::vec3(0, 1, 0));
    GetTransform().SetPosition(GetTransform().Position() + direction * (bulletSpeed * Time::Delta()));
}

void Bullet::OnCollisionEnter(const Contact& contact) {
    if (!GetObject().IsActive()) return;
    if (Body* hit = contact.other.GetInParents<Body>()) {
        hit->TakeHit(1);
        return onSpent.Post(*this, contact.normal);
    }
    // The first wall compares 0 with 1 and reflects the bullet; the second compares 1 with 1 and
    // ends the flight. A bounce doesn't extend timeLeft.
    if (bounces++ == mostBounces) return onSpent.Post(*this, contact.normal);
    Turn(glm::reflect(direction, contact.normal));
}

void Hero::OnFrame() {
    Walk();
    Shoot();
}

void Hero::Walk() {
    glm::vec2 input = stick ? stick->Direction() : glm::vec2(0);
    glm::vec3 way(input.x, 0, input.y);
    // Set before the early return, so that the running animation also ends when the stick is let
    // go.
    GetComponent<Animator>()->SetFlag("running", input != glm::vec2(0));
    if (input == glm::vec2(0)) return;
    GetComponent<CharacterMover>()->Move(way * (heroSpeed * Time::Delta()));
    TurnTo(*this, way);
}

glm::vec3 Hero::Aim() const {
    if (glm::vec2 input = aimStick ? aimStick->Direction() : glm::vec2(0); input != glm::vec2(0))
        return {input.x, 0, input.y};
    const Chaser* nearest = nullptr;
    for (const Chaser* chaser : FindAll<Chaser>()) {
        // The distance is the chaser's own to its prey, which is the distance to this hero as long
        // as the hero is that prey.
        if (!chaser->GetComponent<Body>()->IsAlive() || chaser->DistanceToPrey() > gunRange) continue;
        if (!nearest || chaser->DistanceToPrey() < nearest->DistanceToPrey()) nearest = chaser;
    }
    return nearest ? Flat(nearest->GetTransform().Position() - GetTransform().Position()) : glm::vec3(0);
}

void Hero::Shoot() {
    // Counts down without a target too, so the first shot after a lull comes at once. The turn
    // below also comes before the reload check, which keeps the hero following its target between
    // shots.
    reloading -= Time::Delta();
    glm::vec3 aim = Aim();
    if (glm::length(aim) < 0.1f) return;
    TurnTo(*this, aim);
    if (reloading > 0) return;
    reloading = gunPause;
    GetComponent<Animator>()->SetTrigger("shoot");
    aim = glm::normalize(aim);
    onShoot.Post(GetTransform().Position() + aim * muzzleReach + glm::vec3(0, muzzleHeight, 0), aim);
}

void Chaser::OnStarted() {
    GetComponent<Animator>()->Play("rise");
}

float Chaser::DistanceToPrey() const {
    return glm::length(Flat(prey->GetTransform().Position() - GetTransform().Position()));
}

void Gate::Open() {
    isOpen = true;
}

void Gate::OnFrame() {
    if (!isOpen || lowered >= 1) return;
    // The clamp makes the share end at exactly 1, which the comparison below needs to switch the
    // door off. After 0.2 seconds it is 0.25 and the door is 0.275 down.
    lowered = std::min(1.0f, lowered + Time::Delta() / doorTime);
    glm::vec3 place = door->GetTransform().LocalPosition();
    place.y = -doorHeight * lowered;
    door->GetTransform().SetLocalPosition(place);
    if (lowered == 1) door->SetActive(false);
}

void Gate::OnTriggerEnter(Collider& other) {
    if (other.GetInParents<Hero>()) isHeroInside = true;
}

void Gate::OnTriggerExit(Collider& other) {
    if (other.GetInParents<Hero>()) isHeroInside = false;
}

TreeResult PreyIsNear::OnTick() {
    const Chaser* self = GetComponent<Chaser>();
    return self->DistanceToPrey() < distance ? TreeResult::Success : TreeResult::Failure;
}

TreeResult Chase::OnTick() {
    const Chaser* self = GetComponent<Chaser>();
    GetComponent<NavigationAgent>()->SetDestination(self->prey->GetTransform().Position());
    GetComponent<Animator>()->SetFlag("running", true);
    // Never finishes by itself; the tree has to end it, and OnEnd then takes back the destination
    // and the running flag.
    return TreeResult::Running;
}

void Chase::OnEnd() {
    GetComponent<NavigationAgent>()->ForgetDestination();
    GetComponent<Animator>()->SetFlag("running", false);
}

void Bite::OnStart() {
    left = windUp;
    GetComponent<Animator>()->SetTrigger("attack");
}

TreeResult Bite::OnTick() {
    Chaser* self = GetComponent<Chaser>();
    TurnTo(*self, self->prey->GetTransform().Position() - self->GetTransform().Position());
    left -= Time::Delta();
    if (left > 0) return TreeResult::Running;
    // The distance counts only at this moment, so a hero who has stepped 1.3 metres away is
    // spared. The task succeeds either way.
    if (self->DistanceToPrey() < 1.3f) self->prey->GetComponent<Body>()->TakeHit(1);
    return TreeResult::Success;
}

} // namespace yard
