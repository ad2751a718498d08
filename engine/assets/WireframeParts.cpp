/*
 * Gives the widgets of a wireframe their look and place. A new widget starts as the last child of
 * its column; DressWidget, or PlacePart for an authored one, then leaves it there, wraps it into a
 * row with a caption, moves it into a row shared with its neighbours or puts it into the header.
 * The shared rows count on the widget being last. MakePage and MakeDialog build the frame and
 * return the column to fill. SettleColumn and SettleDialog come after the filling, since they add
 * up the heights that the children have by then.
 */
#include "engine/assets/WireframeParts.h"

#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiRect.h"

#include <algorithm>

namespace engine {
namespace {

// Lengths in reference units.
constexpr float pageMargin = 32;
constexpr float gap = 16;
constexpr float headerHeight = 136;
constexpr float headerButtonSize = 92;
constexpr float buttonHeight = 104;
constexpr float rowHeight = 76;
constexpr float rowMargin = 24;
constexpr float rowRim = 6; // that long texts keep clear
constexpr float fieldHeight = 92;
constexpr float pictureSize = 168;
constexpr float listHeight = 760;
constexpr float paragraphHeight = 132;
constexpr float captionHeight = 44;
constexpr float captionShare = 0.42f; // of a row's width
constexpr float dialogWidth = 940;
constexpr float maxDialogHeight = 1560;
constexpr float captionSize = 25; // letters below pictures
constexpr float toggleWidth = 120;

// PutPictureAside knows a part's caption by this name and leaves it where it is.
constexpr std::string_view captionName = "caption";

/// Widgets of one kind that follow each other share a row.
struct SharedRow {
    // Also the mark by which MoveIntoSharedRow recognises a row of this kind.
    std::string_view name;
    // A full row is followed by a new one: five buttons in sequence make rows of 2, 2 and 1.
    std::size_t places;
    float height;
};
constexpr SharedRow buttonRow{"buttons", 2, buttonHeight};
// 168 for the picture and 44 for the caption below it make a height of 212.
constexpr SharedRow pictureRow{"pictures", 5, pictureSize + captionHeight};

/// Words that give a button another colour than blue.
struct ButtonColor {
    std::string_view word;
    const char* style;
};
constexpr ButtonColor buttonColors[]{
    {"Buy", "button.gold"},     {"Play", "button.gold"},     {"Start", "button.gold"}, {"Upgrade", "button.gold"},
    {"Claim", "button.green"},  {"Confirm", "button.green"}, {"Ok", "button.green"},   {"Yes", "button.green"},
    {"Accept", "button.green"}, {"Cancel", "button.dark"},   {"Close", "button.dark"}, {"Back", "button.dark"},
    {"No", "button.dark"},      {"Delete", "button.red"},    {"Remove", "button.red"}, {"Leave", "button.red"},
    {"Decline", "button.red"},
};

const char* StyleOfButton(std::string_view label) {
    for (const ButtonColor& color : buttonColors) {
        // Only the beginning counts, in the same letter case: "Buy 3" is gold, "Quick Buy" stays
        // blue.
        if (label.starts_with(color.word)) return color.style;
    }
    return "button.blue";
}

SceneObject& AddObject(SceneObject& parent, std::string_view name) {
    return UiRect::Create(std::string(name), parent).GetObject();
}

Text& AddText(SceneObject& parent, std::string_view name, const std::string& text, const char* style,
              TextAlign align = TextAlign::Left) {
    SceneObject& object = AddObject(parent, name);
    object.rect->Fill();
    Text& added = object.AddComponent<Text>();
    added.text = text;
    added.style = style;
    added.align = align;
    // Labels lie on top of buttons and rows, and must not catch the clicks meant for those.
    added.isRaycastTarget = false;
    return added;
}

void AddBox(SceneObject& object, const char* style) {
    object.AddComponent<Image>().style = style;
}

SceneObject& AddScrollColumn(SceneObject& parent, const UiRect::Margins& margins) {
    SceneObject& view = AddObject(parent, "scroll");
    view.rect->Fill(margins);
    view.AddComponent<ScrollView>();
    SceneObject& column = AddObject(view, "column");
    // Tied to the top edge over the full width with the pivot at the top, so the column grows
    // downwards as it gets higher.
    column.rect->anchorMin = {0, 1};
    column.rect->anchorMax = {1, 1};
    column.rect->pivot = {0.5f, 1};
    column.rect->sizeDelta = {0, 0};
    MakeColumn(column, pageMargin);
    return column;
}

SceneObject& AddHeader(SceneObject& root, const std::string& title) {
    SceneObject& header = AddObject(root, "header");
    header.rect->anchorMin = {0, 1};
    header.rect->anchorMax = {1, 1};
    header.rect->pivot = {0.5f, 1};
    header.rect->anchoredPosition = {0, 0};
    header.rect->sizeDelta = {0, headerHeight};
    // The close button takes 32 + 92 = 124 units at the right; 136 on both sides keeps the title
    // clear of it and centred.
    AddText(header, "title", title, "title", TextAlign::Center)
        .GetRect()
        .Fill({.left = headerHeight, .right = headerHeight});
    return header;
}

/// Moves a widget into the last row of the column if that has a free place, else into a new one.
void MoveIntoSharedRow(SceneObject& object, const SharedRow& kind, SceneObject& column) {
    const auto& rows = column.Children();
    // For the first button the column holds nothing before it, so a row is made. The second finds
    // that row just before itself and joins it. The third finds it full and starts another. Any
    // other widget in between also starts a new row.
    SceneObject* row = rows.size() > 1 ? rows[rows.size() - 2] : nullptr; // the widget itself is the last
    if (!row || row->Name() != kind.name || row->Children().size() == kind.places) {
        row = &AddToColumn(column, kind.name, kind.height);
        row->AddComponent<HorizontalLayout>().spacing = gap;
    }
    object.SetParent(row, false);
}

/// The close button of a screen stands at the right of its header.
bool GoesIntoHeader(const std::string& label, const SceneObject* header) {
    // The first such button makes two children, so a later one stays in the column.
    bool isFree = header && header->Children().size() == 1; // only the title
    return isFree && (label == "Close" || label == "Back" || label == "Exit");
}

void DressButton(SceneObject& object, const std::string& label, SceneObject& column, SceneObject* header) {
    if (GoesIntoHeader(label, header)) {
        object.SetParent(header, false);
        object.rect->Pin({1, 0.5f}, {-pageMargin, 0}, glm::vec2(headerButtonSize));
        Image& box = object.AddComponent<Image>();
        box.style = "button.dark";
        box.sprite = label == "Back" ? "arrow-left" : "close";
        return;
    }
    MoveIntoSharedRow(object, buttonRow, column);
    auto* layout = object.Parent()->GetComponent<HorizontalLayout>();
    // Buttons divide the row's width among themselves, so a single one fills all of it.
    layout->width = layout->height = LayoutGroup::ChildSize::Fill;
    AddBox(object, StyleOfButton(label));
    AddText(object, "label", label, "button", TextAlign::Center).GetRect().Fill({.left = gap, .right = gap});
}

/// Puts a row with a caption in the place of the widget, which moves into it.
void WrapInRow(SceneObject& object, const std::string& label, SceneObject& column) {
    SceneObject& row = AddToColumn(column, object.Name() + " row", rowHeight);
    AddBox(row, "row");
    UiRect& caption = AddText(row, "caption", label, "muted").GetRect();
    caption.Fill({.left = rowMargin});
    // Narrowed after Fill, which stretches the caption over the row. In a row 1000 wide the
    // caption ends at 420, and the widget reaches from there to 976.
    caption.anchorMax = {captionShare, 1};
    object.SetParent(&row, false);
    object.rect->Fill({.right = rowMargin, .top = rowRim, .bottom = rowRim});
    object.rect->anchorMin = {captionShare, 0};
}

bool IsParagraph(std::string_view label) {
    constexpr std::string_view endings[]{"Message", "Description", "Desc", "Content", "Note", "Info", "Detail"};
    // Compares with capitals as LabelOf writes them: "questInfo" arrives as "Quest Info" and
    // counts as a paragraph.
    return std::any_of(std::begin(endings), std::end(endings), [&](auto ending) { return label.ends_with(ending); });
}

void DressText(Text& text, const std::string& label, SceneObject& column) {
    text.align = TextAlign::Left;
    text.text = label;
    if (label == "Title" || label == "Header" || label == "Name") {
        text.style = "heading";
        text.GetRect().SetHeight(rowHeight);
        return;
    }
    if (IsParagraph(label)) {
        text.GetRect().SetHeight(paragraphHeight);
        return;
    }
    // What is neither heading nor paragraph is taken for a value: the label becomes the caption at
    // the left, and the text itself shows a dash at the right.
    WrapInRow(text.GetObject(), label, column);
    text.text = "–";
    text.style = "number";
    text.align = TextAlign::Right;
}

/// Moves the widget to a place of its own among pictures, above its caption.
SceneObject& MoveAmongPictures(SceneObject& object, const std::string& label, SceneObject& column) {
    SceneObject& place = AddToColumn(column, object.Name() + " frame", 0);
    // The widget must leave the column before the next step. If it stayed, it would stand just
    // before the new place, where MoveIntoSharedRow looks for the row.
    object.SetParent(&place, false);
    MoveIntoSharedRow(place, pictureRow, column);
    // AddToColumn gave a width of 0. A row of pictures is not told to stretch its children, so
    // each place brings its own width.
    place.rect->sizeDelta = {pictureSize, pictureRow.height};

    AddText(place, "caption", label, "caption", TextAlign::Center).size = captionSize;
    // Replaces the margins that AddText set: below the 168 of the picture, 44 of the 212 units
    // remain for the caption.
    place.Find("caption")->rect->Fill({.top = pictureSize});
    return place;
}

void DressPicture(SceneObject& object, const std::string& label, SceneObject& column) {
    SceneObject& place = MoveAmongPictures(object, label, column);
    SceneObject& frame = AddObject(place, "frame");
    frame.rect->Pin({0.5f, 1}, {0, 0}, glm::vec2(pictureSize));
    AddBox(frame, "well");
    // The widget moves once more, from the place into the frame, where a gap of 16 on each side
    // leaves it 136 of the 168 units.
    object.SetParent(&frame, false);
    object.rect->Fill({.left = gap, .right = gap, .top = gap, .bottom = gap});
    if (auto* image = object.GetComponent<Image>()) {
        image->sprite = "image";
        image->preserveAspect = true;
    }
}

void DressList(SceneObject& object, const std::string& label, SceneObject& column) {
    AddCaption(column, label);
    // The caption was appended behind the list, so the list goes back to the end, below it.
    object.SetSiblingIndex(-1);
    object.rect->sizeDelta.y = listHeight;
    AddBox(object, "well");
    SceneObject& content = AddObject(object, "content");
    content.rect->anchorMin = {0, 1};
    content.rect->anchorMax = {1, 1};
    content.rect->pivot = {0.5f, 1};
    content.rect->sizeDelta = {0, 0};
    // Lists of other classes place their cells themselves.
    auto* view = object.GetComponent<ScrollView>();
    // The exact class is compared, as a cast would accept derived ones too.
    if (typeid(*view) == typeid(ScrollView)) MakeColumn(content, gap);
}

} // namespace

SceneObject& AddToColumn(SceneObject& column, std::string_view name, float height) {
    SceneObject& object = AddObject(column, name);
    object.rect->sizeDelta = {0, height};
    return object;
}

void MakeColumn(SceneObject& object, float margin) {
    auto& layout = object.AddComponent<VerticalLayout>();
    layout.padding = {margin, margin, margin, margin};
    layout.spacing = gap;
    // Children take the column's width, which is why AddToColumn can create them with a width of
    // 0.
    layout.width = LayoutGroup::ChildSize::Fill;
    object.AddComponent<ContentFitter>();
}

void SettleColumn(SceneObject& column) {
    const auto& layout = *column.GetComponent<VerticalLayout>();
    // One gap is taken off because the loop adds one per child, though gaps lie only between them.
    // With margins of 24 and children of 76 and 44 this gives 48 - 16 + 92 + 60 = 184. The object
    // needs the layout from MakeColumn.
    float height = layout.padding.top + layout.padding.bottom - layout.spacing;
    for (SceneObject* child : column.Children()) height += child->rect->sizeDelta.y + layout.spacing;
    column.rect->sizeDelta.y = height;
}

SceneObject& MakePage(SceneObject& root, const std::string& title, SceneObject*& header) {
    root.rect->Fill();
    SceneObject& background = AddObject(root, "background");
    background.rect->Fill();
    background.rect->fillsWindow = true;
    AddBox(background, "background");
    SceneObject& column = AddScrollColumn(root, {.top = headerHeight});
    header = &AddHeader(root, title);
    return column;
}

SceneObject& MakeDialog(SceneObject& root, const std::string& title, SceneObject*& header) {
    root.rect->Fill();
    // Has no size until SettleDialog knows the height of the content.
    SceneObject& window = AddObject(root, "window");
    AddBox(window, "window");
    SceneObject& column = AddScrollColumn(window, {.top = headerHeight, .bottom = pageMargin});
    header = &AddHeader(window, title);
    return column;
}

void SettleDialog(SceneObject& root, SceneObject& column) {
    // Header and lower margin are the parts of the window that the scroll area leaves out. A
    // column of 500 makes a window of 668; from 1392 on the window stays at 1560 and the content
    // scrolls.
    float height = column.rect->sizeDelta.y + headerHeight + pageMargin;
    root.Find("window")->rect->sizeDelta = {dialogWidth, std::min(height, maxDialogHeight)};
}

void PlacePart(SceneObject& part, const std::string& label, SceneObject& column) {
    if (part.GetComponent<Button>()) {
        MoveIntoSharedRow(part, buttonRow, column);
        auto* layout = part.Parent()->GetComponent<HorizontalLayout>();
        layout->width = layout->height = LayoutGroup::ChildSize::Fill;
        if (Text* text = part.GetInChildren<Text>(true)) text->text = label;
        return;
    }
    // Kept as a copy, because wrapping the part changes its rect, and Pin then restores the
    // authored size.
    const glm::vec2 size = part.rect->sizeDelta;
    // Low parts go to the right end of a row, narrow ones among the pictures. A part that is both
    // higher than 76 and wider than 168 stays in the column as it is, without a caption.
    if (size.y <= rowHeight) {
        WrapInRow(part, label, column);
        part.rect->Pin({1, 0.5f}, {-rowMargin, 0}, size);
    } else if (size.x <= pictureSize) {
        MoveAmongPictures(part, label, column);
        // Centres the part in the square for the picture: one 120 high is moved by (120 - 168) / 2
        // = -24, so 24 units stay free above it and below it.
        part.rect->Pin({0.5f, 1}, {0, (size.y - pictureSize) / 2}, size);
    }
}

void PutPictureAside(SceneObject& part) {
    // A copy of the list, since the loop below takes children away from the part.
    const std::vector<SceneObject*> rows = part.Children();
    auto pictures = std::find_if(rows.begin(), rows.end(), [](auto* row) { return row->Name() == pictureRow.name; });
    // Worth it only for a single picture with something to stand beside it. With a caption, three
    // rows mean caption, picture and one more; two rows are left alone.
    if (pictures == rows.end() || (*pictures)->Children().size() != 1 || rows.size() < 3) return;

    SceneObject& row = **pictures;
    row.GetComponent<HorizontalLayout>()->width = LayoutGroup::ChildSize::Fill;
    row.AddComponent<ContentFitter>();
    auto& picture = row.Children().front()->AddComponent<LayoutElement>();
    picture.wished.x = pictureSize;
    // The picture keeps its 168 units, and the rest of the row's width goes to the other column.
    picture.flexible.x = 0;
    SceneObject& rest = AddToColumn(row, "rest", 0);
    MakeColumn(rest, 0);
    for (SceneObject* other : rows) {
        // The order of the moved rows is kept. The caption stays above, and the row cannot become
        // a child of its own child.
        if (other != &row && other->Name() != captionName) other->SetParent(&rest, false);
    }
    // Settled first, because the row takes the larger height: three rows of 76 with two gaps make
    // 260, more than the 212 of the picture.
    SettleColumn(rest);
    row.rect->sizeDelta.y = std::max(pictureRow.height, rest.rect->sizeDelta.y);
}

// Expects a header from AddHeader, which gives it a child "title" with a Text; neither is checked
// for null.
Text& TitleOf(const SceneObject& header) {
    return *header.Find("title")->GetComponent<Text>();
}

// The first cast that fits decides, so the order matters: Text is tested before Graphic, and
// Toggle before Widget, which takes in the remaining widgets with nothing but a row and a caption.
bool DressWidget(Component& component, const std::string& label, SceneObject& column, SceneObject* header) {
    SceneObject& object = component.GetObject();
    if (dynamic_cast<Button*>(&component)) {
        DressButton(object, label, column, header);
    } else if (auto* text = dynamic_cast<Text*>(&component)) {
        DressText(*text, label, column);
    } else if (dynamic_cast<Graphic*>(&component)) {
        DressPicture(object, label, column);
    } else if (auto* field = dynamic_cast<InputField*>(&component)) {
        field->placeholder = label;
        object.rect->sizeDelta.y = fieldHeight;
    } else if (dynamic_cast<ScrollView*>(&component)) {
        DressList(object, label, column);
    } else if (dynamic_cast<Toggle*>(&component)) {
        WrapInRow(object, label, column);
        object.rect->Pin({1, 0.5f}, {-rowMargin, 0}, {toggleWidth, rowHeight});
    } else if (dynamic_cast<Widget*>(&component)) {
        WrapInRow(object, label, column);
    } else {
        // Tells FillReference to build a box from the fields of the class instead.
        return false;
    }
    return true;
}

// The text lies in a child of the caption object, which itself only holds the height of 44 in the
// column.
void AddCaption(SceneObject& column, const std::string& text) {
    AddText(AddToColumn(column, captionName, captionHeight), "text", text, "heading");
}

} // namespace engine
