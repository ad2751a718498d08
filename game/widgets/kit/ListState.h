#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <string>

namespace game {

/// Lies over a list and says why it has no rows. It begins hidden.
class ListState : public engine::Component {
public:
    engine::Ref<engine::SceneObject> waiting;
    engine::Ref<engine::SceneObject> notice;
    engine::Ref<engine::Image> imageReason;
    engine::Ref<engine::Text> txtReason;
    engine::Ref<engine::Button> btnRetry; // shown after a failure
    std::string emptyIcon = "package-variant";
    REFLECT(ListState, waiting, notice, imageReason, txtReason, btnRetry, emptyIcon)

    void Hide();
    /// Whether it says why there are no rows.
    bool HasNotice() const { return notice->IsActiveSelf(); }
    void ShowLoading();
    void ShowEmpty(std::string reason = "Nothing here yet");
    void ShowLocked(std::string reason);
    void ShowFailed(std::string reason = "This could not be loaded");

private:
    void ShowNotice(std::string icon, std::string reason, bool canRetry);
};

} // namespace game
