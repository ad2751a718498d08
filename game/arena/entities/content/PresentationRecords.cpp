/*
 * Validates the records of effects, sounds and aim marks: all need a template, and effects and
 * sounds also a label whose asset exists.
 */
#include "game/arena/entities/content/PresentationRecords.h"

#include "game/arena/abilities/framework/SpellIndicators.h"
#include "game/arena/entities/content/RecordCheck.h"

namespace arena {

void ScriptableBaseVfxData::Check(RecordCheck& check) const {
    check.Require(lifeTime > 0 || lifeTime == -1, "lifeTime must be above 0, or -1");
    // CreateVfxHandle builds its template name with the same function and flag, so this looks up
    // the template it will use.
    check.Template(templates::vfx, templates::VfxName(controllerPath, useNetwork));
    check.Label(LabelList::Vfxs, graphicPath);
}

void ScriptableBaseSfxData::Check(RecordCheck& check) const {
    check.Template(templates::sfx, controller);
    check.Label(LabelList::SFXs, path);
}

void BaseSpellIndicatorData::Check(RecordCheck& check) const {
    const auto* mark = check.Template<SpellIndicator>(templates::indicator, logicController);
    check.Require(!mark || mark->Reads(*this), "its template needs a record of another class");
}

} // namespace arena
