/*
 * Fills a sheet with a hero's skills and weapon, one tab for each, and explains the chosen one.
 * `Show` gathers the abilities from the content records and takes the cooldown rate from the
 * hero's stats; `Explain` then writes the texts, at once for the first tab and later whenever a
 * tab is switched on.
 */
#include "game/arena/session/lobby/ArenaSkillSheet.h"

#include "engine/assets/Assets.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/content/SpellRecords.h"
#include "game/arena/world/hud/ShowSprite.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/BaseStatDefinitions.h"
#include "game/content/rows/StatDefinition.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/ui/lookups/ExtensionUI.h"

using namespace engine;

namespace arena {
namespace {

/// The record, outside the arena's scene. Null when there is none.
template <class Record>
const Record* RecordOf(const RecordKind& kind, std::string_view id) {
    // A record of another type gives null too, just like a missing one.
    return dynamic_cast<const Record*>(Assets::TryLoad<DataAsset>(kind.PathOf(id)).Get());
}

/// The skills by slot, then the weapon.
std::vector<ArenaSkillSheet::Ability> AbilitiesOf(const game::HeroInfoViewModel& hero) {
    std::vector<ArenaSkillSheet::Ability> abilities;
    const auto* row =
        RecordOf<ScriptableBaseCharacterData>(records::character, std::to_string(hero.HeroData->ingame_id));
    for (const std::string& id : row ? row->activeSpellIDs : std::vector<std::string>()) {
        const auto* skill = RecordOf<ScriptableBaseSpellData>(records::spell, id);
        // A skill without a record is left out, and the later ones move up a tab.
        if (skill) abilities.push_back({skill->spellName, skill->iconPath, skill->description, skill->cooldown});
    }

    const auto worn = hero.Worn(game::EquipmentType::Weapon);
    const auto* weapon =
        worn ? RecordOf<ScriptableBaseEquipmentData>(records::equipment, std::to_string(worn->ingame_id)) : nullptr;
    const auto* attack =
        weapon ? RecordOf<ScriptableBaseSpellData>(records::spell, weapon->overrideNormalAttackID) : nullptr;
    // Weapons may share an attack, and its pace is a stat of the hero.
    if (attack) abilities.push_back({weapon->equipmentName, weapon->iconPath, attack->description});
    return abilities;
}

} // namespace

void ArenaSkillSheet::Show(const game::HeroInfoViewModel& hero) {
    const std::vector<Ability> abilities = AbilitiesOf(hero);
    // Nothing to show hides the whole sheet; the code below relies on a first ability.
    GetObject().SetActive(!abilities.empty());
    if (abilities.empty()) return;

    // Reset, as a hero without this stat would otherwise keep the rate of the one shown before. It
    // must be set before `Explain` uses it.
    haste = 0;
    for (const game::Stat& stat : hero.GetFinalStatListCalculated()) {
        if (stat.StatData().ID == static_cast<int>(game::BaseStatDefinitions::hero_skill_cd_rate)) haste = stat.Total();
    }
    const auto fill = [this](const Ability& ability, ArenaSkillTab& tab, int place) {
        ShowSprite(*tab.icon, ability.iconPath);
        // Set silently, so that a handler left from an earlier hero isn't called.
        tab.toggle->SetOnSilently(place == 0);
        tab.toggle->onValueChanged.RemoveAllOf(this);
        // Takes a copy of the ability, because the list is gone when `Show` returns.
        tab.toggle->onValueChanged.Add(this, [this, ability](bool isOn) {
            if (isOn) Explain(ability);
        });
    };
    game::ExtensionUI::FillData<ArenaSkillTab>(*tabs, abilities, fill);
    Explain(abilities.front());
}

void ArenaSkillSheet::Explain(const Ability& ability) {
    txtName->text = ability.name;
    txtDescription->text = ability.description;
    // A weapon has a rest of 0, which hides the parent object and not just the number.
    txtRest->GetObject().Parent()->SetActive(ability.rest > 0);
    // From milliseconds, less the hero's rate, to three significant digits: 8000 with a haste of
    // 0.25 is 8 * 0.75, shown as "6 s".
    txtRest->text = fmt::format("{:.3g} s", static_cast<float>(ability.rest) / 1000 * (1 - haste));
}

} // namespace arena
