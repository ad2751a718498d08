#pragma once
#include "engine/core/Event.h"
#include "engine/ui/ScrollView.h"

namespace engine {

/// Shows how far a list is pulled beyond its ends; switched off while it is not.
class PullGizmo : public Component {
public:
    REFLECT(PullGizmo)

    /// 1 is a full pull at the beginning, -1 one at the end; more can be pulled. 0 comes last.
    virtual void OnPull(double power);
};

/// Tells when the scroll view on its object, or the nearest around it, was pulled beyond one of its ends and let go.
class PullToRefresh final : public Component {
public:
    Ref<PullGizmo> gizmo;
    float pullLength = 120; // units that the content moves in a full pull
    REFLECT(PullToRefresh, gizmo, pullLength)

    Event<> onRefresh;
    Event<float> onRefreshWithSign; // 1 at the beginning of the list, -1 at its end

    void OnCreated() override;
    void OnFrame() override;

private:
    double Power() const;
    void Release();
    Ref<ScrollView> view;
    double shown = 0; // as the gizmo was told
};

} // namespace engine
