/*
 * Creates popups from templates and ends them once they are hidden. Get builds a holder under one
 * screen that is kept across scenes, with the shade first and the popup after it, all unseen. Show
 * then leads through the base class to OnShowing, which reveals the holder, and hiding ends in
 * OnHidden, which destroys it. Taps on buttons, on the shade and the back key all end in Hide,
 * each if its own option allows it.
 */
#include "engine/screens/Popup.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/App.h"
#include "engine/core/Scenes.h"
#include "engine/screens/Shade.h"
#include "engine/ui/Button.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiRect.h"

namespace engine {
namespace {

constexpr int noticeOrder = 90; // above windows and popups, below toasts and loading screens

/// Where the popups of an app lie.
struct PopupScreen {
    Ref<Screen> screen;
    SceneObject& Root() {
        // Made on first use, and again should the former one be gone.
        if (!screen) {
            screen = &Screen::Create("PopupScreen");
            screen->GetObject().KeepAcrossScenes();
        }
        return screen->GetObject();
    }
};
const PerApp<PopupScreen> popupScreen;

} // namespace

Popup* Popup::Get(std::string_view name) {
    Ref<SceneObject> original = Assets::TryLoad<SceneObject>(fmt::format("Popups/{}", name));
    if (!original) return nullptr;

    UiRect& holder = UiRect::Create("PopupHolder", popupScreen->Root());
    holder.Fill();
    UiGroup& group = holder.GetObject().AddComponent<UiGroup>();
    group.alpha = 0; // until it is shown; its own hooks run now
    // An unseen holder would otherwise still catch taps meant for what lies below.
    group.hearsPointers = false;
    Shade& shade = Shade::Create(holder.GetObject());

    SceneObject& object = Instantiate(*original, &holder.GetObject());
    // The template may be saved switched off; switching the copy on lets its components be set up
    // before the caller fills in data.
    object.SetActive(true);
    Popup& popup = object.GetOrAddComponent<Popup>();
    popup.popupName = name;
    popup.holder = &holder.GetObject();
    popup.shade = &shade;
    popup.SetSortingOrder(popup.isNotice ? noticeOrder : 0);
    shade.onClick.Add(&popup, &Popup::HideByOverlay);
    return &popup;
}

bool Popup::IsAnyAbove(const SceneObject& object) {
    const Screen* below = object.GetInParents<Screen>();
    bool isCovered = false;
    ForEach<Popup>([&](const Popup& popup) {
        const Screen* screen = popup.IsVisible() && popup.hasShade ? popup.GetInParents<Screen>() : nullptr;
        if (!screen || !below) return;
        // Order counts before rank: a popup at 90 covers a screen at 0 whatever their ranks. The
        // comparison is strict, so a popup doesn't cover what lies on its own screen.
        isCovered |= std::pair(screen->sortingOrder, screen->rank) > std::pair(below->sortingOrder, below->rank);
    });
    return isCovered;
}

void Popup::SetSortingOrder(int order) {
    // Set on the holder, so that the shade moves along with the popup.
    Screen::Of(holder ? *holder : GetObject()).sortingOrder = order;
}

void Popup::OnCreated() {
    BackKey::Listen();
    // The defaults fill in only what the template leaves open.
    if (!animIn) animIn = &GetObject().AddComponent<ScaleTransition>();
    if (animOut) return;
    auto& fade = GetObject().AddComponent<FadeTransition>();
    fade.isOut = true;
    animOut = &fade;
}

void Popup::OnShowing() {
    // A popup that was not made by Get has no holder, and nothing to reveal.
    if (!holder) return;
    Screen::Of(*holder).BringToFront();
    auto& group = *holder->GetComponent<UiGroup>();
    group.alpha = 1;
    group.hearsPointers = true;
    if (hasShade) shade->FadeIn();
    for (Button* button : GetAllInChildren<Button>(true)) {
        // Removed first, so that showing it again doesn't add the same listener twice. Buttons
        // that were added between Get and Show are found too.
        button->onClick.Remove(this, &Popup::HideByButton);
        button->onClick.Add(this, &Popup::HideByButton);
    }
}

void Popup::OnHiding() {
    if (shade) shade->FadeOut();
}

void Popup::OnHidden() {
    // Takes the shade along; without a holder just the object itself goes.
    Destroy(holder ? holder.Get() : &GetObject());
}

bool Popup::TakeBack() {
    if (!IsVisible()) return false;
    if (hidesOnBackButton) Hide();
    // True even if it stays open, so the key goes no further down.
    return true;
}

void Popup::HideByButton() {
    if (hidesOnAnyButton) Hide();
}

void Popup::HideByOverlay() {
    if (hidesOnOverlayClick) Hide();
}

} // namespace engine
