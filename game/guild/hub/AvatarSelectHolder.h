#pragma once
#include "engine/screens/ItemList.h"
#include "engine/ui/Button.h"
#include "game/core/SingletonScriptableObject.h"
#include "game/widgets/profile/AvatarComponent.h"

namespace game {

/// The icons that a guild can have.
class ScriptableGuildAvatarConfig final : public SingletonScriptableObject<ScriptableGuildAvatarConfig> {
public:
    std::vector<std::string> icons;
    REFLECT(ScriptableGuildAvatarConfig, icons)
};

struct AvatarBrowserContext {
    std::string chosenIcon;
    engine::Event<const std::string&> onItemClicked;
};

class AvatarItem final : public engine::ItemCell<std::string, AvatarBrowserContext> {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<AvatarComponent> guildAvatarComponent;
    REFLECT_DERIVED(AvatarItem, ListCell, button, guildAvatarComponent)

    void Initialize() override;
    void UpdateContent(const std::string& icon) override;

private:
    std::string shownIcon;
};

class AvatarBrowserScrollView final : public engine::ItemList<std::string, AvatarBrowserContext> {
public:
    REFLECT_DERIVED(AvatarBrowserScrollView, RecyclingList, cellPrefab, cellSize)
};

/// Lets the player choose a guild's icon. It lies within the form, switched off until it is shown.
///
///     picker->onConfirmAvatar.Add(this, [this](const std::string& icon) { ShowAvatar(icon); });
///     picker->Show(shownAvatar);
class AvatarSelectHolder final : public engine::Component {
public:
    engine::Ref<engine::Button> buttonClose, buttonConfirm;
    engine::Ref<AvatarBrowserScrollView> avatarBrowserScrollView;
    REFLECT(AvatarSelectHolder, buttonClose, buttonConfirm, avatarBrowserScrollView)

    /// Comes before the picker hides. Closing it otherwise raises nothing.
    engine::Event<const std::string&> onConfirmAvatar;

    /// Marks this icon. One that can't be chosen, such as that of an older guild, stays until the player takes another.
    void Show(const std::string& icon);
    void Hide() { GetObject().SetActive(false); }

    void OnCreated() override;

private:
    void OnItemClicked(const std::string& icon);
    void OnConfirmClicked();
};

} // namespace game
