#include "engine/ui/Layout.h"

#include "engine/core/Scenes.h"
#include "engine/ui/Display.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScreenTree.h"
#include "engine/ui/UiParts.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

using ChildSize = LayoutGroup::ChildSize;

float AlignShare(LayoutGroup::Align align) {
    return static_cast<float>(align) / 2;
}

void SetLength(UiRect& rect, int axis, float length) {
    rect.sizeDelta[axis] += length - rect.Size()[axis];
}

/// As long as the child is once its own fitter has run.
float OwnLength(UiRect& child, int axis) {
    const ContentFitter* fitter = On(UiParts::Of(child).fitter);
    bool isFitted = fitter && (axis == 0 ? fitter->fitsWidth : fitter->fitsHeight);
    return isFitted ? WishedLength(child, axis) : child.Size()[axis];
}

void FitAspect(UiRect& rect, const AspectFitter& fitter) {
    if (fitter.ratio <= 0) return;
    switch (fitter.mode) {
    case AspectFitter::Mode::HeightFromWidth: rect.SetHeight(rect.Width() / fitter.ratio); break;
    case AspectFitter::Mode::WidthFromHeight: rect.SetWidth(rect.Height() * fitter.ratio); break;
    case AspectFitter::Mode::FitInParent:
    case AspectFitter::Mode::CoverParent:
        const UiRect* parent = rect.Parent();
        if (!parent) return;
        glm::vec2 room = parent->Size();
        bool isWide = room.x > room.y * fitter.ratio;
        bool usesHeight = isWide == (fitter.mode == AspectFitter::Mode::FitInParent);
        rect.SetSize(usesHeight ? glm::vec2(room.y * fitter.ratio, room.y) : glm::vec2(room.x, room.x / fitter.ratio));
        break;
    }
}

void FitSafeArea(UiRect& rect, const SafeArea& area) {
    const UiRect::Margins& safe = display->safeMargins;
    rect.Fill({.left = area.left ? safe.left : 0,
               .right = area.right ? safe.right : 0,
               .top = area.top ? safe.top : 0,
               .bottom = area.bottom ? safe.bottom : 0});
}

/// The point that a rectangle is placed from, relative to its parent's pivot.
glm::vec2 AnchorOf(const UiRect& rect, glm::vec2 room, glm::vec2 parentPivot) {
    return room * (glm::mix(rect.anchorMin, rect.anchorMax, rect.pivot) - parentPivot);
}

class LayoutPass {
public:
    explicit LayoutPass(int axis) : axis(axis) {}

    void VisitScreen(const Screen& screen) {
        const UiRect& rect = *screen.GetObject().rect;
        Arrange(rect);
        VisitChildren(rect.GetObject(), rect.Size(), rect.pivot);
    }

private:
    void VisitChildren(const SceneObject& object, glm::vec2 room, glm::vec2 pivot) {
        for (const SceneObject* child : object.Children()) {
            if (!child->IsActive()) continue;
            if (child->rect) {
                Visit(*child->rect, room, pivot);
            } else {
                VisitChildren(*child, room, pivot);
            }
        }
    }

    void Visit(UiRect& rect, glm::vec2 room, glm::vec2 parentPivot) {
        const UiParts& parts = UiParts::Of(rect);
        bool isWidth = axis == 0;
        if (isWidth) FollowTransform(rect, AnchorOf(rect, room, parentPivot));
        if (auto* area = On(parts.safeArea); area && isWidth) FitSafeArea(rect, *area);
        if (On(parts.fitter)) SetLength(rect, axis, OwnLength(rect, axis));
        if (auto* aspect = On(parts.aspect)) FitAspect(rect, *aspect);
        Arrange(rect);
        if (!isWidth) MoveTransform(rect, AnchorOf(rect, room, parentPivot));

        if (rect.GetObject().Children().empty()) return;
        glm::vec2 size = rect.fillsWindow ? rect.Size() : room * (rect.anchorMax - rect.anchorMin) + rect.sizeDelta;
        VisitChildren(rect.GetObject(), size, rect.pivot);
    }

    void Arrange(const UiRect& rect) {
        if (auto* layout = On(UiParts::Of(rect).layout)) layout->Arrange(axis);
    }

    int axis;
};

} // namespace

/// Takes over a position that was set on the transform since the last layout.
void FollowTransform(UiRect& rect, glm::vec2 anchor) {
    if (!rect.wasMoved || rect.anchoredPosition != rect.anchoredWhenMoved) return;
    glm::vec2 position = rect.GetTransform().LocalPosition();
    if (position != rect.placedAt) rect.anchoredPosition = position - anchor;
}

void MoveTransform(UiRect& rect, glm::vec2 anchor) {
    Transform& transform = rect.GetTransform();
    rect.placedAt = anchor + rect.anchoredPosition;
    transform.SetLocalPosition({rect.placedAt, transform.LocalPosition().z});
    if (!rect.wasMoved) return;
    transform.Position(); // watches on
    rect.wasMoved = false;
}

void LayOutScreens() {
    for (int axis : {0, 1}) {
        ForEach<Screen>([axis](const Screen& screen) {
            // One within another is reached from there.
            if (!screen.GetObject().rect->Parent()) LayoutPass(axis).VisitScreen(screen);
        });
    }
}

float WishedLength(UiRect& rect, int axis) {
    const UiParts& parts = UiParts::Of(rect);
    if (auto* element = On(parts.element); element && element->wished[axis] >= 0) {
        return std::max(element->wished[axis], element->min[axis]);
    }
    float wished = 0;
    for (Visual* visual : parts.visuals) {
        if (!visual->IsActive()) continue;
        wished = std::max(wished, axis == 0 ? visual->PreferredWidth() : visual->PreferredHeight(rect.Width()));
    }
    if (auto* layout = On(parts.layout)) {
        wished = std::max(wished, layout->Wished(axis));
    } else if (wished == 0) {
        wished = rect.Size()[axis]; // nothing in it has a wish
    }
    if (auto* element = On(parts.element)) wished = std::max(wished, element->min[axis]);
    return wished;
}

std::vector<UiRect*>& LayoutGroup::Children() {
    children.clear();
    for (const SceneObject* child : GetObject().Children()) {
        if (!child->IsActiveSelf() || !child->rect) continue;
        auto* element = UiParts::Of(*child->rect).element;
        if (!element || !element->ignoresLayout) children.push_back(child->rect);
    }
    return children;
}

void LayoutGroup::Place(UiRect& child, int axis, float from, float length) {
    bool isWidth = axis == 0;
    child.anchorMin[axis] = child.anchorMax[axis] = isWidth ? 0.0f : 1.0f;
    child.sizeDelta[axis] = length;
    float pivot = child.pivot[axis];
    child.anchoredPosition[axis] = isWidth ? from + length * pivot : -from - length * (1 - pivot);
}

float LinearLayout::Wished(int axis) {
    std::vector<UiRect*>& children = Children();
    ChildSize size = axis == 0 ? width : height;
    float total = 0;
    float longest = 0;
    for (UiRect* child : children) {
        float length = size == ChildSize::Own ? OwnLength(*child, axis) : WishedLength(*child, axis);
        total += length;
        longest = std::max(longest, length);
    }
    if (axis != direction) return longest + Padding(axis);
    return total + spacing * std::max(static_cast<int>(children.size()) - 1, 0) + Padding(axis);
}

LinearLayout::Length LinearLayout::LengthOf(UiRect& child, int axis, ChildSize size) {
    if (size == ChildSize::Own) {
        float own = OwnLength(child, axis);
        return {.wished = own, .min = own};
    }
    const LayoutElement* element = On(UiParts::Of(child).element);
    Length length;
    if (element) {
        length.min = std::max(element->min[axis], 0.0f);
        length.flexible = std::max(element->flexible[axis], 0.0f);
    }
    bool isSized = element && element->wished[axis] >= 0;
    if (size == ChildSize::Fill && !isSized) {
        if (!element || element->flexible[axis] < 0) length.flexible = 1;
        length.wished = length.min;
    } else {
        length.wished = WishedLength(child, axis);
    }
    return length;
}

void LinearLayout::FitRow(float room) {
    float total = 0;
    float flexible = 0;
    float spare = 0;
    for (const Length& length : row) {
        total += length.wished;
        flexible += length.flexible;
        spare += std::max(length.wished - length.min, 0.0f);
    }
    float left = room - total;
    if (left > 0 && flexible > 0) {
        for (Length& length : row) length.wished += left * length.flexible / flexible;
    } else if (left < 0 && spare > 0) {
        float share = std::min(-left / spare, 1.0f);
        for (Length& length : row) length.wished -= std::max(length.wished - length.min, 0.0f) * share;
    }
}

void LinearLayout::Arrange(int axis) {
    std::vector<UiRect*>& children = Children();
    if (children.empty()) return;
    if (isReversed) std::ranges::reverse(children);
    ChildSize size = axis == 0 ? width : height;
    float align = AlignShare(axis == 0 ? alignX : alignY);
    float room = GetObject().rect->Size()[axis] - Padding(axis);

    if (axis != direction) {
        for (UiRect* child : children) {
            float length = room;
            if (size == ChildSize::Own) length = OwnLength(*child, axis);
            if (size == ChildSize::Wished) length = std::min(WishedLength(*child, axis), room);
            Place(*child, axis, PaddingBefore(axis) + (room - length) * align, length);
        }
        return;
    }
    room -= spacing * static_cast<float>(children.size() - 1);
    row.clear();
    for (UiRect* child : children) row.push_back(LengthOf(*child, axis, size));
    if (size != ChildSize::Own) FitRow(room);

    float left = room;
    for (const Length& length : row) left -= length.wished;
    float from = PaddingBefore(axis) + left * align;
    for (std::size_t i = 0; i < children.size(); ++i) {
        Place(*children[i], axis, from, row[i].wished);
        from += row[i].wished + spacing;
    }
}

int GridLayout::Columns() {
    int count = static_cast<int>(Children().size());
    if (columns > 0) return columns;
    if (rows > 0) return std::max((count + rows - 1) / rows, 1);
    float room = GetObject().rect->Width() - Padding(0) + spacing.x;
    return std::max(static_cast<int>(std::floor(room / (cellSize.x + spacing.x) + 0.001f)), 1);
}

float GridLayout::Wished(int axis) {
    int count = static_cast<int>(Children().size());
    int inRow = Columns();
    int cells = axis == 0 ? std::min(inRow, count) : (count + inRow - 1) / inRow;
    return cells * (cellSize[axis] + spacing[axis]) - (cells > 0 ? spacing[axis] : 0) + Padding(axis);
}

void GridLayout::Arrange(int axis) {
    std::vector<UiRect*>& children = Children();
    int inRow = Columns();
    float align = AlignShare(axis == 0 ? alignX : alignY);
    float from = PaddingBefore(axis) + (GetObject().rect->Size()[axis] - Wished(axis)) * align;
    for (std::size_t i = 0; i < children.size(); ++i) {
        int cell = static_cast<int>(i) % inRow;
        if (axis == 1) cell = static_cast<int>(i) / inRow;
        Place(*children[i], axis, from + cell * (cellSize[axis] + spacing[axis]), cellSize[axis]);
    }
}

} // namespace engine
