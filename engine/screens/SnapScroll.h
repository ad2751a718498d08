#pragma once
#include "engine/core/Event.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ScrollView.h"

namespace engine {

/// Makes the scroll view on its object come to rest on an entry: one of a recycling list, or a child of the content.
class SnapScroll final : public Component {
public:
    float align = 0.5f; // share of the view where entries rest
    float seconds = 0.25f;
    REFLECT(SnapScroll, align, seconds)

    /// It has come to rest on another entry than before, by hand or by `ScrollTo`.
    Event<int> onSelectionChanged;

    int Selected() const { return selected; }
    void ScrollTo(int index, float duration);
    void ScrollTo(int index) { ScrollTo(index, seconds); }
    void JumpTo(int index) { ScrollTo(index, 0); }

    void OnCreated() override;

private:
    struct Entry {
        float place = 0; // from the beginning of the content
        float length = 0;
    };
    std::vector<Entry> Entries() const;
    /// How far the view is scrolled when this entry rests in its place.
    float RestOf(const Entry& entry) const;
    void Snap();
    void Stop() { settling.Kill(); }
    void Select(int index);

    Ref<ScrollView> view;
    Tween settling;
    int selected = -1;
};

} // namespace engine
