#pragma once
#include "engine/assets/Assets.h"
#include "game/arena/entities/content/ArenaRecord.h"
#include "game/arena/entities/content/ResourceLoader.h"

#include <string>

namespace game {
struct ContentFindings;
}

namespace arena {

/// Collects what is wrong with one record.
///
///     void TrapData::Check(RecordCheck& check) const {
///         ScriptableBaseSpellData::Check(check);
///         check.Require(radius > 0, "radius must be above 0");
///         check.Record<ScriptableBaseProjectileData>(records::projectile, trapId);
///         check.OptionalRecord(records::vfx, blastVfxId);
///     }
class RecordCheck {
public:
    RecordCheck(const ArenaRecord& record, const RecordKind& kind, game::ContentFindings& findings)
        : record(record), kind(kind), findings(findings) {}

    void Require(bool holds, std::string_view mistake);

    /// The id names a record of this class, which is returned.
    template <class T = engine::DataAsset>
    const T* Record(const RecordKind& wanted, std::string_view id) {
        const T* found = engine::Assets::TryLoad<T>(wanted.PathOf(id)).Get();
        if (!found) ReportMissing(wanted.noun, id);
        return found;
    }
    /// The same, but the id may be empty.
    template <class T = engine::DataAsset>
    const T* OptionalRecord(const RecordKind& wanted, std::string_view id) {
        return id.empty() ? nullptr : Record<T>(wanted, id);
    }

    /// The name leads to a template that carries this component, which is returned.
    template <class C = engine::Component>
    const C* Template(const TemplateKind& wanted, std::string_view name) {
        const std::string path = wanted.PathOf(name);
        const C* found = engine::Assets::TryLoad<C>(path).Get();
        if (!found) ReportMissing("template", path);
        return found;
    }

    /// The label is in its list, and its asset exists. Returns the asset's path.
    std::string Label(LabelList list, std::string_view label);
    void OptionalAnimator(std::string_view path);

private:
    void ReportMissing(std::string_view noun, std::string_view name);

    const ArenaRecord& record;
    const RecordKind& kind;
    game::ContentFindings& findings;
};

void CheckArenaContent(game::ContentFindings& findings);

} // namespace arena
