#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/time/NormalTimeListener.h"

#include <cstdint>
#include <memory>

namespace game {

struct BaseEventModel;

/// Drives the entry of a timed event: grey with a countdown before the event, hidden after its results. The entry is a
/// `Button` with the children "icn_btn", "icn_notify" and "txt_time". Its timers end with this object.
class EventButton {
public:
    EventButton(engine::SceneObject& entry, std::shared_ptr<const BaseEventModel> event);
    virtual ~EventButton() = default;

    void Init();

protected:
    /// Milliseconds until the event ends.
    virtual void SetTimeLeft(std::int64_t timeLeft) = 0;

private:
    void SetShowing(bool isShowing);
    void SetWaiting(bool isWaiting);
    void ShowWaitTime(std::int64_t milliseconds);

    engine::Ref<engine::SceneObject> go, goNotify;
    engine::Ref<engine::Image> icn;
    engine::Ref<engine::Text> txtTime;
    engine::Ref<engine::Button> btn;
    std::shared_ptr<const BaseEventModel> baseEvent; // may be none
    NormalTimeListener baseEventWaitTime, baseEventTime, baseEventEndShowTime;
    std::int64_t curTimeLeft = -1; // seconds, as shown
};

class RacingEventButton final : public EventButton {
public:
    using EventButton::EventButton;

private:
    void SetTimeLeft(std::int64_t timeLeft) override;
};

class SurvivalEventButton final : public EventButton {
public:
    using EventButton::EventButton;

private:
    void SetTimeLeft(std::int64_t timeLeft) override;
};

} // namespace game
