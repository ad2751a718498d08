/*
 * Validates one buff record: first its own numbers, then its template, then each effect, which
 * adds its findings to the same RecordCheck.
 */
#include "game/arena/entities/content/BuffRecord.h"

#include "game/arena/entities/buffs/ArenaBuff.h"
#include "game/arena/entities/content/RecordCheck.h"

namespace arena {

void ScriptableBaseBuffData::Check(RecordCheck& check) const {
    check.Require(duration >= noTimeLimit, "duration must be at least -1");
    check.Require(tick >= 0, "tick must be at least 0");
    check.Require(maxStackCount >= 1, "maxStackCount must be at least 1");
    check.Template<ArenaBuff>(templates::buff, buffControllerName);
    for (const engine::Ref<ABuffEffectCreator>& creator : effectCreator) {
        check.Require(static_cast<bool>(creator), "an effect is missing");
        // The gap has just been reported; skipping it keeps NeedsTicks and Check from being called
        // through a null reference.
        if (!creator) continue;
        check.Require(tick > 0 || !creator->NeedsTicks(), "an effect needs a tick");
        creator->Check(check);
    }
}

} // namespace arena
