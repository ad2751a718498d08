#pragma once
#include "engine/ui/Image.h"
#include "game/ui/views/UIWindow.h"

#include <cstdint>

namespace game {

enum class LoadingAction : std::int32_t { Show };
REFLECT_ENUM(LoadingAction, Show)

struct LoadingWindowData {
    bool isArenaLoading = false;
};

/// A picture that fills the time until a match begins. Emit a `LoadingWindowData` with `LoadingAction::Show` before it
/// is opened to have the arena's picture this time.
class LoadingWindow final : public UIWindow {
public:
    engine::Ref<engine::Image> normalLoadingImage;
    engine::Ref<engine::Image> arenaLoadingImage;
    REFLECT_DERIVED(LoadingWindow, UIWindow, normalLoadingImage, arenaLoadingImage)

    void OnShown() override;
};

} // namespace game
