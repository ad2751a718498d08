#pragma once
#include "game/ui/windows/BaseUIManager.h"

#include <set>

namespace game {

struct CloseWindowEventData;
struct HidePanelEventData;
struct OpenWindowEventData;
struct SceneLoadParameters;
struct ShowPanelEventData;

/// The windows that any scene may need: loading screens, collected rewards, item details. Lies above all scenes and
/// survives them; a second one ends itself. It hears the requests on the event bus.
class OverlayUI final : public BaseUIManager {
public:
    REFLECT_DERIVED(OverlayUI, BaseUIManager)

    /// Empty before the first one was created.
    static engine::Ref<OverlayUI>& Instance();
    /// Lets failed requests show their popups.
    static void FillErrorScreens();

    void HideEventLeaderboard() { CloseWindow(UINameType::EventLeaderboardRewardPopup); }

    void OnCreated() override;

private:
    void OnOpenWindow(const OpenWindowEventData& request);
    void OnCloseWindow(const CloseWindowEventData& request);
    void OnShowPanel(const ShowPanelEventData& request);
    void OnHidePanel(const HidePanelEventData& request);
    void OnSceneStartLoading(const SceneLoadParameters& parameters);
    void OnSceneFinishLoading(const SceneLoadParameters& parameters);
    void OnSceneLoadFailed(const std::exception& failure);

    /// The overlay hears every request in every scene, so it reports those that no manager will answer.
    void ReportIfNobodyHolds(const OpenWindowEventData& request);
    /// Opens with what the server tells about the item.
    engine::Task<> ShowItemDetail(std::shared_ptr<engine::WindowProperties> properties);
    /// A loading screen opens once, however many ask for it, and the first who is done closes it.
    void ShowLoading(UINameType screen, std::shared_ptr<engine::WindowProperties> properties = nullptr);
    void HideLoading(UINameType screen);

    int itemRequests = 0;                     // only the last one's answer is shown
    std::set<UINameType> shownLoadingScreens; // also those that have given up by themselves
};

} // namespace game
