#pragma once
#include "engine/screens/ScreenController.h"
#include "engine/ui/Text.h"
#include "game/ui/widgets/ItemResource.h"
#include "game/ui/windows/ItemDetailPopupProperties.h"

namespace game {

/// Explains an item beside the place where it was tapped, until the player presses elsewhere.
class ItemDetailPopup final : public engine::WindowController<ItemDetailPopupProperties> {
public:
    engine::Ref<engine::UiRect> bubble;
    engine::Ref<engine::Text> txtName, txtType, txtDes;
    engine::Ref<ItemResource> itemInfo;
    REFLECT_DERIVED(ItemDetailPopup, WindowScreen, bubble, txtName, txtType, txtDes, itemInfo)

    void OnPropertiesSet() override;
    void OnFrame() override;
    void OnBackKey() override { UI_Close(); }

private:
    void PlaceBeside(const engine::UiRect& anchor, TypeAppearItemDetail side);
};

} // namespace game
