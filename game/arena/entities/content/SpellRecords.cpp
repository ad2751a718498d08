/*
 * Checks one authored spell record: the template, indicator and touch control that it names, and
 * the timing of its cast.
 */
#include "game/arena/entities/content/SpellRecords.h"

#include "game/arena/abilities/framework/ArenaSpell.h"
#include "game/arena/entities/content/PresentationRecords.h"
#include "game/arena/entities/content/RecordCheck.h"
#include "game/arena/session/input/VirtualControls.h"

namespace arena {

void ScriptableBaseSpellData::Check(RecordCheck& check) const {
    check.Template<AArenaSpell>(templates::spell, spellControllerName);
    check.OptionalRecord<BaseSpellIndicatorData>(records::indicator, indicatorId);
    if (!virtualControllerPath.empty()) {
        check.Require(engine::Assets::TryLoad<BaseSpellUIVirtualController>(virtualControllerPath).Get(),
                      "virtualControllerPath names no touch control");
        if (!iconPath.empty()) check.Label(LabelList::Sprites, iconPath);
    }
    // A negative castDuration lifts the upper bound. With a duration of 500 a trigger at 500
    // passes and one at 501 fails; with -1 every trigger from 0 up passes.
    check.Require(castTriggerFrame >= 0 && (castDuration < 0 || castTriggerFrame <= castDuration),
                  "castTriggerFrame must lie within the cast");
}

} // namespace arena
