/*
 * Declares the settings window and the parts it is built from: a volume icon with two sprites, a
 * list of language names, and a part that adds close and confirm buttons to that list. Languages
 * pass between these types as a list of names and a number for the marked one. Cells and list
 * share one LanguageSettingContext, so a cell reports a click through the context's event and
 * needs no reference to the list. The window holds the language part as a component of its own,
 * and onConfirm is that part's public event.
 */
#pragma once
#include "engine/screens/ItemList.h"
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

#include <string>
#include <vector>

namespace game {

/// The icon beside a volume, which shows whether anything is heard.
class SettingIconStateHandle final : public engine::Component {
public:
    // SetState compares with On alone, so any other value shows offSprite.
    enum class State : std::int32_t { On, Off };

    // Must be bound before the first SetState, which writes to it without a check.
    engine::Ref<engine::Image> icon;
    std::string onSprite, offSprite;
    REFLECT(SettingIconStateHandle, icon, onSprite, offSprite)

    void SetState(State state) { icon->sprite = state == State::On ? onSprite : offSprite; }
};

/// What the cells of the language list share.
struct LanguageSettingContext {
    // List indices start at 0, so -1 marks no cell until a selection is set.
    int SelectedIndex = -1;
    engine::Event<int> OnCellClicked;
};

class LanguageCell final : public engine::ItemCell<std::string, LanguageSettingContext> {
public:
    engine::Ref<engine::Text> textLanguage;
    engine::Ref<engine::SceneObject> selectObject;
    engine::Ref<engine::Button> button;
    REFLECT(LanguageCell, textLanguage, selectObject, button)

    void Initialize() override;
    void UpdateContent(const std::string& languageName) override;
};

class LanguageSettingGridView final : public engine::ItemList<std::string, LanguageSettingContext> {
public:
    // Both reflected fields are inherited; the list adds none of its own.
    REFLECT_DERIVED(LanguageSettingGridView, RecyclingList, cellPrefab, cellSize)

    void UpdateData(std::vector<std::string> languageNames, int selectedIndex);
    void SelectCell(int index);
};

/// Lets the player mark a language. Only its confirm button tells anybody.
class LanguageSelectionPart final : public engine::Component {
public:
    engine::Ref<LanguageSettingGridView> languageGridView;
    engine::Ref<engine::Button> buttonClose, buttonConfirm;
    REFLECT(LanguageSelectionPart, languageGridView, buttonClose, buttonConfirm)

    engine::Event<int> onConfirm;

    void Show(std::vector<std::string> languageNames, int selectedIndex);
    // Switches off the whole object, list and buttons included, and posts no event.
    void Hide() { GetObject().SetActive(false); }

    void OnCreated() override;
};

// Empty, so whoever opens the window hands it no data, but WindowController still takes a
// properties type as its argument.
struct SettingWindowProperties : engine::WindowProperties {};

/// Volumes, language and the legal links. Every change is saved at once.
class SettingWindow final : public engine::WindowController<SettingWindowProperties> {
public:
    engine::Ref<engine::Slider> sliderBgm, sliderSfx;
    engine::Ref<SettingIconStateHandle> bgmIcon, sfxIcon;
    engine::Ref<engine::Text> textLanguage, textVersion;
    std::string textVersionFormat = "Version: {0}";
    engine::Ref<LanguageSelectionPart> languagePart;
    engine::Ref<engine::Button> btnClose, btnLanguage, btnTermOfService, btnPrivacyPolicy;
    REFLECT_DERIVED(SettingWindow, WindowScreen, sliderBgm, sliderSfx, bgmIcon, sfxIcon, textLanguage, textVersion,
                    textVersionFormat, languagePart, btnClose, btnLanguage, btnTermOfService, btnPrivacyPolicy)

    void AddListeners() override;
    void OnPropertiesSet() override;
    void OnBackKey() override;

private:
    void OnBgmValueChanged(float volume);
    void OnSfxValueChanged(float volume);
    void OnClickLanguage();
    void OnConfirmLanguageClicked(int index);
    void SaveAndShow();
    void ShowSettings();
};

} // namespace game
