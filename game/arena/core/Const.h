#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <glm/vec3.hpp>
#include <span>
#include <string>
#include <string_view>

namespace arena {

enum class EntityTag : std::int32_t { Undefined, Unit, Projectile, HardProp, SoftProp };
REFLECT_ENUM(EntityTag, Undefined, Unit, Projectile, HardProp, SoftProp)

/// Those in `Free` are hostile to everybody, also to each other.
enum class ArenaTeam : std::int32_t { Undefined, Free, Neutral, TeamA, TeamB };
REFLECT_ENUM(ArenaTeam, Undefined, Free, Neutral, TeamA, TeamB)

/// A value of a record that only its consumer understands.
struct KeyValuePairData {
    std::string key;
    std::string value;
    REFLECT(KeyValuePairData, key, value)
};
using AdditionalData = std::span<const KeyValuePairData>;

/// Rounds toward zero. NaN gives 0, and what lies beyond an `int` gives the nearest one.
int Truncate(float value);
/// The unit vector, or zero for a vector of at most 0.00001.
glm::vec3 Normalized(const glm::vec3& vector);

// The status modifiers LOCK_MOVEMENT_STATUS, LOCK_ROTATION_STATUS and STUN_STATUS are in CharacterStatuses.h.
namespace Const {

inline constexpr float WAIT_FOR_PLAYER_CONNECT_TIME = 10;     // seconds
inline constexpr float ATTACK_SOFT_LOCK_ROTATION_TIME = 0.5f; // seconds that an attack keeps its hero facing the target
inline constexpr float BUSH_ACTION_REVEAL_TIME = 1.5f;        // seconds that acting or being hit reveals a hidden hero

inline constexpr char DEFAULT_CHARACTER_CONTROLLER_NAME[] = "DefaultCharacter";
inline constexpr char DEFAULT_EQUIPMENT_CONTROLLER_NAME[] = "DefaultEquipment";
inline constexpr char DEFAULT_PROJECTILE_CONTROLLER_NAME[] = "DefaultProjectile";
inline constexpr char DEFAULT_BUFF_CONTROLLER_NAME[] = "DefaultBuff";
inline constexpr char DEFAULT_PROP_CONTROLLER_NAME[] = "DefaultProp";
inline constexpr char DEFAULT_VFX_HANDLER_NAME[] = "DefaultVfxHandler";
inline constexpr char DEFAULT_SFX_HANDLER_NAME[] = "DefaultSfxHandler";

inline constexpr char DEFAULT_CHARACTER_LAYER[] = "Character";
inline constexpr char HARD_BLOCK_LAYER[] = "HardBlock";
inline constexpr char SOFT_BLOCK_LAYER[] = "SoftBlock";
inline constexpr char COLLISION_DETECTOR_LAYER[] = "Collider Detector";
inline constexpr char BUSH_OBJECT_TAG[] = "ArenaBushGrass";

inline constexpr int DEFAULT_NFT_SKIN_ID = 2;
inline constexpr char ARENA_REGEN_BUFF_ID[] = "regen_passive_buff";
inline constexpr char MULTIPLE_LOGIN[] = "multiple_login"; // why the older connection of a player is kicked

struct NftPassiveIdConverter {
    /// The spell behind the backend's number of a passive; empty when it has none.
    static std::string_view Convert(int id);
};

} // namespace Const
} // namespace arena
