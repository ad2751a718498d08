#include "engine/assets/Classes.h"
#include "game/meta/menu/profile/OtherUserProfilePopup.h"
#include "game/meta/menu/profile/PanelUserProfiler.h"
#include "game/meta/menu/profile/SettingWindow.h"
#include "game/meta/menu/profile/UserInfoPanel.h"

namespace game {

void AddProfileScreenClasses(engine::Classes& classes) {
    classes.Add<DeveloperCodes>();
    classes.Add<LanguageCell>();
    classes.Add<LanguageSelectionPart>();
    classes.Add<LanguageSettingGridView>();
    classes.Add<OtherUserProfilePopup>();
    classes.Add<PanelAvatar>();
    classes.Add<PanelGiftCode>();
    classes.Add<PanelLinkKovexId>();
    classes.Add<PanelUserProfiler>();
    classes.Add<RedeemCodePart>();
    classes.Add<SettingIconStateHandle>();
    classes.Add<SettingWindow>();
    classes.Add<UserInfoPanel>();
}

} // namespace game
