#pragma once
#include "engine/effects/ParticleShapes.h"
#include "engine/ui/Fields.h"
#include "engine/view/Renderer.h"

#include <optional>
#include <vector>

namespace engine {

/// What a particle system throws out. Lengths in metres, times in seconds; where there are two numbers, each particle
/// gets a random one between them. The object's scale applies to all lengths and speeds.
struct Emission {
    ParticleShape shape = ParticleShape::Spark;
    float duration = 1; // of the emission
    bool loops = false;
    float delay = 0;
    int burst = 0;  // particles at once when it starts
    float rate = 0; // particles per second
    glm::vec2 life{0.4f, 0.7f};
    glm::vec2 speed{1, 3};
    glm::vec2 size{0.08f, 0.16f};
    float endSize = 0;     // fraction of the size that is left at the end; it grows fast and shrinks late
    float spread = 180;    // degrees around the forward axis; 180 is everywhere
    float radius = 0.1f;   // around the object, where particles begin
    float gravity = 0;     // down, per second squared; what falls comes to rest on the ground
    float drag = 1.5f;     // fraction of the speed lost per second
    bool isLocal = false;  // particles move with the object
    bool isLevel = false;  // particles begin and set off in the horizontal plane
    bool isRing = false;   // particles begin at `radius`, evenly spaced, and set off away from the middle
    float height = 0;      // particles begin at least this high above the ground: a hit at the feet shows on the body
    float lift = 0;        // upward speed on top of `speed`, up to half less for each particle
    float orbit = 0;       // degrees a second around the object; only for local particles
    bool isTinted = false; // `Tint` replaces its colours, but not their alpha
    bool isBehind = false; // whoever stands in it covers it, as is always so with clouds
    Color startColor = Rgb(0xFFD84A);
    std::optional<Color> midColor; // halfway through its life
    Color endColor = Rgb(0xFF5A2A, 0);
    REFLECT(Emission, shape, duration, loops, delay, burst, rate, life, speed, size, endSize, spread, radius, gravity,
            drag, isLocal, isLevel, isRing, height, lift, orbit, isTinted, isBehind, startColor, midColor, endColor)

    Color ColorAt(float progress) const;
    /// As a fraction of a particle's own size.
    float SizeAt(float progress) const;
    ViewPass Pass() const { return isBehind ? ViewPass::Bodies : PassOf(shape); }
};

/// Throws out short-lived shapes: hits, dust, flames, sparkles. Several below each other make one effect.
class ParticleSystem : public Renderer {
public:
    Emission emission;
    bool playsOnEnable = true;
    REFLECT(ParticleSystem, emission, playsOnEnable)

    /// From the start, with all systems below this one.
    void Play(bool withChildren = true);
    /// Throws out nothing more; what flies goes on.
    void Stop(bool withChildren = true);
    /// Removes what flies, too.
    void Clear(bool withChildren = true);
    bool IsPlaying() const { return isPlaying; }
    /// Whether anything is still to be seen or to come, here or below.
    bool IsAlive() const;
    /// Until the last particle of one run is gone, here and below.
    float TotalDuration() const;

    /// Colours the systems on and below the object whose emission `isTinted`. Without a colour they stay off.
    static void Tint(SceneObject& effect, std::optional<Color> color);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    std::uint32_t Passes() const override;
    float Reach() const override;
    /// Clouds, and what `isBehind`, are sorted behind everybody who stands in them.
    float Setback() const override;
    void Draw(WorldCanvas& canvas, ViewPass pass) override;

private:
    struct Particle {
        glm::vec3 position;
        glm::vec3 velocity;
        float age;
        float life;
        float size;
        float turn;       // degrees
        float baseHeight; // of the object when the particle began
    };
    void Emit(int count);
    Particle MakeParticle();
    void Move(float seconds);

    std::vector<Particle> particles;
    float moment = 0; // since the start, without the delay
    float owed = 0;   // of a particle, by the rate
    int emitted = 0;
    bool owesBurst = false;
    bool isPlaying = false;
};

} // namespace engine
