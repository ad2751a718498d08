#include "game/hud/battle/BossHpBar.h"

#include "engine/core/Time.h"
#include "engine/tween/UiTweens.h"
#include "engine/ui/UiRect.h"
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

void BossArrival::Announce(const std::string& name, const std::string& note) {
    constexpr float unfolding = 0.25f, fading = 0.3f; // seconds
    constexpr float staying = AttackableUnit::bossAnnouncementTime - unfolding - fading;
    constexpr float readingOfLetter = 0.03f; // on top of the time for which the band stays
    KillTweens(*this);
    txtName->text = name;
    txtNote->text = note;
    band->alpha = txtNote->alpha = 1;
    engine::UiRect& notePlace = *txtNote->GetObject().rect;
    notePlace.anchoredPosition = noteOnBand;
    GetTransform().SetLocalScale({1, 0, 1});
    GetObject().SetActive(true);
    StartSequence(*this)
        .Append(TweenScale(*this, 1, unfolding).SetEase(engine::Ease::OutBack))
        .AppendInterval(staying)
        .Append(TweenAlpha(*band, 0, fading))
        .Join(TweenAnchoredPosition(notePlace, noteAtTop, fading))
        .AppendInterval(readingOfLetter * static_cast<float>(note.size()))
        .Append(TweenAlpha(*txtNote, 0, fading))
        .OnComplete([this] { GetObject().SetActive(false); });
}

void BossArrival::OnDisabled() {
    KillTweens(*this);
    GetObject().SetActive(false); // a HUD that comes back has nothing new to tell
}

} // namespace game
