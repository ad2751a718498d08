#pragma once
#include "engine/core/TypeName.h"
#include "engine/screens/AnimatedContainer.h"

#include <fmt/format.h>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

namespace engine {

class PanelLayer;
class WindowLayer;

/// What an opener hands to a screen. Shared: what either side writes into it, the other reads.
struct ScreenProperties {
    virtual ~ScreenProperties() = default;
};

/// Base of the records of windows and popups. What is not set here is as the window's layout says.
struct WindowProperties : ScreenProperties {
    std::optional<bool> queues;           // waits while other windows are open; else it opens at once, over them
    std::optional<bool> hidesWhenCovered; // goes out of sight while a window is open above it, and comes back after it
    std::optional<bool> isPopup;          // lies above all windows and hides none
    std::optional<bool> hasShade;         // darkens what lies behind a popup
};

struct PanelProperties : ScreenProperties {};

/// What windows and panels of a `WindowFrame` share. There is one object of each, which is used again and again.
class ScreenController : public AnimatedContainer {
public:
    REFLECT_DERIVED(ScreenController, AnimatedContainer)

    /// Once, when the object is created, and once when it is destroyed.
    virtual void AddListeners() {}
    virtual void RemoveListeners() {}
    /// On every opening, with the record already in place and before the screen comes in; also when none was given and
    /// the last one counts again. Not when it merely comes back because a window above it was closed.
    virtual void OnPropertiesSet() {}
    /// It begins to go out of sight, closed or covered.
    virtual void WhileHiding() {}
    /// Closes it. Its own buttons call this.
    virtual void UI_Close() = 0;
    /// Called on the topmost window when the back key is pressed. It clicks the screen's own back or close button, and
    /// does nothing if there is none.
    virtual void OnBackKey() { ClickBackButton(); }
    /// A window or popup above this open window was closed.
    virtual void OnUncovered() {}

    /// The name it is registered under.
    const std::string& ScreenName() const { return screenName; }
    /// The last record given; a default-made one before that.
    const std::shared_ptr<ScreenProperties>& AnyProperties() const {
        if (!properties) properties = MakeProperties();
        return properties;
    }

    void OnCreated() override { AddListeners(); }
    void OnDestroyed() override { RemoveListeners(); }

protected:
    /// Throws when the screen needs another kind of record; then nothing has changed.
    virtual void Check(const ScreenProperties& given) const = 0;
    virtual std::shared_ptr<ScreenProperties> MakeProperties() const = 0;

    /// Clicks the frontmost active button named like "btnClose", "buttonBack" or "exitButton"; false if there is none.
    bool ClickBackButton();

    void OnShowing() override;
    void OnHiding() override { WhileHiding(); }

private:
    friend class PanelLayer;
    friend class WindowLayer;
    void TakeProperties(std::shared_ptr<ScreenProperties> given) {
        if (given) properties = std::move(given);
    }
    /// As soon as the screen is switched on: its layer may be off, and it may not have been created yet.
    void RunPropertiesHook();

    std::string screenName;
    mutable std::shared_ptr<ScreenProperties> properties;
    bool hookIsDue = false;
};

/// Base of all windows and popups of a frame; derive from `WindowController`.
class WindowScreen : public ScreenController {
public:
    // As `WindowProperties`, set in the layout.
    bool queues = false;
    bool hidesWhenCovered = true;
    bool isPopup = false;
    bool hasShade = true;
    REFLECT_DERIVED(WindowScreen, ScreenController, queues, hidesWhenCovered, isPopup, hasShade)

    void UI_Close() override;
    void OnDestroyed() override;

private:
    friend class WindowFrame;
    friend class WindowLayer;
    /// What its record says, or else its layout.
    bool Says(std::optional<bool> WindowProperties::* wish, bool usual) const;
    bool IsPopup() const { return Says(&WindowProperties::isPopup, isPopup); }
    Ref<WindowLayer> layer;
    double rank = 0; // of its last opening; see `Screen::rank`
};

/// Base of all panels of a frame; derive from `PanelController`.
class PanelScreen : public ScreenController {
public:
    REFLECT_DERIVED(PanelScreen, ScreenController)

    void UI_Close() override { Hide(); }
};

/// Binds a screen to its kind of record.
template <class Base, class P>
class TypedScreen : public Base {
public:
    P& Properties() const { return static_cast<P&>(*Base::AnyProperties()); }

protected:
    void Check(const ScreenProperties& given) const override {
        if (dynamic_cast<const P*>(&given)) return;
        throw std::invalid_argument(
            fmt::format("{} needs {}, not {}", TypeName(typeid(*this)), TypeName<P>(), TypeName(typeid(given))));
    }
    std::shared_ptr<ScreenProperties> MakeProperties() const override { return std::make_shared<P>(); }
};

/// A window or popup.
///
///     struct ShopProperties : WindowProperties { int tab = 0; };
///     class ShopWindow : public WindowController<ShopProperties> {
///         Ref<Button> btnClose;
///         REFLECT_DERIVED(ShopWindow, WindowScreen, btnClose)
///         void OnPropertiesSet() override { ShowTab(Properties().tab); }
///     };
template <class P = WindowProperties>
class WindowController : public TypedScreen<WindowScreen, P> {};

/// A part of the screen that stands beside the windows, such as a header bar. Shown and hidden by name.
template <class P = PanelProperties>
class PanelController : public TypedScreen<PanelScreen, P> {};

} // namespace engine
