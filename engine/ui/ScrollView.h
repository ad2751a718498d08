#pragma once
#include "engine/core/Event.h"
#include "engine/ui/UiRect.h"
#include "engine/ui/Widget.h"

#include <optional>

namespace engine {

/// Shows a part of a larger content, which follows the finger, glides on and springs back from its ends.
class ScrollView : public Visual, public IDrag, public IScroll {
public:
    Ref<UiRect> content; // none: its first child
    bool horizontal = false;
    bool vertical = true;
    bool isElastic = true; // false stops hard at the ends
    bool hasInertia = true;
    bool showsBar = true;
    bool cutsOff = true; // what lies outside its rectangle
    float maxHeight = 0; // above 0 it wishes to be as high as its content, up to this
    REFLECT(ScrollView, content, horizontal, vertical, isElastic, hasInertia, showsBar, cutsOff, maxHeight)

    Event<> onScrolled; // the content moved, whoever moved it
    Event<> onDragBegan;
    Event<> onDragEnded; // before it glides on: set `velocity` or `ScrollTo` here to snap

    /// How far the content has moved from its beginning, in units: to the left and up. Outside 0 to `MaxOffset` while
    /// it is pulled over its ends.
    glm::vec2 Offset() const;
    void SetOffset(glm::vec2 offset);
    glm::vec2 MaxOffset() const;
    /// Shares from 0, the beginning, to 1.
    glm::vec2 Share() const;
    void SetShare(glm::vec2 share);
    /// Glides there in unscaled time.
    void ScrollTo(glm::vec2 offset, float seconds = 0.3f);
    /// Moves the least that shows the whole object.
    void Reveal(const UiRect& object);
    void StopMoving();
    bool IsDragged() const { return finger.has_value(); }

    glm::vec2 velocity{0}; // units a second, of the offset

    UiRect* Content() const;
    /// What the content moves within: its parent.
    glm::vec2 ViewSize() const;

    bool HearsPointers() const override { return true; }
    float PreferredHeight(float width) override;
    void OnTouched(const Pointer&) override { StopMoving(); }
    void OnDragBegin(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnd(const Pointer& pointer) override;
    bool TakesDrag(const Pointer& pointer) const override;
    void OnScroll(const Pointer& pointer, glm::vec2 steps) override;
    void OnLateFrame() override;
    void OnDisabled() override;
    /// Drawn above the content.
    void DrawBar(Canvas& canvas, const Rect& area);

private:
    glm::vec2 OverEnds(glm::vec2 offset) const;
    void Move(float seconds);
    void GlideOn(int axis, glm::vec2& offset, float seconds);
    void TellIfMoved();

    std::optional<int> finger; // the pointer that drags it; others meanwhile don't
    glm::vec2 grabbedAt{0};    // on the canvas
    glm::vec2 grabbedOffset{0};
    glm::vec2 toldOffset{0};
    glm::vec2 lastOffset{0}; // in the last frame

    struct Glide {
        glm::vec2 from{0};
        glm::vec2 to{0};
        float time = 0;
        float length = 0; // 0: none
    };
    Glide glide;
};

} // namespace engine
