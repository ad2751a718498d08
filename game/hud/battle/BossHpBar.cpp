#include "game/hud/battle/BossHpBar.h"

#include "engine/core/Time.h"
#include "engine/tween/UiTweens.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/extensions/ExtensionCurrency.h"

#include <algorithm>

namespace game {

void BossHpBar::SetPercent(float health, float shield, float maxHealth) {
    filler->fill = maxHealth > 0 ? health / maxHealth : 0;
    virtualHpfiller->fill = maxHealth > 0 ? shield / maxHealth : 0;
    const std::string number = ExtensionCurrency::FormatWithCommas(static_cast<std::int64_t>(health));
    textValue->text = shield > 0 ? "<sprite=5>" + number : number;
}

void BossHpBar::OnFrame() {
    trail->fill = std::max(filler->fill, trail->fill - trailSpeed * engine::Time::Delta());
}

void BossArrival::Announce(const std::string& name) {
    constexpr float unfolding = 0.25f, fading = 0.3f; // seconds
    constexpr float staying = AttackableUnit::bossAnnouncementTime - unfolding - fading;
    KillTweens(*this);
    txtName->text = name;
    group->alpha = 1;
    GetTransform().SetLocalScale({1, 0, 1});
    GetObject().SetActive(true);
    StartSequence(*this)
        .Append(TweenScale(*this, 1, unfolding).SetEase(engine::Ease::OutBack))
        .AppendInterval(staying)
        .Append(TweenAlpha(*group, 0, fading))
        .OnComplete([this] { GetObject().SetActive(false); });
}

void BossArrival::OnDisabled() {
    KillTweens(*this);
    GetObject().SetActive(false); // a HUD that comes back has nothing new to tell
}

} // namespace game
