/*
 * Runs the content check: it loads the records of each kind from their folder and lets every
 * record examine itself through a RecordCheck. All mistakes end in the one ContentFindings that
 * the caller passed in, through Require.
 */
#include "game/arena/entities/content/RecordCheck.h"

#include "engine/animation/AnimatorController.h"
#include "engine/assets/Catalogue.h"
#include "game/content/ContentCheck.h"

#include <fmt/format.h>

using namespace engine;

namespace arena {

void RecordCheck::Require(bool holds, std::string_view mistake) {
    if (!holds) findings.mistakes.push_back(fmt::format("arena {} '{}': {}", kind.noun, record.ID(), mistake));
}

void RecordCheck::ReportMissing(std::string_view noun, std::string_view name) {
    Require(false, fmt::format("there is no fitting {} '{}'", noun, name));
}

std::string RecordCheck::Label(LabelList list, std::string_view label) {
    const AssetReference* reference = ResourceLoader::FindReference(list, label);
    if (!reference) {
        ReportMissing("label", label);
        return {};
    }
    const std::string& path = reference->key;
    // A missing asset is reported, yet its path is still returned; an empty result comes from an
    // unknown label.
    if (!Assets::Has(path)) ReportMissing("asset", path);
    return path;
}

void RecordCheck::OptionalAnimator(std::string_view path) {
    if (!path.empty() && !Assets::TryLoad<AnimatorController>(path)) ReportMissing("animator", path);
}

void CheckArenaContent(game::ContentFindings& findings) {
    using namespace records;
    for (const RecordKind& kind :
         {character, equipment, projectile, mapProp, buff, spell, vfx, powerUp, indicator, sfx, botConfig}) {
        for (const Ref<ArenaRecord>& record : Assets::LoadFolder<ArenaRecord>(kind.folder)) {
            // Each record gets its own check, because the check supplies the kind and id that
            // begin every message.
            RecordCheck check(*record, kind, findings);
            record->Check(check);
        }
    }
}

} // namespace arena
