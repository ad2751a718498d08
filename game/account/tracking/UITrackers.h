#pragma once
#include "engine/ui/Button.h"
#include "game/core/UINameType.h"

#include <cstdint>
#include <string>

namespace game {

struct BaseTrackingData;

/// Base of the components with which a layout reports taps and views to analytics, without code in its screen.
class AUITracker : public engine::Component {
public:
    std::string eventType, eventName, extraJson;
    REFLECT(AUITracker, eventType, eventName, extraJson)

    /// Posts the tracker's record on the tracking bus.
    virtual void TriggerTrackingEvent() = 0;

protected:
    static std::int64_t GetCurrentTime(); // Unix milliseconds
    /// A constant: the upload gives each event an id of its own.
    static std::string GenerateEventId() { return "event-id"; }

    BaseTrackingData CommonFields() const;
    void PostScreenView(std::string screenName, bool onlyAttribution) const;
};

/// Reports each click of a button as "[category] name of this object".
class UI_ButtonTracker final : public AUITracker {
public:
    std::string category;
    engine::Ref<engine::Button> button;
    UINameType nextUINameType = UINameType::Undefined; // where the button leads
    REFLECT_DERIVED(UI_ButtonTracker, AUITracker, category, button, nextUINameType)

    void TriggerTrackingEvent() override;
    void OnCreated() override;
};

/// Reports a window each time that it has come in.
class UI_ScreenTracker final : public AUITracker {
public:
    engine::Ref<engine::SceneObject> trackingWindow;
    UINameType windowType = UINameType::Undefined;
    bool onlyAttribution = false;
    REFLECT_DERIVED(UI_ScreenTracker, AUITracker, trackingWindow, windowType, onlyAttribution)

    void TriggerTrackingEvent() override;
    void OnCreated() override;
    void OnDestroyed() override;

private:
    bool hasWindow = false;
};

/// Reports its own object by name, each time that it is switched on.
class UI_ViewTracker final : public AUITracker {
public:
    bool onlyAttribution = false;
    REFLECT_DERIVED(UI_ViewTracker, AUITracker, onlyAttribution)

    void TriggerTrackingEvent() override { PostScreenView(Name(), onlyAttribution); }
    void OnEnabled() override { TriggerTrackingEvent(); }
};

} // namespace game
