#pragma once
#include <functional>
#include <string>

namespace game {

/// What a window wants of the header bar; posted with `EventID::ChangeHeaderBarAppearance`. Records of main-menu
/// windows derive from it through `BaseMenuWindowProperties`.
struct IHeaderBarAppearanceConfig {
    virtual ~IHeaderBarAppearanceConfig() = default;

    std::string HeaderBarWindowName;
    bool HideBackButton = false; // hides the block that it stands in
    bool ShouldHeaderBarShowWindowName = false;
    bool ShouldHeaderBarShowButtonBack = false;
    bool ShouldHeaderBarShowCurrencyButtons = false;
    bool ShouldHeaderBarShowOptionButtons = false;
    std::function<void()> OnBackAction;
};

} // namespace game
