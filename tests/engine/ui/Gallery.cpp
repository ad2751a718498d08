/*
 * Builds two pages that show the engine's widgets, pictures and texts in many of their states.
 * AddPage makes a screen with a background and a titled column; each section function then adds a
 * panel or row to that column, rows to the panel and widgets to the rows. Sizes are handed down as
 * plain numbers, and a width of 0 is left to a layout that fills its width. The helpers return the
 * component or object they made, so that callers can set its fields on the spot. Both public
 * functions return the screen object, found as the parent of the column.
 */
#include "tests/engine/ui/Gallery.h"

#include "engine/draw/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiGroup.h"

using namespace engine;
using ChildSize = LayoutGroup::ChildSize;

namespace {

constexpr float margin = 32;
constexpr float gap = 16;

// Creates a child with its own rect and puts the component on it. The component is returned
// because callers mostly set its fields; they reach the object and rect through it. An empty size
// is for children whose rect is filled or laid out afterwards.
template <class T>
T& Add(SceneObject& parent, std::string name, glm::vec2 size) {
    UiRect& rect = UiRect::Create(std::move(name), parent);
    rect.sizeDelta = size;
    return rect.GetObject().AddComponent<T>();
}

Text& AddText(SceneObject& parent, std::string text, std::string style, glm::vec2 size) {
    Text& added = Add<Text>(parent, "Text", size);
    added.text = std::move(text);
    added.style = std::move(style);
    return added;
}

// The style goes to an Image on the button itself, the label to a text in a child object. The
// label fills the button except for 12 on the left and right, so it follows whatever size a row
// gives the button.
Button& AddButton(SceneObject& parent, std::string name, std::string label, std::string style, glm::vec2 size) {
    Button& button = Add<Button>(parent, std::move(name), size);
    button.GetObject().AddComponent<Image>().style = std::move(style);
    Text& text = AddText(button.GetObject(), std::move(label), "button.small", {});
    text.GetRect().Fill({.left = 12, .right = 12});
    return button;
}

// Returns the column and not the screen. The column has to stay a direct child of the screen,
// since the public functions climb just one parent to get back to it.
SceneObject& AddPage(std::string name, std::string title) {
    SceneObject& screen = Screen::Create(std::move(name)).GetObject();
    Image& background = Add<Image>(screen, "Background", {});
    background.style = "background";
    background.GetRect().fillsWindow = true;
    background.GetRect().Fill();

    VerticalLayout& column = Add<VerticalLayout>(screen, "Column", {});
    column.GetObject().rect->Fill({margin, margin, margin, margin});
    column.spacing = gap;
    column.width = ChildSize::Fill;
    AddText(column.GetObject(), std::move(title), "title", {0, 72});
    return column.GetObject();
}

// With the default, the children share the width of the row, so they can be added with a width of
// 0. Children with a size of their own, such as the square icons and images, need Own.
SceneObject& AddRow(SceneObject& column, float height, ChildSize width = ChildSize::Fill) {
    HorizontalLayout& row = Add<HorizontalLayout>(column, "Row", {0, height});
    row.spacing = gap;
    row.width = width;
    row.alignY = LayoutGroup::Align::Center;
    return row.GetObject();
}

// The height is fixed by the caller and not measured, so a new row needs a larger one. In
// AddSliders, the title of 36, rows of 56, 30 and 30 and three gaps of 14 take 194 of the 232,
// before padding.
SceneObject& AddPanel(SceneObject& column, std::string title, float height) {
    // The title is copied for the object's name here and moved into the text below; the order
    // matters.
    VerticalLayout& panel = Add<VerticalLayout>(column, title, {0, height});
    panel.GetObject().AddComponent<Image>().style = "panel";
    panel.padding = {24, 24, 16, 20};
    panel.spacing = 14;
    panel.width = ChildSize::Fill;
    AddText(panel.GetObject(), std::move(title), "muted", {0, 36}).align = TextAlign::Left;
    return panel.GetObject();
}

// The toggle draws no look of its own; the image and the text are what shows. It does not join a
// group by itself: the caller puts a ToggleGroup on the row.
Toggle& AddTab(SceneObject& row, std::string label, bool isOn) {
    Toggle& tab = Add<Toggle>(row, "tab" + label, {0, 76});
    tab.look = Toggle::Look::None;
    tab.GetObject().AddComponent<Image>().style = "tab";
    AddText(tab.GetObject(), label, "button.small", {}).GetRect().Fill();
    tab.SetOnSilently(isOn);
    return tab;
}

void AddButtons(SceneObject& column) {
    SceneObject& panel = AddPanel(column, "Nút bấm", 436);
    SceneObject& colours = AddRow(panel, 96);
    for (const char* style : {"gold", "blue", "green", "red", "purple"}) {
        AddButton(colours, std::string("btn_") + style, "Nhận", std::string("button.") + style, {0, 96});
    }
    SceneObject& states = AddRow(panel, 96);
    AddButton(states, "btnNormal", "Chiến đấu", "button.gold", {0, 96});
    AddButton(states, "btnPressed", "Đang nhấn", "button.gold", {0, 96});
    AddButton(states, "btnOff", "Đã khoá", "button.gold", {0, 96}).interactable = false;
    SceneObject& icons = AddRow(panel, 120, ChildSize::Own);
    for (const char* icon : {"gift", "sword", "trophy", "shield", "settings", "store"}) {
        constexpr const char* styles[]{"pink", "red", "orange", "blue", "slate", "green"};
        // Counts on through all icons and is not reset between calls. It is raised where the style
        // is picked, so the lines below see 1 to 6 in the first gallery: icons one and four get a
        // badge, reading 3 and 6. Six icons match six styles, so a second gallery has the same
        // colours and badge places, but its badges read 9 and 12.
        static int next = 0;
        Button& button = Add<Button>(icons, std::string("btn_") + icon, {120, 120});
        Image& image = button.GetObject().AddComponent<Image>();
        image.style = std::string("button.") + styles[next++ % std::size(styles)];
        image.sprite = icon;
        if (next % 3 != 1) continue;
        Image& badge = Add<Image>(button.GetObject(), "Badge", {52, 52});
        badge.style = "badge";
        badge.GetRect().Pin({1, 1}, {14, 14}, {52, 52});
        AddText(badge.GetObject(), std::to_string(next + 2), "badge", {}).GetRect().Fill();
    }
}

void AddToggles(SceneObject& column) {
    SceneObject& panel = AddPanel(column, "Công tắc và thẻ", 250);
    // The toggles are added without a size, so the row has to take the one they wish for, in width
    // and, on the next line, in height.
    SceneObject& toggles = AddRow(panel, 64, ChildSize::Wished);
    toggles.GetComponent<HorizontalLayout>()->height = ChildSize::Wished;
    for (Toggle::Look look : {Toggle::Look::Switch, Toggle::Look::Check}) {
        for (int state = 0; state < 4; ++state) {
            Toggle& toggle = Add<Toggle>(toggles, fmt::format("tgl{}{}", static_cast<int>(look), state), {});
            toggle.look = look;
            // Four states for each look: off, on, then both again but not interactable. State 3,
            // for example, is on and locked.
            toggle.SetOnSilently(state % 2 == 1);
            toggle.interactable = state < 2;
        }
    }
    SceneObject& tabs = AddRow(panel, 76);
    // Added before the tabs, of which exactly one starts switched on.
    tabs.AddComponent<ToggleGroup>();
    AddTab(tabs, "Anh hùng", true);
    AddTab(tabs, "Trang bị", false);
    AddTab(tabs, "Cổ vật", false).interactable = false;
}

void AddSliders(SceneObject& column) {
    SceneObject& panel = AddPanel(column, "Thanh trượt và tiến trình", 232);
    SceneObject& sliders = AddRow(panel, 56);
    Add<Slider>(sliders, "sldVolume", {0, 56}).SetValueSilently(0.6f);
    Add<RangeSlider>(sliders, "sldLevels", {0, 56}).SetValuesSilently(0.25f, 0.75f);
    Slider& off = Add<Slider>(sliders, "sldOff", {0, 56});
    off.SetValueSilently(0.4f);
    off.interactable = false;
    constexpr const char* styles[]{"fill.green", "fill.gold", "fill.red", "fill.purple"};
    for (int row = 0; row < 2; ++row) {
        SceneObject& bars = AddRow(panel, 30);
        for (int bar = 0; bar < 2; ++bar) {
            Slider& progress = Add<Slider>(bars, "prgBar", {0, 30});
            // A progress bar is a slider without its handle.
            progress.hasHandle = false;
            progress.fillStyle = styles[row * 2 + bar];
            // Gives 0.02, 0.34, 0.66 and 0.98, so the bars go from almost empty to almost full and
            // show how a style copes with both extremes.
            progress.SetValueSilently(0.02f + 0.32f * static_cast<float>(row * 2 + bar));
        }
    }
}

void AddFields(SceneObject& column) {
    SceneObject& panel = AddPanel(column, "Ô nhập và danh sách", 590);
    SceneObject& fields = AddRow(panel, 96);
    Add<InputField>(fields, "ipfName", {0, 96}).placeholder = "Tên nhân vật";
    // Longer than the name beside it and with a symbol in the middle, to show more than plain
    // short input.
    Add<InputField>(fields, "ipfGuild", {0, 96}).SetTextSilently("Rồng Lửa ⚔ Đại Việt, hội của những chiến binh");
    SceneObject& others = AddRow(panel, 96);
    InputField& secret = Add<InputField>(others, "ipfSecret", {0, 96});
    secret.contentType = InputField::ContentType::Password;
    secret.SetTextSilently("mật khẩu");
    InputField& off = Add<InputField>(others, "ipfOff", {0, 96});
    off.SetTextSilently("Không sửa được");
    off.interactable = false;
    SceneObject& lists = AddRow(panel, 96);
    Dropdown& language = Add<Dropdown>(lists, "ddlLanguage", {0, 96});
    language.options = {"Tiếng Việt", "English", "Português"};
    Dropdown& offList = Add<Dropdown>(lists, "ddlOff", {0, 96});
    offList.options = {"Máy chủ 1"};
    offList.interactable = false;
    // Sits in the panel directly and not in a row, so it gets the full width. Its text has a hard
    // line break, and the first part is long enough to show wrapping as well.
    InputField& letter = Add<InputField>(panel, "ipfLetter", {0, 160});
    letter.isMultiLine = true;
    letter.SetTextSilently("Nhiều dòng thì xuống hàng khi chữ chạm mép khung,\ncòn phím Enter mở một hàng mới.");
}

void AddBoxes(SceneObject& column) {
    SceneObject& row = AddRow(column, 150);
    for (const char* style : {"window", "card", "panel.light", "tile", "pill", "pill.gold", "toast"}) {
        // The style serves as object name, style and label at once. The view is needed for
        // starts_with, which a plain character pointer does not have. Pills are 64 high and the
        // others 150; the row centres them on one line.
        Image& box = Add<Image>(row, style, {0, std::string_view(style).starts_with("pill") ? 64.0f : 150.0f});
        box.style = style;
        Text& name = AddText(box.GetObject(), style, "badge", {});
        name.GetRect().Fill({.left = 8, .right = 8});
    }
}

/// A picture with something to see at every edge.
std::shared_ptr<Picture> MakePicture() {
    auto picture = std::make_shared<Picture>(PixelSize{64, 64});
    auto pixels = picture->Edit();
    for (int y = 0; y < 64; ++y) {
        for (int x = 0; x < 64; ++x) {
            // The distance to the nearest side decides first: less than 8 pixels is frame. Inside,
            // squares of 16 pixels alternate. The pixel at x 20, y 40 is 20 away from a side, and
            // 1 + 2 is odd, so it is dark.
            bool isEdge = std::min({x, y, 63 - x, 63 - y}) < 8;
            bool isDark = (x / 16 + y / 16) % 2;
            pixels[y * 64 + x] = isEdge ? 0xFFFFC93C : isDark ? 0xFF4D8DFF : 0xFF9B6CFF;
        }
    }
    return picture;
}

void AddImages(SceneObject& column) {
    SceneObject& panel = AddPanel(column, "Hình ảnh", 366);
    auto picture = MakePicture();
    // All images made here share one picture; each holds a reference to it, so it lives on after
    // this function returns.
    auto add = [&](SceneObject& row) -> Image& {
        Image& image = Add<Image>(row, "Image", {132, 132});
        image.picture = picture;
        return image;
    };
    SceneObject& first = AddRow(panel, 132, ChildSize::Own);
    add(first);
    // Half of the side of 132, which rounds the square into a circle.
    add(first).radius = 66;
    // Each image from here on changes one thing against the untouched first one, so an effect can
    // be judged by itself.
    add(first).SetValue("grey", 1);
    add(first).SetValue("flash", 0.6f);
    add(first).color = theme->ColorOf("green");
    add(first).alpha = 0.4f;
    SceneObject& second = AddRow(panel, 132, ChildSize::Own);
    for (Image::FillMethod method :
         {Image::FillMethod::Horizontal, Image::FillMethod::Vertical, Image::FillMethod::Radial}) {
        Image& image = add(second);
        image.type = Image::Type::Filled;
        image.fillMethod = method;
        image.fill = 0.7f;
    }
    Image& tiled = add(second);
    tiled.type = Image::Type::Tiled;
    // Made without the helper and so without a picture, which leaves the two colours and the
    // rounded corners to show alone.
    Image& plain = Add<Image>(second, "Plain", {132, 132});
    plain.color = theme->ColorOf("gold");
    plain.bottomColor = theme->ColorOf("red");
    plain.radius = 34;
    Image& turned = add(second);
    turned.GetTransform().SetLocalRotation(glm::angleAxis(glm::radians(20.0f), glm::vec3(0, 0, 1)));
    // Keeps the turned image within its place: a side of 99 turned by 20 degrees spans about 99 *
    // (0.94 + 0.34) = 127, less than the 132 the row reserves.
    turned.GetTransform().SetLocalScale(glm::vec3(0.75f));
}

void AddTexts(SceneObject& column) {
    SceneObject& panel = AddPanel(column, "Chữ", 510);
    AddText(panel, "Ánh Tuyết", "hero", {0, 88});
    AddText(panel, "Cấp <color=#FFC93C>64</color>  ·  Lực chiến <color=#6FE8FF>18,240</color> <sprite=sword>", "row",
            {0, 48});
    // Twice the height of the single lines below, so the text has room to wrap. The markup has to
    // be skipped when widths are measured.
    Text& wrapped = AddText(panel,
                            "Bạn có <color=#FFC93C>5 thư mới</color>. Thư chưa nhận sẽ bị xoá sau "
                            "<color=#FF8593>30 ngày</color>, hãy nhận phần thưởng sớm nhé!",
                            "body", {0, 88});
    wrapped.align = TextAlign::Left;
    // This text and the next are both too long for their 44 high box, and differ in how they deal
    // with it: one is cut with dots, the other gets smaller.
    Text& cut = AddText(panel, "Chữ quá dài cho một dòng thì kết thúc bằng ba chấm, không tràn ra ngoài khung đâu nhé",
                        "body", {0, 44});
    cut.overflow = Text::Overflow::Ellipsis;
    Text& shrunk =
        AddText(panel, "Còn chữ này thì nhỏ lại cho đến khi vừa một dòng của khung, để người chơi vẫn đọc được", "body",
                {0, 44});
    shrunk.overflow = Text::Overflow::Shrink;
    // Only the name is escaped, as it would be if a player had typed it: its tags must show up as
    // text and not turn it red.
    Text& escaped = AddText(panel, "Tên người chơi: " + EscapeMarkup("<color=red>Đức</color>"), "muted", {0, 44});
    escaped.align = TextAlign::Right;
}

void AddList(SceneObject& column) {
    SceneObject& panel = AddPanel(column, "Danh sách", 860);
    Image& well = Add<Image>(panel, "Well", {0, 770});
    well.style = "well";
    ScrollView& list = Add<ScrollView>(well.GetObject(), "lstMails", {});
    list.GetRect().Fill({12, 12, 12, 12});
    VerticalLayout& rows = Add<VerticalLayout>(list.GetObject(), "Rows", {0, 0});
    UiRect& content = *rows.GetObject().rect;
    // Anchored along the top edge over the whole width of the list, with the pivot at the top, so
    // the content grows downwards when the fitter sets its height from the rows.
    content.anchorMin = {0, 1};
    content.anchorMax = content.pivot = {1, 1};
    content.GetObject().AddComponent<ContentFitter>();
    rows.spacing = 12;
    rows.padding = {0, 24, 0, 0};
    rows.width = ChildSize::Fill;
    // Eight rows of 116 with seven gaps of 12 make 1012, more than the 770 of the well, so there
    // is something to scroll. With five rows everything would fit.
    constexpr const char* titles[]{"Quà đăng nhập ngày 7",     "Phần thưởng Đấu trường", "Bảo trì hoàn tất",
                                   "Bang hội: trận chiến mới", "Sự kiện: Đêm Tuyết Rơi", "Chào mừng tướng mới",
                                   "Quà của bạn bè",           "Giải thưởng tuần"};
    for (const char* title : titles) {
        HorizontalLayout& row = Add<HorizontalLayout>(rows.GetObject(), "Mail", {0, 116});
        row.GetObject().AddComponent<Image>().style = "row";
        row.padding = {28, 20, 0, 0};
        row.spacing = gap;
        row.width = ChildSize::Fill;
        row.alignY = LayoutGroup::Align::Center;
        AddText(row.GetObject(), title, "row", {0, 60}).align = TextAlign::Left;
        Button& take = AddButton(row.GetObject(), "btnTake", "Nhận", "button.green", {180, 80});
        // The row fills its width with its children, so the button states its 180 as a wish too;
        // change both numbers together.
        take.GetObject().AddComponent<LayoutElement>().wished.x = 180;
    }
}

} // namespace

// The heights asked for, with the title, five gaps of 16 and both margins, add up to 1874. Making
// a section higher needs that much more room on the screen.
SceneObject& ShowWidgetGallery() {
    SceneObject& column = AddPage("WidgetGallery", "Bộ công cụ");
    AddButtons(column);
    AddToggles(column);
    AddSliders(column);
    AddFields(column);
    AddBoxes(column);
    return *column.Parent();
}

// Title, three sections, three gaps and both margins add up to 1920 here.
SceneObject& ShowPictureGallery() {
    SceneObject& column = AddPage("PictureGallery", "Hình và chữ");
    AddImages(column);
    AddTexts(column);
    AddList(column);
    return *column.Parent();
}
