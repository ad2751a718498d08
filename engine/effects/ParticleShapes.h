#pragma once
#include "engine/data/Reflect.h"
#include "engine/draw/Color.h"

#include <cstdint>
#include <glm/vec3.hpp>

namespace engine {

class WorldCanvas;
enum class ViewPass : std::uint8_t;

/// How a particle is drawn. Its size is its radius unless said otherwise.
enum class ParticleShape {
    Spark,  // a bright dot in a halo
    Ball,   // a plain disc
    Smoke,  // a soft cloud
    Streak, // a line of light along its way
    Star,
    Leaf,   // a tumbling oval
    Wave,   // a ring on the ground
    Flash,  // a spiky burst of light: the first moment of a hit
    Puff,   // a round cloud with a lit side: fireballs, dust
    Flame,  // a tongue of fire
    Drop,   // juice, stretched along its way
    Shard,  // a splinter of ice or stone that points where it flies
    Bubble, // also a shield around a unit
    Cross,  // healing
    Bolt,   // lightning as long as its size, pointing where it flies, or up
    Slash,  // the arc of a blade around the particle, from -`spread` to `spread` degrees
    Beam,   // a pillar of light, six times as high as its radius
    Shine,  // light on the ground
    Scorch, // a soft mark on the ground
    Splat,  // a puddle with droplets around it
    Cracks, // in the ground
};
REFLECT_NAMED_ENUM(ParticleShape, Spark, Ball, Smoke, Streak, Star, Leaf, Wave, Flash, Puff, Flame, Drop, Shard, Bubble,
                   Cross, Bolt, Slash, Beam, Shine, Scorch, Splat, Cracks)

/// One particle as it looks in this frame.
struct ParticleLook {
    glm::vec3 center;
    glm::vec3 velocity;
    float size;
    Color color;
    float age;      // seconds
    float progress; // through its life, from 0 to 1
    float turn;     // degrees; random, so it also seeds what is irregular about the shape
    float yaw;      // of its system
    float spread;   // of its emission
};

/// Marks on the ground lie below telegraphs, and clouds among the bodies, behind whoever stands in them, so that
/// neither hides what matters more.
ViewPass PassOf(ParticleShape shape);
void DrawParticle(WorldCanvas& canvas, ParticleShape shape, const ParticleLook& particle);

} // namespace engine
