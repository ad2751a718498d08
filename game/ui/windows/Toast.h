#pragma once
#include "engine/screens/ScreenController.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"

namespace game {

struct ToastProperties : engine::WindowProperties {
    std::string txtContent;
    bool isShow = true;
};

/// A window with a short message that slides in. Others use `ToastNew`.
class Toast final : public engine::WindowController<ToastProperties> {
public:
    engine::Ref<engine::Text> txtContentPrefab;
    engine::Ref<engine::UiRect> content;
    REFLECT_DERIVED(Toast, WindowScreen, txtContentPrefab, content)

    void SetText(const std::string& text);

private:
    void Release();
};

} // namespace game
