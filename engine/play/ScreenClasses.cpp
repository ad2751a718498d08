/*
 * Makes the building blocks of screens known to the given Classes, with one Add for each type and
 * no folder for any. The list is alphabetical, and some headers bring more than one entry, as
 * PullToRefresh.h brings PullGizmo too.
 */
#include "engine/assets/Classes.h"
#include "engine/screens/Popup.h"
#include "engine/screens/PullToRefresh.h"
#include "engine/screens/RecyclingList.h"
#include "engine/screens/SnapScroll.h"
#include "engine/screens/Transition.h"
#include "engine/screens/TransitionMethod.h"
#include "engine/screens/View.h"
#include "engine/screens/WindowFrame.h"

namespace engine {

/// What screens are made of, from `engine/screens/`.
void AddScreenClasses(Classes& classes) {
    classes.Add<AnimatedContainer>();
    classes.Add<FadeTransition>();
    classes.Add<PanelLayer>();
    classes.Add<Popup>();
    classes.Add<PullGizmo>();
    classes.Add<PullToRefresh>();
    // ItemList is a template, so there is no single type of it that could be added beside this
    // one.
    classes.Add<RecyclingList>();
    classes.Add<ScaleTransition>();
    classes.Add<SlideTransition>();
    classes.Add<SnapScroll>();
    classes.Add<TransitionList>();
    classes.Add<View>();
    classes.Add<WindowFrame>();
    classes.Add<WindowLayer>();
}

} // namespace engine
