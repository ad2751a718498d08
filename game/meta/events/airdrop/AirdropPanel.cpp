/*
 * Drives the tabs of the airdrop windows and the loading of the panel behind each. Showing a
 * window opens its first tab through OpenTabs, which leads to OnTabClick and from there to the
 * panel's Load. Load awaits the derived panel's Fetch and puts a loading, failed or empty notice
 * over the list.
 */
#include "game/meta/events/airdrop/AirdropPanel.h"

#include "game/backend/core/Refresher.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {

void OpenTabs(ToggleGroup& tabs, Component& listener, std::function<void(int)> chosen) {
    const std::vector<Toggle*> toggles = tabs.GetAllInChildren<Toggle>(true);
    for (int index = 0; index < std::ssize(toggles); index++) {
        // The same group is opened again on later showings, so the listener's old handlers go
        // first; otherwise one tap would call several of them.
        toggles[index]->onValueChanged.RemoveAllOf(&listener);
        // Silent, because the first tab is announced once by the explicit call at the end.
        toggles[index]->SetOnSilently(index == 0);
        toggles[index]->onValueChanged.Add(&listener, [chosen, index](bool isOn) {
            if (isOn) chosen(index);
        });
    }
    if (!toggles.empty()) chosen(0);
}

void AirdropPanel::OnCreated() {
    if (state) state->btnRetry->onClick.Add(this, [this] { Start(Load()); });
}

Task<> AirdropPanel::Load() {
    // Rows from an earlier load stay visible during a reload, and also if it fails. After an empty
    // result there is a notice instead of rows, so loading is shown again.
    const bool hasRows = state && wasFilled && !state->HasNotice();
    if (state && !hasRows) state->ShowLoading();
    const bool isLoaded = co_await ShownAsApiError(Fetch());
    wasFilled = wasFilled || isLoaded;
    if (state && !isLoaded && !hasRows) state->ShowFailed();
}

void AirdropPanel::ShowFilled(bool isEmpty, std::string whyEmpty) {
    if (state) isEmpty ? state->ShowEmpty(std::move(whyEmpty)) : state->Hide();
}

void AirdropTabWindow::OnCreated() {
    btnBack->onClick.Add(this, [] { SpecialExtensionUI::ShowWindow(WindowSignal::MainMenu); });
    onCaughtUp->Add(this, [this] {
        if (IsActive()) OnTabClick(shownTab);
    });
}

void AirdropTabWindow::OnShown() {
    OpenTabs(*toggleTabs, *this, [this](int index) {
        // A toggle without a panel is ignored, and shownTab keeps the last valid index.
        if (index >= std::ssize(panels)) return;
        shownTab = index;
        OnTabClick(index);
    });
}

void AirdropTabWindow::OnTabClick(int index) {
    Start(panels[index]->Load());
}

} // namespace game
