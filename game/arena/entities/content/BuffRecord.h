#pragma once
#include "engine/assets/Reference.h"
#include "game/arena/entities/buffs/BuffEffect.h"
#include "game/arena/entities/content/ArenaRecord.h"

namespace arena {

enum class BuffType : std::int32_t { Undefined, Positive, Negative };
REFLECT_ENUM(BuffType, Undefined, Positive, Negative)

/// A kind of buff. `EffectCreators.h` lists the effects that it can have.
///
///     "stun_buff": {"buffName": "Stunned", "type": "Negative", "stackType": "Independence", "duration": 1000,
///                   "effectCreator": [{"class": "StunBuffEffectCreator"}]}
class ScriptableBaseBuffData : public ArenaRecord {
public:
    static constexpr int noTimeLimit = -1;

    std::string buffName;
    std::string iconPath;
    std::string description;
    BuffType type = BuffType::Undefined;
    BuffStackLogic stackType{};
    int duration = 0; // milliseconds, or `noTimeLimit`
    int tick = 0;     // milliseconds; 0 never ticks
    bool unlimitedStackCount = false;
    int maxStackCount = 1;
    std::string buffControllerName; // its template; empty for the default one
    std::vector<KeyValuePairData> additionalData;
    std::vector<engine::Ref<ABuffEffectCreator>> effectCreator;
    REFLECT(ScriptableBaseBuffData, buffName, iconPath, description, type, stackType, duration, tick,
            unlimitedStackCount, maxStackCount, buffControllerName, additionalData, effectCreator)

    void Check(RecordCheck& check) const override;
};

} // namespace arena
