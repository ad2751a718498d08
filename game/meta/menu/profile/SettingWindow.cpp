#include "game/meta/menu/profile/SettingWindow.h"

#include "engine/data/TextFormat.h"
#include "engine/ui/ScreenTree.h"
#include "game/core/AppVersion.h"
#include "game/player/ScriptableGameSettings.h"
#include "game/player/ScriptableSettingUIData.h"
#include "game/sdk/SdkGuildHelper.h"

using namespace engine;

namespace game {

static ScriptableGameSettings& StoredSettings() {
    return *ScriptableGameSettings::GetInstance();
}

static const ScriptableSettingUIData& OfferedSettings() {
    return *ScriptableSettingUIData::GetInstance();
}

/// The first language stands in for a stored one that is no longer offered.
static int CurrentLanguage() {
    const int stored = StoredSettings().SelectedLanguage();
    return stored >= 0 && stored < std::ssize(OfferedSettings().supportLanguages) ? stored : 0;
}

void LanguageCell::Initialize() {
    button->onClick.Add(button.Get(), [this] { GetContext().OnCellClicked.Post(Index()); });
}

void LanguageCell::UpdateContent(const std::string& languageName) {
    textLanguage->text = languageName;
    selectObject->SetActive(Index() == GetContext().SelectedIndex);
}

void LanguageSettingGridView::UpdateData(std::vector<std::string> languageNames, int selectedIndex) {
    GetContext().SelectedIndex = selectedIndex;
    UpdateContents(std::move(languageNames));
}

void LanguageSettingGridView::SelectCell(int index) {
    GetContext().SelectedIndex = index;
    RefreshCells();
}

void LanguageSelectionPart::OnCreated() {
    languageGridView->GetContext().OnCellClicked.Add(languageGridView.Get(), &LanguageSettingGridView::SelectCell);
    buttonClose->onClick.Add(this, &LanguageSelectionPart::Hide);
    buttonConfirm->onClick.Add(this, [this] { onConfirm.Post(languageGridView->GetContext().SelectedIndex); });
}

void LanguageSelectionPart::Show(std::vector<std::string> languageNames, int selectedIndex) {
    GetObject().SetActive(true);
    LayOutScreens();
    languageGridView->UpdateData(std::move(languageNames), selectedIndex);
}

void SettingWindow::AddListeners() {
    sliderBgm->onValueChanged.Add(this, &SettingWindow::OnBgmValueChanged);
    sliderSfx->onValueChanged.Add(this, &SettingWindow::OnSfxValueChanged);
    languagePart->onConfirm.Add(this, &SettingWindow::OnConfirmLanguageClicked);
    btnClose->onClick.Add(this, &SettingWindow::UI_Close);
    btnLanguage->onClick.Add(this, &SettingWindow::OnClickLanguage);
    btnTermOfService->onClick.Add(this, [] { SdkGuildHelper::OpenUrl(OfferedSettings().termOfServiceUrl); });
    btnPrivacyPolicy->onClick.Add(this, [] { SdkGuildHelper::OpenUrl(OfferedSettings().privacyPolicyUrl); });
}

void SettingWindow::OnPropertiesSet() {
    sliderBgm->SetValueSilently(StoredSettings().MusicVolume());
    sliderSfx->SetValueSilently(StoredSettings().SfxVolume());
    textVersion->text = FormatText(textVersionFormat, appVersion->name);
    languagePart->Hide();
    ShowSettings();
}

void SettingWindow::OnBackKey() {
    languagePart->GetObject().IsActiveSelf() ? languagePart->Hide() : UI_Close();
}

void SettingWindow::OnBgmValueChanged(float volume) {
    StoredSettings().SetMusicVolume(volume);
    SaveAndShow();
}

void SettingWindow::OnSfxValueChanged(float volume) {
    StoredSettings().SetSfxVolume(volume);
    SaveAndShow();
}

void SettingWindow::OnClickLanguage() {
    languagePart->Show(OfferedSettings().supportLanguages, CurrentLanguage());
}

void SettingWindow::OnConfirmLanguageClicked(int index) {
    languagePart->Hide();
    StoredSettings().SetSelectedLanguage(index);
    SaveAndShow();
}

void SettingWindow::SaveAndShow() {
    StoredSettings().SaveData();
    ShowSettings();
}

void SettingWindow::ShowSettings() {
    using enum SettingIconStateHandle::State;
    bgmIcon->SetState(StoredSettings().MusicVolume() > 0 ? On : Off);
    sfxIcon->SetState(StoredSettings().SfxVolume() > 0 ? On : Off);
    const std::vector<std::string>& languages = OfferedSettings().supportLanguages;
    textLanguage->text = languages.empty() ? "" : languages[CurrentLanguage()];
}

} // namespace game
