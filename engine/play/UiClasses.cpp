/*
 * Makes the widgets and layout parts of the user interface known to the given Classes, with one
 * Add for each type and no folder for any. The main block is alphabetical, which makes a missing
 * or doubled entry easy to spot.
 */
#include "engine/assets/Classes.h"
#include "engine/assets/DrawnPicture.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dial.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Glow.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/KeyFocus.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiGroup.h"

namespace engine {

/// The widgets of `engine/ui/`.
void AddUiClasses(Classes& classes) {
    classes.Add<AspectFitter>();
    classes.Add<Button>();
    classes.Add<ContentFitter>();
    classes.Add<Dial>();
    classes.Add<DigitKeys>();
    classes.Add<Dropdown>();
    classes.Add<Glow>();
    classes.Add<GridLayout>();
    classes.Add<HorizontalLayout>();
    classes.Add<Image>();
    classes.Add<InputField>();
    // AnimatedContainer gives its shield one of these, so that a layout leaves the shield alone.
    classes.Add<LayoutElement>();
    classes.Add<MarkBeforePress>();
    classes.Add<Mask>();
    classes.Add<RangeSlider>();
    classes.Add<RawPicture>();
    classes.Add<Rays>();
    classes.Add<Ribbon>();
    classes.Add<SafeArea>();
    classes.Add<Screen>();
    classes.Add<ScrollView>();
    classes.Add<Shine>();
    classes.Add<Slider>();
    classes.Add<Specks>();
    classes.Add<StickKnob>();
    classes.Add<StickRing>();
    classes.Add<Text>();
    classes.Add<Toggle>();
    classes.Add<ToggleGroup>();
    // Popup puts one on its holder to keep a new popup unseen and deaf to pointers until it is
    // shown.
    classes.Add<UiGroup>();
    classes.Add<UiRect>();
    classes.Add<VerticalLayout>();

    // Stands apart from the block above and outside its alphabetical order.
    classes.Add<IconPicture>();
}

} // namespace engine
