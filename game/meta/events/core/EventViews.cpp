/*
 * Supplies the pieces that race and survival screens share: portraits of the required heroes, the
 * event's countdown, and texts and faces for rows. The portraits are rebuilt from the event's
 * conditions and look up the player's heroes in the session's cache; a successful choice is
 * announced through an event. The remaining functions keep no state of their own and turn a record
 * into what a label or image shows.
 */
#include "game/meta/events/core/EventViews.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiGroup.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/time/ServiceTime.h"
#include "game/meta/heroes/screens/HeroSelectionWindow.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/lookups/ControllerSprite.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/widgets/Countdown.h"
#include "game/ui/widgets/ItemTimer.h"

#include <fmt/format.h>

using namespace engine;

namespace game {

constexpr float missingAlpha = 0.5f; // of a hero's portrait whom the player can't choose

static std::string FaceOf(const CharacterData& hero) {
    return ControllerSprite::Get(hero.GetAvatarName(false));
}

/// One that can fight; none when the player has no such hero.
static std::shared_ptr<HeroInfoViewModel> OwnHero(int characterId) {
    // Matches by kind of hero, not by individual. If the player has several of the kind, the first
    // in the cache's order that isn't leased is taken.
    for (const auto& [id, hero] : APIManager::Data().VmListHero->DictCachedHero()) {
        const HeroDataModel& record = *hero->HeroData;
        if (record.ingame_id == characterId && record.state != TypeHeroStatus::leased) return hero;
    }
    return nullptr;
}

Task<> EventCondition::Select(std::shared_ptr<HeroInfoViewModel> hero) {
    if (co_await Shown(HeroSelectionWindow::SelectHero(std::move(hero)))) onHeroSelected.Post();
}

void EventCondition::Init(const std::vector<EventConditionData>& conditions) {
    GetObject().SetActive(!conditions.empty());
    // Init may run again for another event, so the old portraits are destroyed first; the exchange
    // leaves the member empty for the new ones.
    for (const auto& portrait : std::exchange(heroAvatars, {})) Destroy(portrait.Get());
    for (const EventConditionData& condition : conditions) {
        const CharacterData* hero = ContentManager::Instance()->GetCharacterData(condition.heroId);
        if (!hero) continue;
        SceneObject& portrait = Instantiate(*heroPrefab, container.Get());
        // Remembered before its parts are checked, so that a portrait skipped below is still
        // destroyed by the next Init.
        heroAvatars.emplace_back(&portrait);
        const SceneObject* face = portrait.Find("mask/icon");
        Image* icon = face ? face->GetComponent<Image>() : nullptr;
        Text* name = portrait.GetInChildren<Text>(true);
        if (!icon || !name) continue;
        icon->sprite = FaceOf(*hero);
        name->text = hero->CharacterName;
        const auto selected = APIManager::Data().VmListHero->SelectedHero();
        const bool isSelected = selected && selected->HeroData->ingame_id == condition.heroId;
        if (SceneObject* mark = portrait.Find("chosen")) mark->SetActive(isSelected);
        if (auto* group = portrait.GetComponent<UiGroup>()) group->alpha = OwnHero(condition.heroId) ? 1 : missingAlpha;
        if (Button* button = portrait.GetComponent<Button>()) {
            // The id and name are copied because the conditions may be gone by the time of a tap.
            // The hero is looked up again then, as the list may have changed since the portrait
            // was drawn.
            button->onClick.Add(this, [this, id = condition.heroId, name = hero->CharacterName] {
                auto own = OwnHero(id);
                own ? Start(Select(std::move(own))) : ToastNew::Show(name + " has not joined you yet");
            });
        }
        portrait.SetActive(true);
    }
}

// Take a start at 100 and an end at 200. At 50 it counts to 100 and shows 50. At 150 it counts to
// 201, and one second is taken off the 51 left, so it shows 50 and reaches zero at 200, the last
// second of the event. From 201 on the timer is hidden and onChange isn't called. One call covers
// one phase: to count to the end after the start has passed, call it again, for instance from
// onChange.
void CountDownEvent(Countdown& countdown, ItemTimer& timer, std::int64_t start, std::int64_t end,
                    std::function<void()> onChange) {
    const std::int64_t now = ServiceTime::CurrentUnixTime();
    timer.GetObject().SetActive(now <= end);
    if (now > end) return countdown.Stop();
    const bool runs = now >= start;
    const std::int64_t lastSecond = runs ? 1 : 0; // an event still runs in the second of its end
    auto show = [text = timer.textTime, lastSecond](std::int64_t left) {
        text->text = ExtensionString::ToTime(std::max<std::int64_t>(left - lastSecond, 0));
    };
    countdown.Start((runs ? end : start) + lastSecond, show, [onChange] {
        ItemTimer::OnEndTimer().Post();
        if (onChange) onChange();
    });
}

bool HasResult(const DataEventLeaderboard& row, bool isSurvival) {
    // A race without extra_data counts as unfinished.
    return isSurvival || (row.extra_data && row.extra_data->finished);
}

std::string RunClock(std::int64_t seconds) {
    // With a day of 86400 seconds, 90249 leaves 3849, which is 1 hour, 4 minutes and 9 seconds:
    // "1:04:09". Below an hour the hours are left out.
    seconds %= ServiceTime::TotalSecondsInDay;
    const std::string hours = seconds >= 3600 ? fmt::format("{}:", seconds / 3600) : "";
    return fmt::format("{}{:02}:{:02}", hours, seconds / 60 % 60, seconds % 60);
}

std::string RunTimeText(const DataEventLeaderboard& row, bool isSurvival) {
    // A time of zero or of exact whole days would read "00:00" in RunClock, so it is treated as no
    // time.
    const bool hasTime = row.time % ServiceTime::TotalSecondsInDay > 0;
    return hasTime && HasResult(row, isSurvival) ? RunClock(row.time) : " ";
}

std::string PlayCostText(const BaseEventModel& event) {
    const auto player = SpecialExtensionGame::MyInfoData();
    // Without player data the cost counts as unaffordable. Energy equal to the cost is enough.
    const bool isShort = !player || player->energy < event.PlayCostItemAmount;
    return fmt::format("<color={}>{}", isShort ? "red" : "green", event.PlayCostItemAmount);
}

std::string PlaysLeftText(const BaseEventModel& event) {
    const int left = event.RemainPlayNum();
    return fmt::format("<color={}>{}</color>/{}", left > 0 ? "green" : "red", left, event.Limit);
}

std::optional<std::string> HeroFace(std::string_view heroId) {
    // Text that isn't a number and a number that belongs to no hero both end in an empty result.
    const std::optional<int> id = ParseNumber<int>(heroId);
    const CharacterData* hero = id ? ContentManager::Instance()->GetCharacterData(*id) : nullptr;
    return hero ? std::optional(FaceOf(*hero)) : std::nullopt;
}

std::string PlayerFace(std::string_view avatarCode) {
    // Avatar codes are read as hero ids. The default face is looked up on each call, even when the
    // hero's own is used, because value_or evaluates its argument first.
    return HeroFace(avatarCode).value_or(ControllerSprite::Get(std::string(SdkGuildHelper::DEFAULT_USER_ICON)));
}

} // namespace game
