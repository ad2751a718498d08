#pragma once
#include "game/arena/entities/content/ArenaRecord.h"

#include <vector>

namespace arena {

/// Whom a spell may affect; flags.
enum class ArenaTargetFilter : std::uint8_t { None = 0, Self = 1, Ally = 2, Enemy = 4, All = 7 };
REFLECT_ENUM(ArenaTargetFilter, None, Self, Ally, Enemy, All)

/// What all attacks, skills and passives have. Times are milliseconds.
class ScriptableBaseSpellData : public ArenaRecord {
public:
    std::string spellName;
    std::string description;
    std::string iconPath;
    float castRange = 0; // units
    ArenaTargetFilter targetFilter = ArenaTargetFilter::None;
    bool ableToCancelWhileExecuting = false;
    bool revealWhenExecuting = true; // shows a caster who hides in a bush
    bool revealWhenAiming = true;
    std::string spellControllerName;   // its template
    std::string virtualControllerPath; // its touch control
    std::string indicatorId;
    int cooldown = 0;
    int castDuration = 0;
    int castTriggerFrame = 0; // the moment within the cast at which it takes effect
    int channelDuration = 0;
    int requireChannelDuration = 0; // nothing reads it
    float flatDamage = 0;
    float damageScale = 0; // percent of the caster's attack
    bool canMoveOnCasting = false;
    bool canRotateOnCasting = false;
    bool canMoveOnChannelling = false;
    bool canRotateOnChanneling = false;
    std::string castAnimation; // this and the next three: triggers of the animator
    std::string finishCastAnimation;
    std::string channelAnimation;
    std::string finishChannelAnimation;
    std::vector<KeyValuePairData> additionalData;
    REFLECT(ScriptableBaseSpellData, spellName, description, iconPath, castRange, targetFilter,
            ableToCancelWhileExecuting, revealWhenExecuting, revealWhenAiming, spellControllerName,
            virtualControllerPath, indicatorId, cooldown, castDuration, castTriggerFrame, channelDuration,
            requireChannelDuration, flatDamage, damageScale, canMoveOnCasting, canRotateOnCasting, canMoveOnChannelling,
            canRotateOnChanneling, castAnimation, finishCastAnimation, channelAnimation, finishChannelAnimation,
            additionalData)

    void Check(RecordCheck& check) const override;
};

/// Base of the blockchain heroes' passives. Only these five fields can be authored: a passive has no range, target,
/// timing or animation, and never reveals its owner.
class BaseNftHeroPassiveData : public ScriptableBaseSpellData {
public:
    REFLECT(BaseNftHeroPassiveData, spellName, description, iconPath, spellControllerName, additionalData)

    BaseNftHeroPassiveData() { revealWhenExecuting = revealWhenAiming = false; }
};

} // namespace arena
