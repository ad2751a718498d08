#pragma once
#include "engine/core/Task.h"
#include "engine/screens/AnimatedContainer.h"
#include "engine/screens/BackKey.h"
#include "engine/screens/Signals.h"

namespace engine {

/// What a view tells on `View::Changes` when it comes or goes.
struct ViewSignal {
    enum class Kind : std::uint8_t { Show, Hide };
    std::string category;
    std::string name;
    Kind kind = Kind::Show;
};

/// A screen that lies in its scene and comes on the signal of its own category and name. It is enabled and hidden once
/// when the scene starts, without being seen. Of one category, only one view is shown at a time; the back key returns
/// to the one before.
class View final : public AnimatedContainer, public IBackTaker {
public:
    std::string category = "Window";
    std::string viewName;        // none: that of its object
    bool isShownAtStart = false; // the one that the scene begins with
    bool hasWayBack = true;      // false: the back key leaves it alone
    REFLECT_DERIVED(View, AnimatedContainer, category, viewName, isShownAtStart, hasWayBack)

    /// Signals whose value is a `ViewSignal`.
    static Event<const Signal&>& Changes();

    void OnCreated() override;
    void OnEnabled() override;
    bool TakeBack() override;

protected:
    void OnShowing() override;
    void OnHiding() override;

private:
    const std::string& ViewName() const { return viewName.empty() ? Name() : viewName; }
    Task<> BeginScene();
    void Begin();
    void OpenBySignal();
    void Tell(ViewSignal::Kind kind);

    bool hasBegun = false;
};

} // namespace engine
