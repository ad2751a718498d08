/*
 * Registers the component classes of the common UI with the engine's class registry, in one pass
 * that AddUIClasses starts. The work is split over helpers in an unnamed namespace, one for each
 * group, which share nothing but the registry they are handed by reference. A new screen or widget
 * needs its header included above and one line in the helper that fits. The groups serve the
 * reader only: each helper makes the same kind of call.
 */
#include "game/ui/UiClasses.h"

#include "engine/assets/Classes.h"
#include "game/ui/lists/ModifiedGridListView.h"
#include "game/ui/lists/SnapScrollViewHandler.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/panels/BlockSceen.h"
#include "game/ui/panels/Notice.h"
#include "game/ui/panels/OpenPanelButton.h"
#include "game/ui/panels/SceneTransition.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/panels/UIPanel.h"
#include "game/ui/popups/ConfirmPopup.h"
#include "game/ui/sounds/UIMusicThemePlayer.h"
#include "game/ui/sounds/UISfxPlayer.h"
#include "game/ui/tabs/TabBar.h"
#include "game/ui/transitions/AnchorPosTransition.h"
#include "game/ui/transitions/LayoutElementFlexibleSizeTransition.h"
#include "game/ui/transitions/SelectableInteractableTransition.h"
#include "game/ui/views/LoadingWindow.h"
#include "game/ui/views/UIWindowAdapter.h"
#include "game/ui/widgets/BackgroundRotateEffect.h"
#include "game/ui/widgets/BackgroundScrollingEffect.h"
#include "game/ui/widgets/BannerSafeArea.h"
#include "game/ui/widgets/Confetti.h"
#include "game/ui/widgets/CurrencyButton.h"
#include "game/ui/widgets/CurrencyItem.h"
#include "game/ui/widgets/DecimalNumberValidator.h"
#include "game/ui/widgets/HandleTextOverride.h"
#include "game/ui/widgets/Indicator.h"
#include "game/ui/widgets/ItemBannerAd.h"
#include "game/ui/widgets/ItemButtonEvent.h"
#include "game/ui/widgets/ItemGuildIcon.h"
#include "game/ui/widgets/ItemPages.h"
#include "game/ui/widgets/ItemProgress.h"
#include "game/ui/widgets/ItemRanking.h"
#include "game/ui/widgets/ItemResource.h"
#include "game/ui/widgets/ItemTimeLeft.h"
#include "game/ui/widgets/ItemTimer.h"
#include "game/ui/widgets/LocalizedText.h"
#include "game/ui/widgets/PageUIComponent.h"
#include "game/ui/widgets/PillText.h"
#include "game/ui/widgets/PopInEffect.h"
#include "game/ui/widgets/PulseEffect.h"
#include "game/ui/widgets/RestWhenCovered.h"
#include "game/ui/widgets/ScaleUIImageByScreenSize.h"
#include "game/ui/widgets/TextVersion.h"
#include "game/ui/widgets/UltimateButton.h"
#include "game/ui/windows/BasePopup.h"
#include "game/ui/windows/LoadingProcessBar.h"
#include "game/ui/windows/LoadingProcessPanel.h"
#include "game/ui/windows/LoadingScreen.h"
#include "game/ui/windows/MainMenuSceneData.h"
#include "game/ui/windows/OpenWindowButton.h"
#include "game/ui/windows/OverlayUI.h"
#include "game/ui/windows/ReconnectPopup.h"
#include "game/ui/windows/SceneLoadingScreen.h"
#include "game/ui/windows/Toast.h"
#include "game/ui/windows/UserFeedbackPopup.h"

namespace game {
namespace {

void AddPanels(engine::Classes& classes) {
    classes.Add<BlockSceen>();
    classes.Add<Notice>();
    classes.Add<OpenPanelButton>();
    // RootUIContainer, SheetUIContainer and TopContainer have no header of their own name in the
    // list above; they arrive through one of the others. An include that seems to serve a single
    // class may therefore be needed by more lines.
    classes.Add<RootUIContainer>();
    classes.Add<SceneTransition>();
    classes.Add<SheetUIContainer>();
    classes.Add<ToastNew>();
    classes.Add<TopContainer>();
}

void AddWindows(engine::Classes& classes) {
    classes.Add<BasePopup>();
    classes.Add<LoadingProcessBar>();
    classes.Add<LoadingProcessPanel>();
    classes.Add<LoadingScreen>();
    classes.Add<LoadingUIManager>();
    // Grouped with the windows although its header lies in the views folder.
    classes.Add<LoadingWindow>();
    classes.Add<MainMenuSceneData>();
    classes.Add<OpenWindowButton>();
    classes.Add<OverlayUI>();
    classes.Add<ReconnectPopup>();
    classes.Add<SceneLoadingScreen>();
    classes.Add<Toast>();
    classes.Add<UserFeedbackPopup>();
}

// Holds only the class whose header lies in the popups folder. BasePopup, ReconnectPopup and
// UserFeedbackPopup have theirs in the windows folder and are added by AddWindows.
void AddPopups(engine::Classes& classes) {
    classes.Add<ConfirmPopup>();
}

// Also takes in the three classes from the transitions folder and UIWindowAdapter from the views
// folder, so look here before adding one of those a second time.
void AddWidgets(engine::Classes& classes) {
    classes.Add<AnchorPosTransition>();
    classes.Add<BackgroundRotateEffect>();
    classes.Add<BackgroundScrollingEffect>();
    classes.Add<BannerSafeArea>();
    classes.Add<Confetti>();
    classes.Add<CurrencyButton>();
    classes.Add<CurrencyItem>();
    classes.Add<HandleTextOverride>();
    classes.Add<Indicator>();
    classes.Add<ItemBannerAd>();
    classes.Add<ItemButtonEvent>();
    classes.Add<ItemGuildIcon>();
    classes.Add<ItemPage>();
    classes.Add<ItemPages>();
    classes.Add<ItemProgress>();
    classes.Add<ItemRanking>();
    classes.Add<ItemResource>();
    classes.Add<DecimalNumberValidator>();
    classes.Add<ItemTimeLeft>();
    classes.Add<ItemTimer>();
    classes.Add<ItemUIPageIndex>();
    classes.Add<LayoutElementFlexibleSizeTransition>();
    classes.Add<LocalizedText>();
    classes.Add<PageUIComponent>();
    classes.Add<PillText>();
    classes.Add<PopInEffect>();
    classes.Add<PulseEffect>();
    classes.Add<RestWhenCovered>();
    classes.Add<ScaleUIImageByScreenSize>();
    classes.Add<SelectableInteractableTransition>();
    classes.Add<TextVersion>();
    classes.Add<TextVersionComponent>();
    classes.Add<UIWindowAdapter>();
    classes.Add<UltimateButton>();
}

// Templates such as RecyclerSingle and ScrollRows can't be listed by themselves: Add needs a
// complete type, so it is the class derived from them, with its record and row types filled in,
// that gets registered.
void AddLists(engine::Classes& classes) {
    classes.Add<ModifiedGridListView>();
    classes.Add<PersonalLeaderboardTabBar>();
    classes.Add<PersonalLeaderboardTabItem>();
    classes.Add<SnapScrollViewHandler>();
    classes.Add<StaticTabBar>();
    classes.Add<TabBar>();
    classes.Add<TabBarItem>();
    classes.Add<UserProfileTabItem>();
}

// Only UIMusicThemePlayer and UISfxPlayer have a header of their own name above; the other five
// classes come in through the included headers.
void AddSounds(engine::Classes& classes) {
    classes.Add<ButtonUISfxPlayer>();
    classes.Add<TextUISfxPlayer>();
    classes.Add<UIGameResultWindowMusicThemePlayer>();
    classes.Add<UIMusicThemePlayer>();
    classes.Add<UISfxPlayer>();
    classes.Add<EffectUISfxPlayer>();
    classes.Add<WindowUISfxPlayer>();
}

} // namespace

void AddUIClasses(engine::Classes& classes) {
    // Works on OverlayUI itself and takes no registry. It runs ahead of the registrations, so what
    // it fills is there before this call makes the first class known.
    OverlayUI::FillErrorScreens();

    // Belongs to none of the groups below, so it is added directly.
    classes.Add<TextTable>();
    AddPanels(classes);
    AddWindows(classes);
    AddPopups(classes);
    AddWidgets(classes);
    AddLists(classes);
    AddSounds(classes);
}

} // namespace game
