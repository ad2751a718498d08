#include "engine/effects/ParticleSystem.h"

#include "engine/core/App.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace engine {
namespace {

constexpr std::size_t mostParticles = 200; // of one system

/// Chance for the eye only: how a battle goes must not depend on whether its sparks are drawn.
class Sparkle {
public:
    float Between(glm::vec2 range) { return range.x + (range.y - range.x) * Unit(); }
    float Unit() {
        state = state * 1664525u + 1013904223u;
        return static_cast<float>(state >> 8) / static_cast<float>(1 << 24);
    }

private:
    std::uint32_t state = 12345;
};
const PerApp<Sparkle> sparkle;

/// A direction within some degrees of straight ahead.
glm::vec3 Scatter(float spread) {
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

void ParticleSystem::Play(bool withChildren) {
    ForSystemsBelow(*this, withChildren, [](ParticleSystem& system) {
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

void ParticleSystem::Tint(SceneObject& effect, const Color& color) {
    for (ParticleSystem* system : effect.GetAllInChildren<ParticleSystem>(true)) {
        Emission& emission = system->emission;
        if (!emission.isTinted) continue;
        emission.startColor = {color.r, color.g, color.b, emission.startColor.a};
        emission.endColor = {color.r, color.g, color.b, emission.endColor.a};
    }
}

void ParticleSystem::OnEnabled() {
    if (playsOnEnable) Play(false);
}

void ParticleSystem::OnDisabled() {
    isPlaying = false;
    particles.clear();
}

void ParticleSystem::OnLateFrame() {
    if (!isPlaying && particles.empty()) return;
    float seconds = Time::Delta();
    Move(seconds);
    if (!isPlaying) return;

    moment += seconds;
    if (moment < 0) return;
    if (std::exchange(owesBurst, false)) Emit(emission.burst);
    owed += emission.rate * seconds;
    Emit(static_cast<int>(owed));
    owed -= std::floor(owed);
    if (moment < emission.duration) return;
    if (emission.loops) {
        moment = 0;
        owesBurst = true;
    } else {
        isPlaying = false;
    }
}

void ParticleSystem::Emit(int count) {
    if (App::Current().IsServer()) return;
    const Transform& place = GetTransform();
    for (int i = 0; i < count && particles.size() < mostParticles; ++i) {
        glm::vec3 way = Scatter(emission.spread);
        glm::vec3 start = Scatter(180) * (emission.radius * sparkle->Unit());
        if (!emission.isLocal) {
            way = place.Rotation() * way;
            start = place.ToWorld(start);
        }
        particles.push_back({.position = start,
                             .velocity = way * sparkle->Between(emission.speed),
                             .age = 0,
                             .life = std::max(0.01f, sparkle->Between(emission.life)),
                             .size = sparkle->Between(emission.size),
                             .turn = sparkle->Unit() * 360});
    }
}

void ParticleSystem::Move(float seconds) {
    float kept = std::exp(-emission.drag * seconds);
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity *= kept;
        particle.velocity.y -= emission.gravity * seconds;
        particle.position += particle.velocity * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

std::uint32_t ParticleSystem::Passes() const {
    if (particles.empty()) return 0;
    return In(emission.shape == ParticleShape::Wave ? ViewPass::Marks : ViewPass::Lights);
}

void ParticleSystem::Draw(WorldCanvas& canvas, ViewPass pass) {
    for (const Particle& particle : particles) DrawParticle(canvas, particle);
}

void ParticleSystem::DrawParticle(WorldCanvas& canvas, const Particle& particle) const {
    const Transform& place = GetTransform();
    glm::vec3 center = emission.isLocal ? place.ToWorld(particle.position) : particle.position;
    float share = particle.age / particle.life;
    float size = particle.size * place.Scale().x * (1 + (emission.endSize - 1) * share);
    Color color = Mix(emission.startColor, emission.endColor, share);
    switch (emission.shape) {
    case ParticleShape::Spark:
        canvas.Glow(center, size * 2, color);
        canvas.Ball(center, size * 0.45f, Mix(color, Rgb(0xFFFFFF), 0.5f * color.a).Faded(1));
        return;
    case ParticleShape::Ball: return canvas.Ball(center, size, canvas.Lit(color));
    case ParticleShape::Smoke:
        return canvas.Ball(center, size, Paint(canvas.Lit(color), canvas.Lit(Mix(color, Rgb(0x141B40, 0), 0.3f))));
    case ParticleShape::Streak: {
        glm::vec3 way = emission.isLocal ? place.Rotation() * particle.velocity : particle.velocity;
        return canvas.Trail(center, size, color, center - way * 0.09f, size * 0.2f, color.Faded(0), 0.7f);
    }
    case ParticleShape::Star: {
        Projection::Spot spot = canvas.At(center);
        return canvas.Flat().Icon(spot.at, "star", size * 2.4f * spot.scale, color);
    }
    case ParticleShape::Leaf: {
        Projection::Spot spot = canvas.At(center);
        glm::vec2 radii = glm::vec2(1, 0.45f) * size * spot.scale;
        return canvas.Flat().FillEllipse(spot.at, radii, canvas.Lit(color), particle.turn + particle.age * 240);
    }
    case ParticleShape::Wave: return canvas.Ring(center, size, 6 * (1 - share) + 1, color);
    }
}

} // namespace engine
