/*
 * Simulates and draws the particles of one system. `Play` only resets the clock and marks a burst
 * as owed; the particles themselves are made in `OnLateFrame`, which first moves and expires what
 * flies, then advances the clock and emits the burst and whatever the rate has accumulated. `Draw`
 * changes no particle: it derives colour and size from the age, and brings local particles into
 * the world. World particles are stored in world lengths and local ones in the object's own, so
 * `Move`, `Setback` and `Draw` each apply the scale in different places.
 */
#include "engine/effects/ParticleSystem.h"

#include "engine/core/App.h"
#include "engine/core/IdleClock.h"
#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace engine {
namespace {

constexpr std::size_t mostParticles = 200; // of one system
constexpr float goldenAngle = 137.5f;      // degrees; points that follow each other by it never bunch up

/// Chance for the eye only: how a battle goes must not depend on whether its sparks are drawn.
class Sparkle {
public:
    float Between(glm::vec2 range) { return range.x + (range.y - range.x) * Unit(); }
    float Unit() {
        // The multiplication wraps at 32 bits on purpose. The low bits of such a generator repeat
        // quickly, so `Unit` drops eight; the 24 that remain fit a float exactly, which keeps the
        // result below 1.
        state = state * 1664525u + 1013904223u;
        return static_cast<float>(state >> 8) / static_cast<float>(1 << 24);
    }

private:
    std::uint32_t state = 12345;
};
const PerApp<Sparkle> sparkle;

/// A direction within some degrees of straight ahead.
glm::vec3 Scatter(float spread) {
    // An even choice of z between cos(spread) and 1 covers the cap of the sphere evenly, where an
    // even choice of the angle would crowd the middle. A spread of 60 gives z from 0.5 to 1, one
    // of 180 the whole sphere.
    float lowest = std::cos(glm::radians(std::clamp(spread, 0.0f, 180.0f)));
    float z = lowest + (1 - lowest) * sparkle->Unit();
    float angle = sparkle->Unit() * 2 * std::numbers::pi_v<float>;
    float side = std::sqrt(std::max(0.0f, 1 - z * z));
    return {std::cos(angle) * side, std::sin(angle) * side, z};
}

template <class Act>
void ForSystemsBelow(ParticleSystem& system, bool withChildren, Act act) {
    if (!withChildren) return act(system);
    for (ParticleSystem* below : system.GetAllInChildren<ParticleSystem>()) act(*below);
}

} // namespace

Color Emission::ColorAt(float progress) const {
    if (!midColor) return Mix(startColor, endColor, progress);
    // Each half of the life gets a full blend of its own: progress 0.25 is halfway from start to
    // middle, 0.75 halfway from middle to end.
    return progress < 0.5f ? Mix(startColor, *midColor, progress * 2) : Mix(*midColor, endColor, progress * 2 - 1);
}

float Emission::SizeAt(float progress) const {
    float left = 1 - progress;
    // Growth is fast at first: with `endSize` 3, half the life gives 1 + 2 * 0.875 = 2.75.
    // Shrinking is slow at first: with `endSize` 0, half the life still leaves 0.75.
    return std::lerp(1.0f, endSize, endSize > 1 ? 1 - left * left * left : progress * progress);
}

void ParticleSystem::Play(bool withChildren) {
    ForSystemsBelow(*this, withChildren, [](ParticleSystem& system) {
        // The delay is counted as negative time, and nothing is emitted before `moment` reaches 0.
        // Particles still flying from an earlier run are kept.
        system.moment = -system.emission.delay;
        system.owed = 0;
        system.owesBurst = true; // until the frame's end: whoever made the object places it first
        system.isPlaying = true;
    });
}

void ParticleSystem::Stop(bool withChildren) {
    ForSystemsBelow(*this, withChildren, [](ParticleSystem& system) { system.isPlaying = false; });
}

void ParticleSystem::Clear(bool withChildren) {
    ForSystemsBelow(*this, withChildren, [](ParticleSystem& system) { system.particles.clear(); });
}

bool ParticleSystem::IsAlive() const {
    // `isPlaying` is already true during the delay, so a system that has yet to begin counts as
    // alive.
    return std::ranges::any_of(GetAllInChildren<ParticleSystem>(), [](const ParticleSystem* system) {
        return system->isPlaying || !system->particles.empty();
    });
}

float ParticleSystem::TotalDuration() const {
    float longest = 0;
    for (const ParticleSystem* system : GetAllInChildren<ParticleSystem>(true)) {
        const Emission& emission = system->emission;
        longest = std::max(longest, emission.delay + emission.duration + emission.life.y);
    }
    return longest;
}

void ParticleSystem::Tint(SceneObject& effect, std::optional<Color> color) {
    for (ParticleSystem* system : effect.GetAllInChildren<ParticleSystem>(true)) {
        Emission& emission = system->emission;
        if (!emission.isTinted) continue;
        if (!color) {
            // Only this system, because those below it may not be tinted and get their own turn in
            // the loop.
            system->Stop(false);
            continue;
        }
        // Keeping the alpha keeps the fade. Particles in flight change colour too, since `Draw`
        // reads the emission anew.
        auto recolor = [&color](Color& own) { own = {color->r, color->g, color->b, own.a}; };
        recolor(emission.startColor);
        recolor(emission.endColor);
        if (emission.midColor) recolor(*emission.midColor);
    }
}

void ParticleSystem::OnEnabled() {
    // Not the children: that would also start those whose own `playsOnEnable` is false.
    if (playsOnEnable) Play(false);
}

void ParticleSystem::OnDisabled() {
    isPlaying = false;
    particles.clear();
}

void ParticleSystem::OnLateFrame() {
    if (!isPlaying && particles.empty()) return;
    float seconds = Time::Delta();
    // Moving comes before emitting, so a new particle is first drawn where it began, at age 0. It
    // also goes on after `Stop`, until the last particle has expired.
    Move(seconds);
    if (!isPlaying) return;

    if (emission.loops && moment >= emission.duration) {
        // While the clock rests, `moment` stays past the duration, so the next run begins in the
        // first frame after the rest. The delay isn't repeated between runs.
        if (idleClock->IsResting()) return;
        moment = 0;
        owesBurst = true;
    }
    moment += seconds;
    if (moment < 0) return;
    if (std::exchange(owesBurst, false)) Emit(emission.burst);
    // Fractions carry over between frames: a rate of 30 at 60 frames a second adds 0.5 each time,
    // so a particle appears every second frame. What the limit in `Emit` turns away is not owed
    // later.
    owed += emission.rate * seconds;
    Emit(static_cast<int>(owed));
    owed -= std::floor(owed);
    // Checked last, so that even a run shorter than one frame throws its burst.
    if (moment >= emission.duration && !emission.loops) isPlaying = false;
}

void ParticleSystem::Emit(int count) {
    // A server never holds particles, though its systems still run through their time.
    if (App::Current().IsServer()) return;
    for (int i = 0; i < count && particles.size() < mostParticles; ++i) particles.push_back(MakeParticle());
}

ParticleSystem::Particle ParticleSystem::MakeParticle() {
    glm::vec3 way = Scatter(emission.spread);
    glm::vec3 start = Scatter(180) * (emission.radius * sparkle->Unit());
    if (emission.isRing) {
        // A burst alone has a known count and divides the circle: 8 particles stand 45 degrees
        // apart. With a rate the count is open, hence the golden angle. Without a rate this
        // particle comes from a burst, so the divisor is at least 1.
        float step = emission.rate > 0 ? goldenAngle : 360 / static_cast<float>(emission.burst);
        // The remainder keeps the angle small enough for a float. 3600 golden angles are exactly
        // 1375 full turns, so the pattern continues without a seam.
        way = Rotation::DirectionOf(static_cast<float>(emitted++ % 3600) * step);
        start = way * emission.radius;
    } else if (emission.isLevel) {
        way = Rotation::DirectionOf(sparkle->Between({-emission.spread, emission.spread}));
        // The root spreads the particles evenly over the disc, as the area grows with the square
        // of the radius: a quarter of them begin within half the radius.
        start = Rotation::DirectionOf(sparkle->Unit() * 360) * (emission.radius * std::sqrt(sparkle->Unit()));
    }

    const Transform& place = GetTransform();
    float scale = place.Scale().x;
    float baseHeight = place.Position().y;
    glm::vec3 velocity = way * sparkle->Between(emission.speed);
    // Local velocities stay unrotated here, since `Draw` turns them with the object. Lift is added
    // after the rotation, so for world particles it points straight up however the object is
    // turned.
    if (!emission.isLocal) velocity = place.Rotation() * velocity;
    velocity.y += emission.lift * sparkle->Between({0.5f, 1});
    // `start` is not scaled yet, so the object's height is divided by the scale: height 1, scale 2
    // and an object at 0.4 add 1 - 0.2 = 0.8.
    if (emission.height > 0 && scale > 0) start.y += std::max(emission.height - baseHeight / scale, 0.0f);
    // The lower limit on `life` matters because `Draw` divides by it.
    return {.position = emission.isLocal ? start : place.ToWorld(start),
            .velocity = emission.isLocal ? velocity : velocity * scale,
            .age = 0,
            .life = std::max(0.01f, sparkle->Between(emission.life)),
            .size = sparkle->Between(emission.size),
            .turn = sparkle->Unit() * 360,
            .baseHeight = baseHeight};
}

void ParticleSystem::Move(float seconds) {
    // The exponential makes drag independent of the frame rate: two half frames slow a particle as
    // much as a whole one. A drag of 1.5 leaves about 22% of the speed after a second.
    float kept = std::exp(-emission.drag * seconds);
    float fall = emission.gravity * seconds * (emission.isLocal ? 1 : GetTransform().Scale().x);
    bool lands = emission.gravity > 0 && !emission.isLocal;
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity *= kept;
        particle.velocity.y -= fall;
        particle.position += particle.velocity * seconds;
        // The ground is at height 0. Local positions are relative to the object and can't be
        // compared with it, and particles of an object that was below the ground fall on freely.
        if (lands && particle.position.y < 0 && particle.baseHeight >= 0) {
            particle.position.y = 0;
            particle.velocity = {};
        }
    }
    // Expiring after the move means that `Draw` only sees ages below the life, so progress stays
    // under 1.
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

std::uint32_t ParticleSystem::Passes() const {
    return particles.empty() ? 0 : In(emission.Pass());
}

float ParticleSystem::Reach() const {
    return 6 * std::max(GetTransform().Scale().x, 1.0f);
}

float ParticleSystem::Setback() const {
    if (emission.Pass() != ViewPass::Bodies) return 0;
    const Transform& place = GetTransform();
    const float scale = place.Scale().x;
    float farthest = 0;
    for (const Particle& particle : particles) {
        // The orbit can be left out, as turning about the vertical doesn't change the horizontal
        // distance. An offset of 3 and 4 with a scaled size of 0.5 gives 5.5.
        glm::vec3 away = emission.isLocal ? particle.position * scale : particle.position - place.Position();
        farthest = std::max(farthest, std::hypot(away.x, away.z) + particle.size * scale);
    }
    return farthest;
}

void ParticleSystem::Draw(WorldCanvas& canvas, ViewPass pass) {
    const Transform& place = GetTransform();
    // Figures lean back to show their faces. What rises above the object leans with them.
    glm::vec3 lean = canvas.GetProjection().Standing() - glm::vec3(0, 1, 0);
    float yaw = Rotation::YawOf(place.Forward());
    for (const Particle& particle : particles) {
        glm::vec3 center = particle.position;
        glm::vec3 velocity = particle.velocity;
        float baseHeight = particle.baseHeight;
        if (emission.isLocal) {
            center = place.ToWorld(Rotation::FromYaw(emission.orbit * particle.age) * center);
            velocity = place.Rotation() * velocity * place.Scale().x;
            // Local particles travel with the object, so their lean is measured from where it is
            // now; the others keep the height it had when they began.
            baseHeight = place.Position().y;
        }
        float progress = particle.age / particle.life;
        // Position and velocity lean by the same rule, so stretched shapes still point along the
        // path that is seen.
        DrawParticle(canvas, emission.shape,
                     {.center = center + lean * (center.y - baseHeight),
                      .velocity = velocity + lean * velocity.y,
                      .size = particle.size * place.Scale().x * emission.SizeAt(progress),
                      .color = emission.ColorAt(progress),
                      .age = particle.age,
                      .progress = progress,
                      .turn = particle.turn,
                      .yaw = yaw,
                      .spread = emission.spread});
    }
}

} // namespace engine
