#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <array>
#include <functional>
#include <glm/vec3.hpp>

namespace game {

class AttackableUnit;
struct CharacterDieParameters;

/// Plays a boss's jumps for its tree. It sits on the model's part "Helper". A jump goes on when the tree gives up its
/// task, and ends without its callback when the jumper dies.
class BotMinotaurHelper : public engine::Component {
public:
    REFLECT(BotMinotaurHelper)

    using Done = std::function<void()>;
    static constexpr glm::vec3 arenaCenter{8.5f, 0, 8.5f};

    struct Hop {
        float time = 0; // seconds up, and as many down
        float height = 0;
    };
    struct TripleSlam {
        std::array<Hop, 3> hops{};
        float delay = 0;     // seconds between two hops
        float jumpSpeed = 0; // of the jump to the centre
    };

    /// Jumps to the centre and hops there. `onCast` gets the id of each hop's spell as the hop starts.
    void PlayAnim(AttackableUnit& unit, const TripleSlam& slam, std::function<void(int)> onCast, Done done);
    /// High and untouchable. Speeds are those of rising and falling, in units a second.
    void JumpToCenterPos(AttackableUnit& unit, float speed, Done done);
    void JumpToPos(AttackableUnit& unit, float speed, const glm::vec3& goal, Done done);
    void OnInterrupt();

    void OnCreated() override;

private:
    void Jump(AttackableUnit& unit, const glm::vec3& goal, float apex, float speed, Done done);
    void PlayHops(const TripleSlam& slam, const std::function<void(int)>& onCast, const Done& done);
    void SetHeight(float height);
    void SetUntouchable(bool isOn);
    void OnCharacterDie(const CharacterDieParameters& death);

    engine::Ref<AttackableUnit> jumper;
    bool isUntouchable = false;
};

} // namespace game
