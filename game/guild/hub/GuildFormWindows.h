#pragma once
#include "game/guild/hub/GuildForm.h"
#include "game/ui/widgets/Countdown.h"
#include "game/ui/widgets/UltimateButton.h"

namespace game {

/// Where a guild is founded.
class CreateGuildWindow final : public engine::WindowController<CreateGuildWindowProperties> {
public:
    engine::Ref<GuildForm> form;
    engine::Ref<AvatarSelectHolder> avatarSelectHolder;
    engine::Ref<engine::Text> textCreatePrice;
    engine::Ref<engine::Button> buttonCreate, btnClose;
    REFLECT_DERIVED(CreateGuildWindow, WindowScreen, form, avatarSelectHolder, textCreatePrice, buttonCreate, btnClose)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void OnClickCreateGuild();
};

/// Where its master changes or disbands it. Name and earnings can be changed at times only, and not often.
class GuildSettingWindow final : public engine::WindowController<GuildSettingWindowProperties> {
public:
    engine::Ref<GuildForm> form;
    engine::Ref<AvatarSelectHolder> avatarSelectHolder;
    engine::Ref<engine::Text> textTitle, textGuildEditLimit, textGuildEditTimeTitle, textGuildEditTimeLimit;
    std::vector<engine::Ref<engine::SceneObject>> editIcons; // beside what can be locked
    engine::Ref<UltimateButton> buttonDisband;
    engine::Ref<engine::Button> buttonUpdate, btnClose;
    REFLECT_DERIVED(GuildSettingWindow, WindowScreen, form, avatarSelectHolder, textTitle, textGuildEditLimit,
                    textGuildEditTimeTitle, textGuildEditTimeLimit, editIcons, buttonDisband, buttonUpdate, btnClose)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void ShowEditPeriod();
    void CountDownTo(std::int64_t deadline, const std::string& title);
    void OnNameEndEdit(const std::string& text);
    void OnClickConfirmUpdateGuild();
    bool AbleToDisband() const;
    void OnDisbandClicked();

    Countdown editPeriod{*this};
};

} // namespace game
