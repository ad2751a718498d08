/*
 * Reports body parts and animations that content rows name but a character's model or animator
 * lacks. The functions at the bottom gather the rows of one check and hand them to a
 * `ModelChecker`, which is built for one character and loads its figure once. Spells lead on to
 * their effects, so a bone name is reached from a spell through the effect's row. Ids without a
 * row and empty names are passed over without a report.
 */
#include "game/content/ModelCheck.h"

#include "engine/assets/Assets.h"
#include "engine/models/Figure.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/rows/BuffData.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/EquipmentGraphicData.h"
#include "game/content/rows/SpellData.h"
#include "game/content/rows/VfxData.h"

using namespace engine;

namespace game {
namespace {

/// What a character can show. A model or animator that is missing altogether is reported elsewhere.
class ModelChecker {
public:
    ModelChecker(const CharacterData& character, RowReport& report)
        : character(character), report(report), figure(Assets::Load<Figure>(character.GetModelName())) {}

    // The animator comes from the caller, because a weapon can give the same character another
    // one.
    void CheckSpell(int id, const std::string& animatorName) {
        const SpellData* spell = report.Storage().SpellDatas.Find(id);
        if (!spell) return;
        const std::string asker = fmt::format("spell {}", id);
        auto animator = Assets::Load<AnimatorController>(animatorName);
        for (const std::string& name : {spell->ChannelAnimation, spell->CastAnimation, spell->FinishCastAnimation,
                                        spell->DashAnimation, spell->ReloadAnimation}) {
            // An empty name means that the spell asks for no animation here. Without an animator
            // nothing can be compared, so a missing one doesn't turn into a mistake for each name.
            if (name.empty() || !animator || animator->Plays(name)) continue;
            report.Mistake(fmt::format("{} asks for the animation '{}', which '{}' lacks", asker, name, animatorName));
        }
        for (const auto* effects : {&spell->ChannelingVfxIDs, &spell->CastingVfxIDs, &spell->LaunchProjectileVfxIDs,
                                    &spell->DashVfxIDs, &spell->ReloadVfxIDs}) {
            for (int effectId : *effects) {
                const VfxData* effect = report.Storage().VfxDatas.Find(effectId);
                if (effect) CheckPart(effect->AttachBoneName, fmt::format("effect {} of {}", effectId, asker));
            }
        }
    }

    // A figure can load and still have no model, so both are tested before the rig is touched.
    bool HasModel() const { return figure && figure->GetModel(); }
    bool HasPart(const std::string& name) const { return HasModel() && figure->GetModel()->GetRig().HasPart(name); }

    // `HasPart` is also false when there is no model, so `HasModel` is asked first; otherwise a
    // missing model would be reported once for each part.
    void CheckPart(const std::string& name, std::string_view asker) {
        if (name.empty() || !HasModel() || HasPart(name)) return;
        report.Mistake(
            fmt::format("{} asks for the part '{}', which '{}' lacks", asker, name, character.GetModelName()));
    }

private:
    // Held by reference, so the checker must not outlive the character or the report.
    const CharacterData& character;
    RowReport& report;
    Ref<Figure> figure;
};

} // namespace

void CheckSpellsOnModel(const CharacterData& character, std::span<const int> spells, RowReport& report) {
    ModelChecker checker(character, report);
    for (int spell : spells) checker.CheckSpell(spell, character.AnimatorName);
}

void CheckWeaponsOnModel(const CharacterData& hero, RowReport& report) {
    ModelChecker checker(hero, report);
    for (const EquipmentData* gear : report.Storage().EquipmentDataDatas.Rows()) {
        // A weapon without target heroes is open to everyone. With the list {1, 2}, hero 3 skips
        // it.
        if (!gear->TargetHeros.empty() && std::ranges::count(gear->TargetHeros, hero.CharID) == 0) continue;
        const std::string animator = hero.GetAnimatorByWeapon(gear->ID);
        for (int spell : {gear->PrimarySpellID, gear->OptionalSpellID}) checker.CheckSpell(spell, animator);
        for (int id : gear->GraphicsID) {
            const EquipmentGraphicData* graphic = report.Storage().EquipmentGraphicDatas.Find(id);
            if (graphic) checker.CheckPart(graphic->AttachBoneName, fmt::format("equipment graphic {}", id));
        }
    }
}

// A debuff is checked on each model by itself and can give one mistake per character. For other
// buffs the loop only gathers whether some model has the part, and at most one mistake follows it.
void CheckBuffOnModels(const BuffData& buff, RowReport& report) {
    const VfxData* effect = report.Storage().VfxDatas.Find(buff.VfxTriggered);
    if (!effect || !effect->HasBoneName()) return;
    const std::string asker = fmt::format("effect {}", effect->VfxID);
    bool isKnown = false;
    for (const CharacterData* character : report.Storage().CharacterDatas.Rows()) {
        ModelChecker checker(*character, report);
        isKnown |= checker.HasPart(effect->AttachBoneName);
        if (buff.IsDebuff) checker.CheckPart(effect->AttachBoneName, asker);
    }
    if (!isKnown && !buff.IsDebuff)
        report.Mistake(fmt::format("{} asks for the part '{}', which no model has", asker, effect->AttachBoneName));
}

} // namespace game
