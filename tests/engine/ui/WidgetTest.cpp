#include "engine/core/App.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/device/Device.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Picture.h"
#include "engine/play/Play.h"
#include "engine/screens/WindowFrame.h"
#include "engine/ui/Button.h"
#include "engine/ui/Display.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiInput.h"
#include "tests/CaughtLog.h"
#include "tests/engine/ui/Gallery.h"

using namespace engine;

namespace {

class WidgetTest : public testing::Test {
protected:
    /// A widget with its upper left corner at a place of the canvas.
    template <class T>
    T& Add(std::string name, Rect area, SceneObject* parent = nullptr) {
        UiRect& rect = UiRect::Create(std::move(name), parent ? *parent : screen);
        rect.Pin({0, 1}, {area.x, -area.y}, {area.width, area.height});
        return rect.GetObject().AddComponent<T>();
    }
    Button& AddButton(std::string name, Rect area, SceneObject* parent = nullptr) {
        Button& button = Add<Button>(name, area, parent);
        button.onClick.Add(&button, [this, name] { Note(name); });
        return button;
    }
    void Note(std::string event) { events.push_back(std::move(event)); }
    std::vector<std::string> Take() { return std::exchange(events, {}); }
    using Events = std::vector<std::string>;

    App app{{.virtualTime = true}};
    SceneObject& screen = Screen::Create("screen").GetObject();
    Play play;
    Events events;
};

TEST_F(WidgetTest, PressesAreHeardWhileLockedAndAllHitsAreKnown) {
    Button& below = AddButton("below", {0, 0, 200, 200});
    Button& above = AddButton("above", {100, 100, 200, 200});
    EXPECT_EQ(uiInput->AllHitsAt({150, 150}), (std::vector{&above.GetObject(), &below.GetObject()}));

    uiInput->onPress.Add(&below, [this](glm::vec2) { Note("press"); });
    uiInput->onRelease.Add(&below, [this](glm::vec2) { Note("release"); });
    UiInput::Lock lock;
    play.MoveCursor({50, 50});
    play.KeyDown("mouseleft");
    play.MoveCursor({60, 70});
    EXPECT_EQ(uiInput->HeldAt(), glm::vec2(60, 70));
    play.KeyUp("mouseleft");
    EXPECT_FALSE(uiInput->HeldAt());
    EXPECT_EQ(Take(), (Events{"press", "release"}));
}

// Places

TEST_F(WidgetTest, RectanglesAreWhereAnchorsPivotScaleAndTurnPutThem) {
    UiRect& panel = UiRect::Create("panel", screen);
    panel.Pin({0, 1}, {100, -200}, {400, 300});
    UiRect& inner = UiRect::Create("inner", panel.GetObject());
    inner.anchorMin = {0, 0};
    inner.anchorMax = {1, 0.5f};
    inner.SetOffsets({10, 20}, {-30, -5});
    EXPECT_EQ(inner.Size(), glm::vec2(360, 125));
    EXPECT_EQ(inner.CanvasArea(), (Rect{110, 355, 360, 125}));

    panel.GetTransform().SetLocalScale(glm::vec3(0.5f)); // around the upper left corner
    EXPECT_EQ(inner.CanvasArea(), (Rect{105, 277.5f, 180, 62.5f}));
    panel.GetTransform().SetLocalRotation(glm::angleAxis(glm::radians(-90.0f), glm::vec3(0, 0, 1)));
    Rect turned = panel.CanvasArea(); // clockwise: it hangs to the left of its corner now
    EXPECT_NEAR(turned.x, -50, 0.01);
    EXPECT_NEAR(turned.y, 200, 0.01);
    EXPECT_NEAR(turned.height, 200, 0.01);
    glm::vec2 there = inner.ToCanvas({12, 34});
    glm::vec2 back = inner.FromCanvas(there);
    EXPECT_NEAR(back.x, 12, 0.01);
    EXPECT_NEAR(back.y, 34, 0.01);
}

TEST_F(WidgetTest, TransformsAndAnchoredPositionsMoveTheSameThing) {
    UiRect& coin = UiRect::Create("coin", screen);
    coin.Pin({0, 1}, {100, -200}, {50, 50});
    UiRect& purse = UiRect::Create("purse", screen);
    purse.Pin({1, 1}, {-40, -60}, {50, 50});
    play.Run(0.02);
    coin.GetTransform().SetPosition(purse.GetTransform().Position());
    play.Run(0.02);
    EXPECT_EQ(coin.anchoredPosition, glm::vec2(1040, -60));

    UiRect& next = UiRect::Create("next", screen);
    next.Pin({0, 1}, {300, -300}, {50, 50});
    next.GetTransform().SetPosition(purse.GetTransform().Position()); // before it was ever laid out
    play.Run(0.02);
    EXPECT_EQ(next.anchoredPosition, glm::vec2(1040, -60));
    next.GetTransform().SetPosition({0, 0, 0});
    next.anchoredPosition = {7, -7}; // the later change counts
    play.Run(0.02);
    EXPECT_EQ(next.CanvasArea(), (Rect{7, 7, 50, 50}));
    coin.anchoredPosition = {0, 0};
    play.Run(0.02);
    EXPECT_EQ(coin.CanvasArea(), (Rect{0, 0, 50, 50}));
}

TEST_F(WidgetTest, LongPhonesGetMoreHeightAndBackgroundsFillWideWindows) {
    UiRect& background = UiRect::Create("background", screen);
    background.fillsWindow = true;
    background.Fill();
    UiRect& bottom = UiRect::Create("bottom", screen);
    bottom.Pin({0.5f, 0}, {0, 0}, {1080, 100});
    display->SetSize({540, 1200});
    EXPECT_EQ(screen.rect->Size(), glm::vec2(1080, 2400));
    EXPECT_EQ(bottom.CanvasArea().Bottom(), 2160); // the middle 1920 units are the laid-out part
    display->SetSize({1920, 960});
    EXPECT_EQ(screen.rect->Size(), glm::vec2(1080, 1920));
    EXPECT_EQ(background.Size(), glm::vec2(3840, 1920));
}

// Layouts

TEST_F(WidgetTest, ColumnsGiveWrappedTextsTheLinesTheyNeed) {
    auto& column = Add<VerticalLayout>("column", {0, 0, 300, 0});
    column.width = LayoutGroup::ChildSize::Fill;
    column.height = LayoutGroup::ChildSize::Wished;
    column.padding = {10, 10, 20, 20};
    column.spacing = 5;
    column.GetObject().AddComponent<ContentFitter>();
    auto& text = Add<Text>("text", {}, &column.GetObject());
    text.text = "A text that is much too long for one line of this column";
    auto& below = Add<Image>("below", {}, &column.GetObject());
    below.GetObject().AddComponent<LayoutElement>().wished = {50, 60};
    play.Run(0.02);
    float height = text.GetRect().Height();
    EXPECT_GT(height, 100);
    EXPECT_EQ(below.GetRect().CanvasArea(), (Rect{10, 25 + height, 280, 60}));
    EXPECT_EQ(column.GetObject().rect->Height(), height + 60 + 45);
    text.text = "Short";
    play.Run(0.02);
    EXPECT_EQ(column.GetObject().rect->Height(), 40 + 60 + 45);

    // Rows that fit their own content stand right in the same frame, too.
    column.height = LayoutGroup::ChildSize::Own;
    text.GetObject().AddComponent<ContentFitter>();
    text.text = "A text that is much too long for one line of this column";
    play.Run(0.02);
    EXPECT_EQ(below.GetRect().CanvasArea().y, 25 + height);
}

TEST_F(WidgetTest, RowsShareWhatIsLeftOver) {
    auto& row = Add<HorizontalLayout>("row", {0, 0, 1000, 100});
    row.width = LayoutGroup::ChildSize::Fill;
    row.spacing = 20;
    auto add = [&](glm::vec2 wished, glm::vec2 flexible) -> LayoutElement& {
        auto& element = Add<LayoutElement>("cell", {0, 0, 10, 50}, &row.GetObject());
        element.wished = wished;
        element.flexible = flexible;
        return element;
    };
    auto& fixed = add({160, -1}, {-1, -1});
    auto& once = add({-1, -1}, {1, -1});
    auto& twice = add({-1, -1}, {2, -1});
    auto& gone = add({300, -1}, {-1, -1});
    gone.GetObject().SetActive(false);
    play.Run(0.02);
    EXPECT_EQ(fixed.GetObject().rect->Width(), 160);
    EXPECT_EQ(once.GetObject().rect->Width(), 800 / 3.0f);
    EXPECT_NEAR(twice.GetObject().rect->CanvasArea().Right(), 1000, 0.01);
}

// Pointers

TEST_F(WidgetTest, TheTopmostThingThatHearsTakesTheTap) {
    AddButton("below", {100, 100, 200, 200});
    SceneObject& group = Add<UiGroup>("group", {0, 0, 1080, 1920}).GetObject();
    AddButton("above", {100, 100, 200, 200}, &group);
    SceneObject& popup = Screen::Create("popup", 5).GetObject();
    Image& dim = UiRect::Create("dim", popup).GetObject().AddComponent<Image>();
    dim.GetRect().Fill();

    struct Case {
        const char* what;
        std::function<void()> change;
        Events clicked;
    };
    UiGroup& fade = *group.GetComponent<UiGroup>();
    const Case cases[]{
        {"a popup covers everything", [] {}, {}},
        {"an image may let taps through", [&] { dim.isRaycastTarget = false; }, {"above"}},
        {"a locked group takes the tap and does nothing", [&] { fade.interactable = false; }, {}},
        {"an invisible group isn't there", [&] { fade.alpha = 0; }, {"below"}},
        {"a mask cuts off what lies outside",
         [&] {
             fade.interactable = true;
             fade.alpha = 1;
             group.rect->sizeDelta = {120, 120};
             group.AddComponent<Mask>();
         },
         {"below"}},
    };
    for (const Case& test : cases) {
        test.change();
        play.Run(0.5); // a quick second tap would count for the thing before
        play.TapAt({250, 250});
        EXPECT_EQ(Take(), test.clicked) << test.what;
    }
}

TEST_F(WidgetTest, AScrollTakesTheTapFromTheButtonItBeganOn) {
    ScrollView& list = Add<ScrollView>("list", {0, 0, 500, 500});
    UiRect& content = UiRect::Create("content", list.GetObject());
    content.Pin({0, 1}, {0, 0}, {500, 2000});
    AddButton("buy", {0, 200, 500, 100}, &content.GetObject());
    play.Drag("buy", {3, -5});
    EXPECT_EQ(Take(), Events{"buy"}); // a finger never stands quite still
    play.Drag("buy", {0, -150}, 0.5);
    EXPECT_EQ(Take(), Events{});
    EXPECT_GT(list.Offset().y, 100);
    play.Drag("list", {0, 900}, 0.1);
    play.Run(2);
    EXPECT_EQ(list.Offset().y, 0); // it springs back
    play.Drag("buy", {150, 0});
    EXPECT_EQ(list.Offset().y, 0) << "a drag across isn't the list's";
}

TEST_F(WidgetTest, AListFollowsOneFingerUntilItIsLiftedOrTheListCloses) {
    ScrollView& list = Add<ScrollView>("list", {0, 0, 500, 1000});
    UiRect::Create("content", list.GetObject()).Pin({0, 1}, {0, 0}, {500, 5000});
    auto point = [this](int finger, PointerEvent::Phase phase, float y) {
        uiInput->Feed(PointerEvent{finger, phase, {100, y}});
        play.Run(0.02);
    };
    point(1, PointerEvent::Phase::Down, 900);
    point(1, PointerEvent::Phase::Move, 800);
    point(1, PointerEvent::Phase::Move, 700);
    point(2, PointerEvent::Phase::Down, 100);
    point(2, PointerEvent::Phase::Move, 200);
    point(1, PointerEvent::Phase::Move, 650);
    EXPECT_NEAR(list.Offset().y, 150, 0.01);
    point(2, PointerEvent::Phase::Up, 200);
    EXPECT_TRUE(list.IsDragged());
    point(1, PointerEvent::Phase::Up, 650);
    EXPECT_FALSE(list.IsDragged());

    point(1, PointerEvent::Phase::Down, 900);
    point(1, PointerEvent::Phase::Move, 800);
    list.GetObject().SetActive(false);
    play.Run(0.02);
    point(1, PointerEvent::Phase::Up, 800);
    list.GetObject().SetActive(true);
    const float before = list.Offset().y;
    point(2, PointerEvent::Phase::Down, 900);
    point(2, PointerEvent::Phase::Move, 800);
    point(2, PointerEvent::Phase::Move, 700);
    EXPECT_NEAR(list.Offset().y, before + 100, 0.01);
}

TEST_F(WidgetTest, DragsGoWhereTheyBeganAndDropsWhereTheyEnd) {
    struct Item : Visual, IDrag {
        std::function<void(std::string)> note;
        bool HearsPointers() const override { return true; }
        void OnDragBegin(const Pointer&) override { note("begin"); }
        void OnDrag(const Pointer&) override {}
        void OnDragEnd(const Pointer&) override { note("end"); }
    };
    struct Slot : Visual, IDrop {
        std::function<void(std::string)> note;
        bool HearsPointers() const override { return true; }
        void OnDrop(const Pointer& pointer) override { note(pointer.dragged->Name() + " dropped"); }
    };
    Add<Item>("sword", {0, 0, 100, 100}).note = [this](auto event) { Note(event); };
    Add<Slot>("slot", {500, 0, 100, 100}).note = [this](auto event) { Note(event); };
    play.DragOnto("sword", "slot");
    EXPECT_EQ(Take(), (Events{"begin", "sword dropped", "end"}));
}

TEST_F(WidgetTest, NothingIsPressedWhileInputIsLocked) {
    AddButton("buy", {0, 0, 100, 100});
    uiInput->Feed(PointerEvent{.pointer = 1, .position = {50, 50}});
    play.Run(0.02);
    {
        UiInput::Lock lock;
        play.Tap("buy");
        play.Key("back");
    }
    uiInput->Feed(PointerEvent{.pointer = 1, .phase = PointerEvent::Phase::Up, .position = {50, 50}});
    play.Run(0.02);
    EXPECT_EQ(Take(), Events{}); // also not by the finger that was down before

    // Most locks begin in the middle of a tap, by the flow that it starts.
    std::optional<UiInput::Lock> untilBought;
    Button& pay = AddButton("pay", {0, 200, 100, 100});
    pay.onClick.Add(&pay, [&] { untilBought.emplace(); });
    play.Tap("pay");
    play.Tap("buy");
    untilBought.reset();
    EXPECT_EQ(Take(), Events{"pay"});
    play.Run(0.5);
    play.Tap("buy");
    EXPECT_EQ(Take(), Events{"buy"});

    // Or when a field is left, which happens while the button is being pressed.
    auto& name = Add<InputField>("ipfName", {0, 400, 500, 100});
    name.onEndEdit.Add(&name, [&] { untilBought.emplace(); });
    play.Tap("ipfName");
    play.Tap("buy");
    untilBought.reset();
    EXPECT_EQ(Take(), Events{});
    EXPECT_FALSE(screen.Find("buy")->GetComponent<Button>()->IsPressed());
}

TEST_F(WidgetTest, ASecondTapCountsOnlyForWhatTheFirstOneHit) {
    constexpr glm::vec2 place{50, 50};
    AddButton("pay", {0, 0, 100, 100});
    Button& above = AddButton("go on", {0, 0, 100, 100});
    above.onClick.Add(&above, [&] { above.GetObject().SetActive(false); });
    for (int tap = 0; tap < 3; ++tap) {
        play.TapAt(place);
        play.Run(0.2);
    }
    EXPECT_EQ(Take(), Events{"go on"}) << "nobody has seen the price yet";
    play.Run(0.3);
    for (int tap = 0; tap < 2; ++tap) play.TapAt(place);
    EXPECT_EQ(Take(), (Events{"pay", "pay"}));

    uiInput->LetSettle(screen);
    play.TapAt(place);
    EXPECT_EQ(Take(), Events{});
    play.Run(0.5);
    play.TapAt(place);
    EXPECT_EQ(Take(), Events{"pay"});
}

TEST_F(WidgetTest, AListenerThatFailsOrDestroysStopsNobodyElse) {
    Button& first = AddButton("first", {0, 0, 100, 100});
    AddButton("second", {0, 100, 100, 100});
    CaughtLog silence;
    first.onClick.Add(&first, [&] {
        Destroy(&first.GetObject());
        throw std::runtime_error("no such offer");
    });
    uiInput->Feed(PointerEvent{.pointer = 1, .position = {50, 50}});
    uiInput->Feed(PointerEvent{.pointer = 1, .phase = PointerEvent::Phase::Up, .position = {50, 50}});
    play.Tap("second");
    EXPECT_EQ(Take(), (Events{"first", "second"}));
    EXPECT_FALSE(play.IsShown("first"));

    auto& name = Add<InputField>("ipfName", {0, 400, 500, 100});
    name.onEndEdit.Add(&name, [] { throw std::runtime_error("no such name"); });
    uiInput->onBack.Add(&name, [] { throw std::runtime_error("nowhere to go"); });
    play.Tap("ipfName");
    play.Tap("second");
    uiInput->Feed(KeyEvent{Key::Back});
    play.Tap("second");
    EXPECT_EQ(Take(), (Events{"second", "second"}));
}

// Fields

TEST_F(WidgetTest, FocusLeavesAFieldBeforeTheTappedButtonActs) {
    auto& field = Add<InputField>("ipfName", {0, 0, 500, 100});
    field.onValueChanged.Add(&field, [this](const std::string& text) { Note("changed " + text); });
    field.onEndEdit.Add(&field, [this](const std::string& text) { Note("end " + text); });
    field.onSubmit.Add(&field, [this](const std::string& text) { Note("submit " + text); });
    AddButton("save", {0, 200, 100, 100});

    field.SetText("by code");
    field.SetTextSilently("quietly");
    EXPECT_EQ(Take(), Events{"changed by code"});
    play.Type("ipfName", "Ánh");
    EXPECT_EQ(Take().back(), "changed Ánh");
    play.Tap("save");
    EXPECT_EQ(Take(), (Events{"end Ánh", "save"}));
    play.Tap("ipfName");
    play.Key("enter");
    EXPECT_EQ(Take(), (Events{"end Ánh", "submit Ánh"}));
}

TEST_F(WidgetTest, FieldsTakeOnlyWhatTheirKindAllows) {
    struct Case {
        InputField::ContentType type;
        const char* typed;
        const char* taken;
    };
    const Case cases[]{
        {InputField::ContentType::Integer, "-1a2.3-4", "-1234"},
        {InputField::ContentType::Decimal, "1.5.2", "1.52"},
        {InputField::ContentType::Alphanumeric, "Đức_99 ok", "c99ok"},
        {InputField::ContentType::Email, "a b@c.vn", "ab@c.vn"},
        {InputField::ContentType::Standard, "<b>\r\n\t\xFFx", "<b> \uFFFDx"},
    };
    for (const Case& test : cases) {
        auto& field = Add<InputField>("field", {0, 0, 500, 100});
        field.contentType = test.type;
        play.Type("field", test.typed);
        EXPECT_EQ(field.GetText(), test.taken);
        Destroy(&field.GetObject());
        play.Run(0.5);
    }
    auto& field = Add<InputField>("field", {0, 0, 500, 100});
    field.characterLimit = 4;
    play.Type("field", "Tuyết");
    EXPECT_EQ(field.GetText(), "Tuyế"); // letters, not bytes
    play.Key("left");
    play.Key("backspace");
    EXPECT_EQ(field.GetText(), "Tuế");
    for (const char* letter : {"ấ", "n"}) uiInput->Feed(TextEvent{letter});
    play.Run(0.02);
    EXPECT_EQ(field.GetText(), "Tuấế");
    play.Key("backspace");
    field.contentType = InputField::ContentType::Password;
    play.Key("backspace");
    EXPECT_EQ(field.GetText(), "Tế");
    EXPECT_FALSE(play.IsShown("Tế"));
    device->SetClipboard("copied before");
    for (char letter : {'A', 'C', 'X'}) uiInput->Feed(KeyEvent{.key = Key(letter), .control = true});
    play.Run(0.02);
    EXPECT_EQ(device->Clipboard() + field.GetText(), "copied beforeTế");
}

TEST_F(WidgetTest, AHalfTypedWordStaysInItsField) {
    auto& first = Add<InputField>("ipfFirst", {0, 0, 500, 100});
    auto& second = Add<InputField>("ipfSecond", {0, 200, 500, 100});
    std::string sent;
    AddButton("send", {0, 400, 100, 100}).onClick.Add(&first, [&] { sent = first.GetText(); });

    struct Case {
        const char* what;
        std::function<void()> ends;
        const char* first;
        const char* second;
    };
    // Unikey sends its word also when it is told to stop, and by then another field may listen.
    auto sendWord = [](const char* word) {
        uiInput->Feed(CompositionEvent{});
        uiInput->Feed(TextEvent{word});
    };
    const Case cases[]{
        {"a blank finishes it", [&] { sendWord("Việt "); }, "aViệt b", ""},
        {"the method gives it up", [&] { uiInput->Feed(CompositionEvent{}); }, "ab", ""},
        {"a tap on a button",
         [&] {
             play.Tap("send");
             EXPECT_EQ(sent, "aViệtb");
         },
         "aViệtb", ""},
        {"a tap into another field",
         [&] {
             play.Tap("ipfSecond");
             sendWord("Việt");
             uiInput->Feed(CompositionEvent{"Việt"});
             sendWord("Việt"); // typed again
         },
         "aViệtb", "Việt"},
        {"a tap elsewhere in the same field",
         [&] {
             play.TapAt({490, 50});
             sendWord("Việt");
             uiInput->Feed(TextEvent{"!"});
         },
         "aViệtb!", ""},
        {"another window",
         [&] {
             uiInput->Feed(AppEvent{AppEvent::Kind::FocusLost});
             sendWord("Việt");
         },
         "aViệtb", ""},
        {"the field goes", [&] { first.GetObject().SetActive(false); }, "aViệtb", ""},
    };
    for (const Case& test : cases) {
        first.GetObject().SetActive(true);
        play.Type("ipfSecond", "");
        play.Type("ipfFirst", "ab");
        play.Key("left");
        for (const char* word : {"V", "Viê", "Việt"}) uiInput->Feed(CompositionEvent{word});
        play.Key("backspace"); // for the input method
        EXPECT_EQ(first.GetText(), "ab") << test.what;
        EXPECT_TRUE(play.IsShown("aViệtb")) << test.what;
        test.ends();
        play.Run(0.02);
        EXPECT_EQ(first.GetText(), test.first) << test.what;
        EXPECT_EQ(second.GetText(), test.second) << test.what;
    }
}

TEST_F(WidgetTest, WhatIsPastedFitsItsField) {
    auto& field = Add<InputField>("field", {0, 0, 500, 100});
    struct Case {
        std::string copied, pasted;
        bool isMultiLine = false;
    };
    const Case cases[]{
        {"one\r\ntwo\nthree\n", "one two three"},
        {"\n", ""},
        {"one\r\ntwo\n", "one\ntwo\n", true},
        {std::string(1'000'000, 'x'), std::string(InputField::mostLetters, 'x')},
    };
    for (const Case& test : cases) {
        field.isMultiLine = test.isMultiLine;
        play.Type("field", "");
        device->SetClipboard(test.copied);
        uiInput->Feed(KeyEvent{.key = Key('V'), .control = true});
        play.Run(0.02);
        EXPECT_EQ(field.GetText(), test.pasted);
    }
}

// Values

TEST_F(WidgetTest, OneToggleOfAGroupIsOn) {
    SceneObject& group = Add<ToggleGroup>("tabs", {0, 0, 500, 100}).GetObject();
    for (int i = 0; i < 3; ++i) {
        Toggle& tab = Add<Toggle>(fmt::format("tab{}", i), {i * 100.0f, 0, 100, 100}, &group);
        tab.SetOnSilently(i == 0);
        tab.onValueChanged.Add(&tab, [this, i](bool on) { Note(fmt::format("{} {}", i, on ? "on" : "off")); });
    }
    play.Tap("tab2");
    EXPECT_EQ(Take(), (Events{"0 off", "2 on"}));
    play.Tap("tab2");
    EXPECT_EQ(Take(), Events{}); // one stays chosen
    EXPECT_EQ(group.GetComponent<ToggleGroup>()->Chosen()->Name(), "tab2");
}

TEST_F(WidgetTest, SlidersFollowTheFingerAndHandlesNeverPass) {
    auto& volume = Add<Slider>("volume", {0, 0, 552, 60}); // 500 units of way for the handle's middle
    volume.max = 10;
    volume.wholeNumbers = true;
    volume.onValueChanged.Add(&volume, [this](float value) { Note(fmt::format("{}", value)); });
    volume.SetValueSilently(3);
    play.DragOnto("volume", "volume"); // a touch that goes nowhere is a tap on its middle
    EXPECT_EQ(Take(), Events{"5"});
    play.Drag("volume", {1000, 0});
    EXPECT_EQ(volume.Value(), 10);

    auto& levels = Add<RangeSlider>("levels", {0, 100, 552, 60});
    levels.SetValuesSilently(0.4f, 0.6f);
    play.Drag("levels", {-160, 0});
    EXPECT_FLOAT_EQ(levels.High(), 0.6f);
    EXPECT_LT(levels.Low(), 0.25f);
    levels.SetValues(0.5f, 0.5f);
    play.Drag("levels", {200, 0});
    EXPECT_FLOAT_EQ(levels.Low(), 0.5f);
    EXPECT_GT(levels.High(), 0.85f);
}

TEST_F(WidgetTest, ADropdownOpensOverEverythingAndClosesByTheBackKey) {
    auto& server = Add<Dropdown>("ddlServer", {0, 1700, 400, 96});
    server.options = {"Hà Nội", "Huế", "Sài Gòn"};
    server.onValueChanged.Add(&server, [this](int index) { Note(index == 1 ? "Huế" : "another"); });
    uiInput->onBack.Add(&server, [this] { Note("back"); });
    AddButton("behind", {0, 1400, 400, 290});
    play.Tap("ddlServer");
    play.Tap("Huế");
    EXPECT_EQ(Take(), Events{"Huế"});
    EXPECT_FALSE(server.IsOpen());
    play.Tap("ddlServer");
    play.Key("back");
    EXPECT_FALSE(server.IsOpen());
    EXPECT_EQ(Take(), Events{});
    play.Key("back");
    EXPECT_EQ(Take(), Events{"back"});
}

// Scripted play

TEST_F(WidgetTest, PlayPressesOnlyWhatAPlayerCanReach) {
    auto failure = [this](const char* step) -> std::string {
        try {
            play.Step(step);
        } catch (const PlayFailure& error) {
            return error.what();
        }
        return "";
    };
    AddButton("btnBuy", {0, 0, 100, 100});
    AddButton("btnBuy", {0, 200, 100, 100});
    AddButton("btnFar", {0, 3000, 100, 100});
    EXPECT_EQ(failure("tap btnBuy"), "btnBuy is on screen 2 times: btnBuy[0], btnBuy[1]");
    EXPECT_EQ(failure("tap btnBuy[1]"), "");
    EXPECT_EQ(failure("tap btnFar"), "btnFar is not on screen; there is btnBuy, btnBuy");
    Image& half = Add<Image>("half", {0, 0, 300, 150});
    half.color = Color{1, 1, 1, 0.5f};
    EXPECT_EQ(failure("tap btnBuy"), "") << "of two, a finger reaches only one";
    EXPECT_EQ(Take(), (Events{"btnBuy", "btnBuy"}));
    half.GetObject().SetActive(false);
    Add<Image>("lid", {0, 0, 300, 400}).color = Color{1, 1, 1, 0.5f};
    EXPECT_EQ(failure("tap btnBuy[0]"), "btnBuy[0] is covered by lid");
    EXPECT_EQ(failure("shows btnBuy"), "");
    screen.Find("lid")->GetComponent<Image>()->color = Color{};
    EXPECT_EQ(failure("shows btnBuy"), "btnBuy is not on screen; there is nothing");
    EXPECT_TRUE(failure("jump").starts_with("there is no step 'jump'"));
}

// All together

TEST_F(WidgetTest, AThousandRandomInputsAndRequestsLeaveNothingStuck) {
    Random::Seed(7);
    auto& frame = Screen::Create("windows").GetObject().AddComponent<WindowFrame>();
    auto addWindow = [&frame](const std::string& name, SceneObject& page) -> WindowScreen& {
        auto& window = page.AddComponent<WindowController<>>();
        window.animIn = &page.AddComponent<ScaleTransition>();
        auto& out = page.AddComponent<FadeTransition>();
        out.isOut = true;
        window.animOut = &out;
        frame.Register(name, window);
        return window;
    };
    addWindow("widgets", ShowWidgetGallery());
    addWindow("pictures", ShowPictureGallery()).queues = true;
    Button& notice = Add<Button>("notice", {100, 700, 880, 400});
    WindowScreen& popup = addWindow("notice", notice.GetObject());
    popup.isPopup = true;
    notice.onClick.Add(&popup, &WindowScreen::UI_Close);

    CaughtLog caught;
    const std::vector<std::string> names{"widgets", "pictures", "notice"};
    const std::vector<std::string> keys{"back", "enter", "left", "backspace", "delete", "A", "up", "end"};
    for (int i = 0; i < 1000; ++i) {
        auto phase = static_cast<PointerEvent::Phase>(Random::Range(0, 4));
        glm::vec2 place{Random::Range(-20.0f, 1100.0f), Random::Range(-20.0f, 1940.0f)};
        switch (Random::Range(0, 9)) {
        case 0: play.TapAt(place); break;
        case 1: play.Key(Random::Pick(keys)); break;
        case 2: uiInput->Feed(TextEvent{"Đại Việt 12\xC3"}); break;
        case 3: uiInput->Feed(WheelEvent{place, {0, Random::Range(-3.0f, 3.0f)}}); break;
        case 4: frame.Open(Random::Pick(names)); break;
        case 5: Random::Chance(0.3) ? frame.Close(Random::Pick(names)) : Time::SetScale(Random::Range(0, 2)); break;
        default: uiInput->Feed(PointerEvent{Random::Range(0, 4), phase, place}); break;
        }
        if (i % 7 == 0) play.Run(0.05);
        if (i % 250 == 0) display->TakePicture();
    }
    EXPECT_EQ(caught.Mistakes(), "");
    for (int finger = 0; finger < 4; ++finger) {
        uiInput->Feed(PointerEvent{finger, PointerEvent::Phase::Up, {0, 0}});
    }
    frame.Windows().CloseAll();
    play.Run(1);
    EXPECT_TRUE(FindAll<WindowScreen>().empty());
    frame.Open("widgets");
    play.Run(1);
    Toggle& toggle = *play.Find("tgl00").GetComponent<Toggle>();
    bool before = toggle.IsOn();
    play.Tap("tgl00");
    EXPECT_NE(toggle.IsOn(), before);
}

} // namespace
