/*
 * Tries out single widgets on a canvas: buttons, amounts, notification dots, fitted images and
 * slider handles. Make loads a widget from its asset, while Add puts a bare component on a new
 * rectangle, and the test then wires its fields. Several tests set a widget up while it is
 * inactive or disabled and then switch it on, because what was set before must still hold when it
 * first appears. Where text is animated or drawn, the rig has to run before it is checked.
 */
#include "engine/draw/Picture.h"
#include "engine/ui/Screen.h"
#include "game/ui/widgets/CurrencyButton.h"
#include "game/ui/widgets/HandleTextOverride.h"
#include "game/ui/widgets/ItemNotificationGeneric.h"
#include "game/ui/widgets/ScaleUIImageByScreenSize.h"
#include "game/ui/widgets/UltimateButton.h"
#include "tests/game/ui/ScreenRig.h"

using namespace game;

namespace {

// The smallest dot that can be tested: a record counts as valid, and so shows the icon, when it is
// above zero.
struct MailDot : ItemNotificationGeneric<int> {
    REFLECT_DERIVED(MailDot, ItemNotificationGeneric)
    bool IsValid() const override { return _data > 0; }
};

class Controls : public testing::Test {
protected:
    template <class C>
    C& Make() {
        // The asset is found by the name of the type, so UltimateButton comes from
        // Parts/UltimateButton.
        return engine::Instantiate(*engine::Assets::Load<C>("Parts/" + engine::TypeName<C>()), &screen);
    }
    template <class C>
    C& Add(glm::vec2 size = {100, 100}) {
        engine::UiRect& rect = engine::UiRect::Create("widget", screen);
        rect.SetSize(size);
        return rect.GetObject().AddComponent<C>();
    }

    // Must stay above screen: members are built in this order, and the canvas is created with the
    // rig already up.
    ScreenRig rig;
    engine::SceneObject& screen = engine::Screen::Create("Canvas").GetObject();
};

TEST_F(Controls, AButtonKeepsTheLookThatItWasGivenBeforeItWasSeen) {
    // Hidden before the button is made, so the look and the text are set before it is first
    // active. Becoming active must not put back the defaults of the asset.
    screen.SetActive(false);
    auto& button = Make<UltimateButton>();
    button.SetGrey(false);
    button.SetText("Sold out");
    screen.SetActive(true);
    EXPECT_EQ(button.imageButton->style, "button.slate");
    EXPECT_FALSE(button.IsInteractable());
    rig.play.Run(0.1);
    rig.play.Shows("Sold out");
}

TEST_F(Controls, AButtonMayHaveAWordingForEachLook) {
    auto& button = Make<UltimateButton>();
    // Gives the two looks a text object each. SetText then changes the wording of the current look
    // only, so green still says "Join" after red has become "Leave now".
    for (auto [look, wording] : {std::pair(&button.redConfig, "Leave"), {&button.greenConfig, "Join"}}) {
        look->text = &Add<engine::Text>();
        look->text->text = wording;
    }
    button.SetRed();
    button.SetText("Leave now");
    rig.play.Run(0.1);
    rig.play.Shows("Leave now");
    rig.play.Hides("Join");
    button.SetGreen();
    rig.play.Run(0.1);
    rig.play.Shows("Join");
    rig.play.Hides("Leave now");
}

TEST_F(Controls, AmountsCountFromWhatIsShown) {
    auto& gold = Make<CurrencyButton>();
    ASSERT_TRUE(gold.imageCurrencyIcon);
    auto shown = [&] { return std::stoi(gold.textAmount->text); };
    // The bare number, so that shown can read it back as an integer.
    gold.valueFormat = "{0}";
    gold.SetColor(engine::Rgb(0xFF0000));
    gold.SetAmount(500, {.silent = true});
    EXPECT_EQ(shown(), 500);
    // Setting the amount has put the colour back to the default, although red was set just before.
    EXPECT_EQ(gold.textAmount->color, engine::Color());

    gold.SetAmount(900);
    rig.play.Run(0.1);
    const int between = shown();
    EXPECT_GT(between, 500);
    // Turns round in the middle of the count. After one frame the number lies between 500 and what
    // was last shown, so the new count started neither from the old target 900 nor from the old
    // start 500.
    gold.SetAmount(100);
    rig.play.Run(1.0 / 60);
    EXPECT_LE(shown(), between);
    EXPECT_GT(shown(), 500);
    rig.play.Run(1);
    EXPECT_EQ(shown(), 100);

    gold.valueFormat = "{0:N0}/{1}";
    gold.SetAmount(12'500, {.maxValue = 60, .silent = true});
    EXPECT_EQ(gold.textAmount->text, "12,500/60");
    // The maximum belongs to one call. Without it the second place of the format stays empty and
    // does not keep the 60.
    gold.SetAmount(30, {.silent = true});
    EXPECT_EQ(gold.textAmount->text, "30/");
}

TEST_F(Controls, DotsFollowTheirRecord) {
    screen.SetActive(false);
    auto& dot = Add<MailDot>();
    dot.objectIcon = &engine::UiRect::Create("icon", dot.GetObject()).GetObject();
    // Set while the dot is hidden, so the icon has to catch up when the screen is shown.
    dot.SetData(3);
    screen.SetActive(true);
    EXPECT_TRUE(dot.objectIcon->IsActive());
    dot.SetData(0);
    EXPECT_FALSE(dot.objectIcon->IsActive());
}

TEST_F(Controls, ImagesFitTheirParentAlongOneSide) {
    using enum ScaleUIImageByScreenSize::ScaleType;
    struct Case {
        ScaleUIImageByScreenSize::ScaleType type;
        glm::vec2 parent;
        glm::vec2 size;
    };
    // The picture is twice as wide as high. ByWidth takes the parent's 300 and makes the height
    // 150; ByHeight takes 300 and makes the width 600. Auto follows the parent's longer side: 400
    // wide gives 400 by 200, and 400 high gives 800 by 400, wider than the parent.
    for (const Case& now : {Case{ByWidth, {300, 400}, {300, 150}},
                            {ByHeight, {400, 300}, {600, 300}},
                            {Auto, {400, 300}, {400, 200}},
                            {Auto, {300, 400}, {800, 400}}}) {
        auto& fitting = Add<ScaleUIImageByScreenSize>(now.parent);
        // Disabled while its fields are filled in, since enabling is what fits the image.
        fitting.SetEnabled(false);
        fitting.parent = fitting.GetObject().rect;
        fitting.image = &Add<engine::Image>();
        fitting.image->picture = std::make_shared<engine::Picture>(engine::PixelSize{200, 100});
        fitting.scaleType = now.type;
        fitting.SetEnabled(true);
        EXPECT_EQ(fitting.image->GetRect().Size(), now.size);
    }
}

TEST_F(Controls, SlidersNameTheirHandles) {
    auto& slider = Add<engine::RangeSlider>();
    auto& words = slider.GetObject().AddComponent<HandleTextOverride>();
    words._rangeSlider = &slider;
    // Lets the component start and put its wording into the slider's handleText.
    rig.play.Run(0.1);
    using enum engine::RangeSlider::Handle;
    EXPECT_EQ(slider.handleText(Min, 4.6f), "Left - Five");
    // The value is rounded to a whole number first, and 2.5 becomes Two, not Three. A value that
    // rounds to zero is Nil, without the side in front.
    EXPECT_EQ(slider.handleText(Max, 2.5f), "Right - Two");
    EXPECT_EQ(slider.handleText(Max, 0.4f), "Nil");
}

} // namespace
