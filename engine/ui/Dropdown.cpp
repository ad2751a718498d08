/*
 * Draws a field with the chosen text and, on a tap, builds a list of options in a layer of its own
 * above the surrounding screen. Open places the panel below or above the field and FillList puts
 * in one button per option. A tap on an option closes the list and sets the value; a tap beside it
 * just closes it. The list is built afresh at each opening, so it shows the options as they are
 * then.
 */
#include "engine/ui/Dropdown.h"

#include "engine/core/SceneObject.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float margin = 24;
constexpr float rowHeight = 88;
constexpr float listPadding = 12;
constexpr float gap = 8; // between the field and its list
constexpr float iconSize = 48;
constexpr float mostRows = 7; // that show at once

// Climbs while the parent has a rect, so the list hangs from the outermost UI object and not
// inside the field's own containers.
SceneObject& TopOf(SceneObject& object) {
    SceneObject* top = &object;
    while (top->Parent() && top->Parent()->rect) top = top->Parent();
    return *top;
}

} // namespace

void Dropdown::SetValueSilently(int index) {
    // Without options the upper limit would be -1, so it is raised to 0 and the value becomes 0.
    value = std::clamp(index, 0, std::max(static_cast<int>(options.size()) - 1, 0));
}
void Dropdown::SetValue(int index) {
    int before = value;
    SetValueSilently(index);
    // Compared after clamping: asking for 9 while the last of 3 options is chosen raises nothing.
    if (value != before) onValueChanged.Post(value);
}

void Dropdown::OnPointerClick(const Pointer&) {
    if (IsInteractable()) IsOpen() ? Close() : Open();
}

void Dropdown::OnDisabled() {
    Widget::OnDisabled();
    // The list hangs elsewhere in the tree, so it wouldn't vanish along with the field.
    Close();
}

void Dropdown::Close() {
    if (list) list->SetActive(false);
    // `list` is emptied in the same step, so IsOpen is false from here on.
    Destroy(std::exchange(list, nullptr));
}

void Dropdown::Open() {
    if (IsOpen() || options.empty()) return;
    SceneObject& top = TopOf(GetObject());
    UiRect& layer = UiRect::Create("Options of " + Name(), top);
    layer.fillsWindow = true;
    layer.Fill();
    const Screen* around = GetInParents<Screen>();
    // One above the screen around the field, so the list lies over it.
    layer.GetObject().AddComponent<Screen>().sortingOrder = around ? around->sortingOrder + 1 : 1;
    list = &layer.GetObject();

    // Whatever is tapped beside the list closes it.
    Button& outside = layer.GetObject().AddComponent<Button>();
    outside.onClick.Add(this, &Dropdown::Close);

    Rect field = GetRect().CanvasArea();
    Rect window = layer.CanvasArea();
    // Three options give 3 * 88 + 24 = 288; ten are cut to seven rows, 640, and the rest is
    // reached by scrolling.
    float height = std::min(static_cast<float>(options.size()), mostRows) * rowHeight + 2 * listPadding;
    // Goes up only if the list doesn't fit below and does fit above; if neither fits, it goes
    // down. In a window of 1920, a field from 1700 to 1796 with a list of 288 would reach 2092, so
    // the list starts at 1404.
    bool opensUp = field.Bottom() + gap + height > window.Bottom() && field.y - gap - height > window.y;
    float y = opensUp ? field.y - gap - height : field.Bottom() + gap;
    UiRect& panel = UiRect::Create("Panel", layer.GetObject());
    // Offsets from the upper left anchor count upwards while canvas places count downwards, hence
    // the turned sign: 1404 below the window's top becomes -1404.
    panel.Pin({0, 1}, {field.x - window.x, window.y - y}, {field.width, height});
    panel.GetObject().AddComponent<Image>().style = "panel.light";
    FillList(panel);
}

void Dropdown::FillList(UiRect& panel) {
    UiRect& view = UiRect::Create("View", panel.GetObject());
    view.Fill({listPadding, listPadding, listPadding, listPadding});
    ScrollView& scroll = view.GetObject().AddComponent<ScrollView>();

    UiRect& rows = UiRect::Create("Rows", view.GetObject());
    rows.anchorMin = {0, 1};
    rows.anchorMax = rows.pivot = {1, 1};
    // The width follows the view through the anchors; the height is the full one of the rows, also
    // of those out of sight.
    rows.sizeDelta = {0, static_cast<float>(options.size()) * rowHeight};
    rows.GetObject().AddComponent<VerticalLayout>().width = LayoutGroup::ChildSize::Fill;

    UiRect* chosen = nullptr;
    for (int i = 0; i < static_cast<int>(options.size()); ++i) {
        UiRect& row = UiRect::Create("Option " + std::to_string(i + 1), rows.GetObject());
        row.sizeDelta.y = rowHeight;
        if (i == value) {
            row.GetObject().AddComponent<Image>().style = "tab.lit";
            chosen = &row;
        }
        row.GetObject().AddComponent<Button>().onClick.Add(this, [this, i] {
            // The list is closed first, so listeners to the new value find the dropdown shut.
            Close();
            SetValue(i);
        });
        UiRect& label = UiRect::Create("Text", row.GetObject());
        // The view is already inset by 12, so another 12 brings the text to the same 24 as in the
        // field.
        label.Fill({.left = margin - listPadding, .right = margin - listPadding});
        Text& text = label.GetObject().AddComponent<Text>();
        text.text = options[i];
        text.align = TextAlign::Left;
    }
    // Waits until the rows are all there, so the chosen one can be scrolled into view among them.
    if (chosen) scroll.Reveal(*chosen);
}

void Dropdown::Draw(Canvas& canvas, const Rect& area) {
    BoxState state{.isPressed = IsPressed(), .isDisabled = !IsInteractable(), .isLit = IsOpen()};
    DrawBox(canvas, area, theme->Box("well"), state);
    const TextKind& kind = theme->Text("body");
    TextStyle look{.face = kind.face,
                   .size = kind.size,
                   .color = IsInteractable() ? kind.color : theme->ColorOf("faint"),
                   .maxWidth = area.width - 2 * margin - iconSize,
                   .maxLines = 1};
    canvas.Text({area.x + margin, area.y + (area.height - look.size * look.lineHeight) / 2}, Label(), look);
    canvas.Icon({area.Right() - margin - iconSize / 2, area.Center().y}, IsOpen() ? "chevron-up" : "chevron-down",
                iconSize, theme->ColorOf("muted"));
}

float Dropdown::PreferredWidth() {
    return 400;
}
float Dropdown::PreferredHeight(float) {
    return 96;
}

std::string Dropdown::Label() const {
    // `options` can be changed from outside and become shorter than the value expects; the label
    // is then empty.
    return value < static_cast<int>(options.size()) ? options[value] : std::string();
}

} // namespace engine
