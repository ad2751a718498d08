#pragma once
#include "engine/core/Event.h"
#include "engine/ui/ScrollView.h"

namespace engine {

/// Shows how far a list is pulled beyond its ends.
class PullGizmo : public Component {
public:
    /// 1 is a full pull at the beginning, -1 one at the end; more can be pulled.
    virtual void OnPull(double power);
    /// Let go, far enough to refresh or not.
    virtual void OnReleased(bool refreshes);
};

/// Tells when the scroll view on its object was pulled beyond one of its ends and let go.
class PullToRefresh final : public Component {
public:
    Ref<PullGizmo> gizmo;
    float pullLength = 160; // units of a full pull

    Event<> onRefresh;
    Event<float> onRefreshWithSign; // 1 at the beginning of the list, -1 at its end

    void OnCreated() override;
    void OnFrame() override;

private:
    double Power() const;
    void Release();
    Ref<ScrollView> view;
    double pulled = 0; // as last shown
};

} // namespace engine
