#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/popups/ControllerPopup.h"

namespace game {

/// Asks before a bundle is bought with a currency of the game; open it with `ControllerPopup::ShowIAPConfirm`.
class IAPConfirmPopup final : public engine::Component, public IIAPConfirmPopup {
public:
    engine::Ref<engine::Text> TextTitle, TextContent, TextPrice;
    engine::Ref<engine::Image> ImagePriceType;
    engine::Ref<engine::Button> ButtonConfirm;
    REFLECT(IAPConfirmPopup, TextTitle, TextContent, TextPrice, ImagePriceType, ButtonConfirm)

    void SetData(const std::string& message, const std::string& title, float price, int priceItemId,
                 std::function<void()> action) override;
    void OnCreated() override;

private:
    std::function<void()> onConfirm;
};

} // namespace game
