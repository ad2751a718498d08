#pragma once
#include "engine/ui/Button.h"
#include "game/backend/models/DailyModels.h"
#include "game/backend/models/ShopModels.h"
#include "game/session/ViewModel.h"
#include "game/ui/panels/APanel.h"
#include "game/ui/widgets/ItemTimeLeft.h"

#include <memory>
#include <vector>

namespace game {

/// The lobby's way to something that runs for a while: there as long as the server's list begins with a running one.
template <class Event>
class EventShopPanel : public APanel {
public:
    engine::Ref<engine::Button> btnClick;
    engine::Ref<ItemTimeLeft> timer;
    REFLECT_DERIVED(EventShopPanel, APanel, btnClick, timer)

    void Open() override;
    void Close() override;

    void OnCreated() override { btnClick->onClick.Add(this, &EventShopPanel::OnClick); }

protected:
    using List = ViewModelFetch<std::vector<Event>>;
    virtual std::shared_ptr<List> GetList() const = 0;
    virtual void OnClick() = 0;
    virtual void OnEventShown(const Event& event) {}

private:
    void Show();
    std::shared_ptr<List> shownList; // of the login that it shows
};

class PanelMysticalShop final : public EventShopPanel<MysticalShopData> {
public:
    REFLECT_DERIVED(PanelMysticalShop, EventShopPanel<MysticalShopData>)

    void OnCreated() override;

private:
    std::shared_ptr<List> GetList() const override;
    void OnClick() override;
};

class PanelLunarEventShop final : public EventShopPanel<LunarEventData> {
public:
    REFLECT_DERIVED(PanelLunarEventShop, EventShopPanel<LunarEventData>)

private:
    std::shared_ptr<List> GetList() const override;
    /// The first time, the event introduces itself.
    void OnClick() override;
    void OnEventShown(const LunarEventData& event) override;
};

class PanelLunarDailyCheckIn final : public EventShopPanel<LunarCheckInData> {
public:
    engine::Ref<engine::SceneObject> dot; // while a day can be claimed
    REFLECT_DERIVED(PanelLunarDailyCheckIn, EventShopPanel<LunarCheckInData>, dot)

private:
    std::shared_ptr<List> GetList() const override;
    void OnClick() override;
    void OnEventShown(const LunarCheckInData& event) override;
};

} // namespace game
