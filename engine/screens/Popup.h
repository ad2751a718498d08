#pragma once
#include "engine/screens/AnimatedContainer.h"
#include "engine/screens/BackKey.h"

#include <string>
#include <string_view>

namespace engine {

class Shade;

/// A screen that is made anew each time it is wanted and ends once it is hidden. Comes to the front and
/// survives scene loads.
///
///     if (Popup* popup = Popup::Get("ConfirmPopup")) {
///         popup->GetComponent<ConfirmPopup>()->SetData(...);
///         popup->Show();
///     }
class Popup final : public AnimatedContainer, public IBackTaker {
public:
    /// A fresh one from the template "Popups/" + name, created and not yet visible. None when there is no such
    /// template.
    static Popup* Get(std::string_view name);
    /// Whether the shade of one lies over this object.
    static bool IsAnyAbove(const SceneObject& object);

    bool hidesOnAnyButton = false;
    bool hidesOnBackButton = true; // else it keeps the key from what lies below
    bool hidesOnOverlayClick = true;
    bool hasShade = true;
    bool isNotice = false; // stays in front of windows and popups that open later
    REFLECT_DERIVED(Popup, AnimatedContainer, hidesOnAnyButton, hidesOnBackButton, hidesOnOverlayClick, hasShade,
                    isNotice)

    const std::string& PopupName() const { return popupName; }
    /// Moves it with its shade above or below other screens; notices are at 90, the rest at 0.
    void SetSortingOrder(int order);

    void OnCreated() override;
    bool TakeBack() override;

protected:
    void OnShowing() override;
    void OnHiding() override;
    void OnHidden() override;

private:
    void HideByButton();
    void HideByOverlay();

    std::string popupName;
    Ref<SceneObject> holder; // the popup and its shade
    Ref<Shade> shade;
};

} // namespace engine
