#pragma once
#include "engine/core/Random.h"
#include "engine/core/Rotation.h"
#include "engine/tween/Tween.h"
#include "game/core/AdditionalKeyValue.h"
#include "game/core/TeamId.h"

#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <span>
#include <string>
#include <string_view>

namespace game {

/// Directions, chance and script values, as battles need them. Angles are in degrees: 0 is ahead (z), 90 is right (x).
class GameHelper {
public:
    static constexpr float ISOMETRIC_ANGLE = 45;
    static constexpr bool USE_ISOMETRIC_VIEW = false;
    static constexpr float NAV_MESH_AGENT_SPEED_MULTIPLY = 1;
    static constexpr float CHARACTER_TURN_RATE = 25;
    static constexpr TeamId PVE_LOCAL_TEAM = TeamId::TeamA;
    static constexpr TeamId PVE_MONSTER_TEAM = TeamId::TeamMonster;

    static constexpr std::string_view TOXIC = "toxic";
    static constexpr std::string_view ICE = "ice";
    static constexpr std::string_view FIRE = "fire";
    static constexpr std::string_view ELECTRO = "electro";

    static constexpr std::string_view COLLIDER_DETECTOR_MASK_NAME = "ColliderDetector";
    // Values of materials that show hits and states.
    static constexpr std::string_view MATERIAL_FRESNEL_ACTIVE = "_Fresnel_Active";
    static constexpr std::string_view MATERIAL_HIGHLIGHT_COLOR = "_HighlightColor";
    static constexpr std::string_view MATERIAL_FREEZE_ACTIVE = "_Freeze_Active";
    static constexpr std::string_view MATERIAL_BURN_ACTIVE = "_Burn_Active";
    static constexpr std::string_view MATERIAL_BURN_POWER = "_BurnPower";
    static constexpr std::string_view MATERIAL_SNOW_OPACITY = "_SnowOpacity";
    static constexpr std::string_view MATERIAL_SNOW_COLOR = "_SnowColor";

    /// Turns where the player points on the screen into where that is in the world.
    static glm::vec3 ModifyDirectByCurrentView(const glm::vec3& direction) {
        return USE_ISOMETRIC_VIEW ? ConvertToIsometricDirect(direction) : direction;
    }
    static glm::vec3 ConvertToIsometricDirect(const glm::vec3& direction) {
        return engine::Rotation::FromYaw(ISOMETRIC_ANGLE) * direction;
    }
    static glm::vec3 InputDirectToWorldDirect(glm::vec2 input) { return {input.x, 0, input.y}; }
    static float Angle(const glm::vec3& direction) { return engine::Rotation::YawOf(direction); }
    static float Angle2D(glm::vec2 direction) { return Angle(InputDirectToWorldDirect(direction)); }
    static glm::quat RotationFromDirection(const glm::vec3& direction) { return engine::Rotation::Facing(direction); }

    /// Calls back once after some seconds, as long as the owner exists. Killing the handle cancels it.
    template <class O>
    static engine::Tween DelayAction(O& owner, float time, std::function<void()> callback,
                                     bool ignoreTimeScale = false) {
        return engine::CallAfter(owner, time, std::move(callback)).SetUnscaled(ignoreTimeScale);
    }

    /// From 0 to 1.
    static float PsudoRandom() { return engine::Random::Range(0.0f, 1.0f); }
    /// In percent.
    static bool Chance(float percent) { return engine::Random::Chance(percent / 100); }
    /// An index, each as often as its weight says; -1 when there are none.
    static int ChooseRandom(std::span<const float> probs);

    /// The value with this label, or none; blanks in labels don't count.
    static const std::string* FindDataValueByName(std::string_view name, std::span<const AdditionalKeyValue> datas);
    /// The same, but throws `std::invalid_argument` when there is none.
    static const std::string& GetDataValueByName(std::string_view name, std::span<const AdditionalKeyValue> datas);

    static void OpenURL(const std::string& url);
};

} // namespace game
