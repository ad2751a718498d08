#pragma once
#include "game/content/Scripts.h"

#include <memory>
#include <string_view>

namespace game {

class AttackableUnit;
class BaseEquipment;
class ISpellAction;
class Spell;
struct SpellData;

/// Makes every spell. A script is one line in its folder's class list, and names the labels that it reads:
///
///     class FrostNova : public Spell {
///     public:
///         static constexpr ScriptLabel labels[]{"ring_count", {"shard_id", "ProjectileDatas"}};
///     };
///     SpellCreator::Add<FrostNova>();
class SpellCreator {
public:
    using Scripts = ScriptRegistry<ScriptKind::Spell, Spell>;

    template <class Script>
    static void Add() {
        Scripts::Add<Script>();
    }

    /// The script that the row names, else a plain `Spell`; none without a row.
    static std::shared_ptr<Spell> CreateSpell(AttackableUnit* owner, const SpellData* row,
                                              BaseEquipment* equipment = nullptr);
    /// Throws `std::invalid_argument` for a name that wasn't added.
    static std::shared_ptr<Spell> CreateSpell(std::string_view className, AttackableUnit* owner, const SpellData& row,
                                              BaseEquipment* equipment = nullptr);
    /// Throws `std::invalid_argument`: there are no custom actions.
    static std::unique_ptr<ISpellAction> CreateSpellCustomAction(std::string_view name);
};

} // namespace game
