#pragma once
#include "game/guild/hub/AvatarSelectHolder.h"
#include "game/guild/hub/GuildForms.h"
#include "game/guild/hub/SeatPriceInput.h"
#include "game/ui/panels/ToastNew.h"

#include <optional>

namespace game {

/// Where a part of the guild's earnings is typed, in percent. What can't be one leaves the last one in force.
class EarningInput final : public engine::Component {
public:
    engine::Ref<engine::InputField> input;
    engine::Ref<engine::Text> textPercent;
    std::string limitNotice;
    REFLECT(EarningInput, input, textPercent, limitNotice)

    engine::Event<> onAccepted;
    engine::Event<> onRefused;

    void SetPercent(float newPercent);
    float Percent() const { return percent; }

    void OnCreated() override;

private:
    void OnEndEdit(const std::string& text);

    float percent = 0;
};

/// The fields of a guild that its founder and its master fill in, and what must be true of them.
class GuildForm final : public engine::Component {
public:
    engine::Ref<AvatarComponent> guildAvatarComponent;
    engine::Ref<engine::Button> buttonChangeIcon;
    engine::Ref<engine::InputField> inputFieldGuildName, inputFieldGuildDescription;
    engine::Ref<EarningInput> inputGuildMasterEarnings, inputFractionOwnerEarnings;
    engine::Ref<engine::Text> textSeatOwnerEarnings;
    engine::Ref<SeatPriceInput> inputSlotPrice;
    engine::Ref<engine::Text> textSlotMinimumPrice;
    REFLECT(GuildForm, guildAvatarComponent, buttonChangeIcon, inputFieldGuildName, inputFieldGuildDescription,
            inputGuildMasterEarnings, inputFractionOwnerEarnings, textSeatOwnerEarnings, inputSlotPrice,
            textSlotMinimumPrice)

    /// Which lies over the form's window. Once.
    void SetPicker(AvatarSelectHolder& newPicker);
    void SetData(const GuildFormProperties& guild);
    /// What is entered; none if it can't be accepted, which the player is told.
    std::optional<CreateGuildForm> Accept() const;

    void OnCreated() override;

private:
    void ShowAvatar(const std::string& icon);
    void ShowSeatOwnerEarnings(float least);

    engine::Ref<AvatarSelectHolder> picker;
    std::string avatar; // stays, even if it can't be chosen any more, until another is confirmed
    double refusedAt = -ToastNew::usualSeconds;
};

} // namespace game
