#pragma once
#include "engine/core/Event.h"
#include "engine/ui/ScrollView.h"

#include <optional>

namespace engine {

/// Makes the scroll view on its object come to rest on an entry: one of a recycling list, or a child of the content.
class SnapScroll final : public Component {
public:
    float align = 0.5f; // share of the view where entries rest
    float seconds = 0.25f;

    /// It has come to rest on another entry than before, by hand or by `ScrollTo`.
    Event<int> onSelectionChanged;

    int Selected() const { return selected; }
    void ScrollTo(int index, float duration);
    void ScrollTo(int index) { ScrollTo(index, seconds); }
    void JumpTo(int index) { ScrollTo(index, 0); }

    void OnCreated() override;
    void OnEnabled() override;

private:
    void Snap();
    void Select(int index);
    int Count() const;
    /// How far the view is scrolled when this entry rests in its place.
    float RestOf(int index) const;
    int Nearest(float offset) const;

    Ref<ScrollView> view;
    int selected = -1;
};

} // namespace engine
