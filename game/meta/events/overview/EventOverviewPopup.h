#pragma once
#include "engine/screens/BackKey.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/core/TypeEventGameName.h"
#include "game/meta/events/overview/EventOverviewBasePanel.h"
#include "game/meta/shop/rewards/OnlineGiftWheel.h"
#include "game/ui/lists/BaseEleUIType.h"
#include "game/ui/popups/BaseTabPopup.h"

namespace game {

using EleEventBackground = BaseEleUIType<TypeEventGameName, std::string>;
using EleTabEventOverview = BaseEleUIType<TypeEventGameName, engine::Ref<engine::SceneObject>>;

/// The way to the live events: the calendar, and a tab for each event that runs. Toggles and panels stand in the order
/// of `TypeEventGameName`. It can't be left while the wheel turns.
class EventOverviewPopup final : public BaseTabPopup, public engine::IBackTaker {
public:
    engine::Ref<engine::Image> imgBackground;
    engine::Ref<engine::Button> btnOverlay, btnBack;   // a layout that fills the screen needs no overlay
    std::vector<EleEventBackground> arrBackgroundData; // sprites
    std::vector<EleTabEventOverview> listTabElement;
    REFLECT_DERIVED(EventOverviewPopup, BaseTabPopup, imgBackground, btnOverlay, btnBack, arrBackgroundData,
                    listTabElement)

    static void OpenAt(TypeEventGameName tab);

    void OnCreated() override;
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    bool TakeBack() override;

private:
    void ShowTabs();
    engine::Task<> ShowNewDay();
    engine::Task<> ShowWantedTab();
    void OnTabClick(engine::Toggle& toggle) override;
    void OnClickClose();
    void Hide();

    bool _isSpinningLuckySpin = false;
};

/// The daily prize wheel as a tab.
class EventOverviewPanelLuckySpin final : public EventOverviewBasePanel {
public:
    engine::Ref<OnlineGiftWheel> wheel;
    REFLECT_DERIVED(EventOverviewPanelLuckySpin, EventOverviewBasePanel, wheel)

    /// True when a spin starts, false when it has ended or failed.
    static engine::Event<bool>& OnChangeStatusSpin();

    void OnCreated() override;

private:
    engine::Task<> OnFetchData() override;
};

// Tabs of events that no server announces.

class EventOverviewPanelBeginner final : public EventOverviewBasePanel {
public:
    REFLECT_DERIVED(EventOverviewPanelBeginner, EventOverviewBasePanel)

private:
    engine::Task<> OnFetchData() override { co_return; }
};

class EventOverviewPanelTournament final : public EventOverviewBasePanel {
public:
    REFLECT_DERIVED(EventOverviewPanelTournament, EventOverviewBasePanel)

private:
    engine::Task<> OnFetchData() override { co_return; }
};

} // namespace game
