#pragma once
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/backend/models/EventModels.h"

#include <functional>

// What the tabs, windows and results of races and survivals show alike.

namespace game {

class Countdown;
class HeroInfoViewModel;
class ItemTimer;

/// The portraits of the heroes that an event asks for. Hidden when it asks for none.
class EventCondition final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> heroPrefab; // a button with an image "mask/icon", a mark "chosen" and a text
    engine::Ref<engine::SceneObject> container;
    REFLECT(EventCondition, heroPrefab, container)

    /// The player has chosen another of the heroes, by a tap.
    engine::Event<> onHeroSelected;

    void Init(const std::vector<EventConditionData>& conditions);

private:
    engine::Task<> Select(std::shared_ptr<HeroInfoViewModel> hero);

    std::vector<engine::Ref<engine::SceneObject>> heroAvatars;
};

/// Lets `timer` show the time to an event's start, or to its end once it runs; hides it after the end. `onChange` is
/// called when that moment has passed, after everybody has heard of the timer's end. Times are Unix seconds.
void CountDownEvent(Countdown& countdown, ItemTimer& timer, std::int64_t start, std::int64_t end,
                    std::function<void()> onChange = {});

/// Whether the run has a time and earns a reward: a race counts only when it was finished.
bool HasResult(const DataEventLeaderboard& row, bool isSurvival);
/// "04:09" or "1:04:09". Whole days don't show.
std::string RunClock(std::int64_t seconds);
/// A blank for a run without a result.
std::string RunTimeText(const DataEventLeaderboard& row, bool isSurvival);
/// Red when the player has less energy, whatever item the event costs.
std::string PlayCostText(const BaseEventModel& event);
/// "2/3", with the plays left in green, or in red when there are none.
std::string PlaysLeftText(const BaseEventModel& event);
/// The face of a hero, or none for what isn't the id of one.
std::optional<std::string> HeroFace(std::string_view heroId);
/// The face that a player has chosen, or the default one.
std::string PlayerFace(std::string_view avatarCode);

} // namespace game
