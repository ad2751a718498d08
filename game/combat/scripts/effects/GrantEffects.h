#pragma once
#include "game/combat/scripts/effects/ABuffEffect.h"

namespace game {

class Spell;

/// Grants the carrier another buff, from the same source, when its own buff is added.
class AddBuffEffect : public ABuffEffect {
public:
    static constexpr ScriptLabel labels[]{{"buff_should_add_id", "BuffDatas"}};

    using ABuffEffect::ABuffEffect;
    BuffEffectType GetType() const override { return BuffEffectType::AddBuff; }
    void OnAdd() override { Grant(); }

protected:
    void Grant() const;

private:
    int buffShouldAddId = Whole("buff_should_add_id");
};

/// The same at every trigger and tick instead.
class AddBuffTriggerEffect : public AddBuffEffect {
public:
    using AddBuffEffect::AddBuffEffect;
    void OnAdd() override {}
    void OnTrigger() override { Grant(); }
};

/// The carrier has spell `Cookie1` until the buff ends.
class AddSpellEffect : public ABuffEffect {
public:
    static constexpr std::string_view firstCookieLinksTo = "SpellDatas";

    std::shared_ptr<Spell> SpellShouldAdd; // none without a row

    explicit AddSpellEffect(const BuffEffectSetup& setup);
    BuffEffectType GetType() const override { return BuffEffectType::AddNewSpell; }
    void OnAdd() override;
    void OnEnd() override;
};

/// Hands `Cookie2` to `Cookie6` to the carrier's spell `Cookie1`, whose script gives them their meaning. The end
/// doesn't take the upgrade back.
class UpgradeSpell : public ABuffEffect {
public:
    static constexpr std::string_view firstCookieLinksTo = "SpellDatas";

    using ABuffEffect::ABuffEffect;
    BuffEffectType GetType() const override { return BuffEffectType::UpgradeSpell; }
    void OnAdd() override;
};

/// Shows visual effect `Cookie1` on the carrier at each trigger and tick.
class BuffVfxPlayer : public ABuffEffect {
public:
    static constexpr std::string_view firstCookieLinksTo = "VfxDatas";

    using ABuffEffect::ABuffEffect;
    BuffEffectType GetType() const override { return BuffEffectType::None; }
    void OnTrigger() override;
};

/// Shortens the running cooldowns of the carrier by `Cookie1` seconds and `Cookie2` percent for each stack. Rows can't
/// name it.
class CooldownBuffEffect : public ABuffEffect {
public:
    using ABuffEffect::ABuffEffect;
    BuffEffectType GetType() const override { return BuffEffectType::Cooldown; }
    void OnTrigger() override;
};

} // namespace game
