/*
 * Holds the fields of a guild while they are edited, and checks them before they are handed on.
 * Each earnings field keeps its last accepted percentage and reports whether an edit was accepted
 * or refused. The form uses the first report to refresh the seat owners' part and the second to
 * hold back Accept for a while. SetPicker must be called before SetData or a tap on the icon
 * button, as both use the picker.
 */
#include "game/guild/hub/GuildForm.h"

#include "engine/core/Time.h"
#include "engine/data/Numbers.h"
#include "engine/data/Utf8.h"
#include "game/core/DecimalText.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/sdk/SdkGuildHelper.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

// The limits fit together: with one part at 80, the other part and the seat owners are left with
// 10 each.
constexpr float leastEarning = 10, mostEarning = 80; // percent
constexpr std::size_t shortestGuildName = 6, longestGuildName = 25, longestDescription = 500;

bool IsBlank(const std::string& text) {
    return ExtensionString::Trim(text).empty();
}

/// Why the guild can't be like this; empty when it can.
std::string_view RefusalOf(const CreateGuildForm& guild) {
    const std::size_t nameLength = engine::CountLetters(guild.guildName);
    // Checked before the length, because a name of six spaces would be long enough.
    if (IsBlank(guild.guildName)) return "Guild name cannot be empty";
    if (nameLength < shortestGuildName || nameLength > longestGuildName) {
        return "Guild name must have 6 to 25 characters";
    }
    if (engine::CountLetters(guild.guildDescription) > longestDescription) {
        return "Guild description must have less than 500 characters";
    }
    if (guild.seatPrice < SdkGuildHelper::GetGuildMinimumSlotPrice()) {
        return "Seat price cannot be lower than  0.0005 ETH";
    }
    // Keeps at least 10 percent for the seat owners: 50 and 40 pass, 50 and 41 are refused.
    if (guild.masterEarning + guild.fractionEarning > 100 - leastEarning) {
        return "Total guild earnings cannot be over 100%";
    }
    return {};
}

} // namespace

// Earnings

void EarningInput::OnCreated() {
    // While the player types, only the label follows. The percentage itself changes when the edit
    // ends.
    input->onValueChanged.Add(this, [this](const std::string& text) { textPercent->text = text + " %"; });
    input->onEndEdit.Add(this, &EarningInput::OnEndEdit);
}

void EarningInput::SetPercent(float newPercent) {
    percent = newPercent;
    input->SetTextSilently(DecimalText(percent));
    // Set by hand, because the silent change above doesn't bring the label up to date.
    textPercent->text = SdkGuildHelper::FormatPercentInput(percent);
}

void EarningInput::OnEndEdit(const std::string& text) {
    const std::optional<float> typed = engine::ParseNumber<float>(text);
    // Text that is no number fails here, as does NaN, for which both comparisons are false.
    const bool isAccepted = typed && *typed >= leastEarning && *typed <= mostEarning;
    // Runs before either event, so that handlers read the percentage now in force. With 30 in
    // force, typing 85 puts 30 back into the field.
    SetPercent(isAccepted ? *typed : percent);
    if (isAccepted) return onAccepted.Post();
    ToastNew::Show(IsBlank(text) ? "This input cannot be empty" : limitNotice);
    onRefused.Post();
}

// The form

void GuildForm::OnCreated() {
    textSlotMinimumPrice->text = SdkGuildHelper::GetGuildMinimumSlotPriceText();
    buttonChangeIcon->onClick.Add(this, [this] { picker->Show(avatar); });
    for (const auto& earning : {inputGuildMasterEarnings, inputFractionOwnerEarnings}) {
        earning->onAccepted.Add(this, [this] { ShowSeatOwnerEarnings(leastEarning); });
        earning->onRefused.Add(this, [this] { refusedAt = engine::Time::UnscaledNow(); });
    }
}

void GuildForm::SetPicker(AvatarSelectHolder& newPicker) {
    picker = &newPicker;
    // Each call adds a handler, so calling this again for the same picker would apply a confirmed
    // icon twice.
    picker->onConfirmAvatar.Add(this, &GuildForm::ShowAvatar);
}

void GuildForm::SetData(const GuildFormProperties& guild) {
    picker->Hide();
    ShowAvatar(SdkGuildHelper::GetGuildIconPath(guild.avatarCode));
    guildAvatarComponent->ShowFrameLevel(guild.guildLevel);
    inputFieldGuildName->SetText(guild.guildName);
    inputFieldGuildDescription->SetText(guild.guildDescription);
    inputGuildMasterEarnings->SetPercent(static_cast<float>(guild.guildMasterEarning));
    inputFractionOwnerEarnings->SetPercent(static_cast<float>(guild.guildFractionOwnerEarnings));
    inputSlotPrice->SetPrice(guild.guildSeatPrice);
    // Saved earnings are shown as they are, with a floor of only 0, whereas after an edit the
    // floor is 10.
    ShowSeatOwnerEarnings(0);
}

void GuildForm::ShowAvatar(const std::string& icon) {
    avatar = icon;
    guildAvatarComponent->ApplyImageIcon(icon);
}

void GuildForm::ShowSeatOwnerEarnings(float least) {
    const float rest = 100 - inputGuildMasterEarnings->Percent() - inputFractionOwnerEarnings->Percent();
    // The floor applies to the text alone: after an edit to 50 and 45 the rest is 5 and 10 is
    // shown. The sum itself is judged in Accept.
    textSeatOwnerEarnings->text = SdkGuildHelper::FormatPercentInput(std::max(rest, least));
}

// Since refusedAt starts at minus the toast's duration, a form without a refusal isn't held back
// even at time 0.
std::optional<CreateGuildForm> GuildForm::Accept() const {
    // The tap that left the field must not send the old earnings before the player has read why the new ones don't do.
    if (engine::Time::UnscaledNow() < refusedAt + ToastNew::usualSeconds) return std::nullopt;

    // A price that can't be read becomes 0 and is then measured against the minimum like any
    // other.
    CreateGuildForm guild{.guildName = inputFieldGuildName->GetText(),
                          .guildDescription = inputFieldGuildDescription->GetText(),
                          .seatPrice = inputSlotPrice->Typed().value_or(0),
                          .avatar = avatar,
                          .masterEarning = inputGuildMasterEarnings->Percent(),
                          .fractionEarning = inputFractionOwnerEarnings->Percent()};
    const std::string_view refusal = RefusalOf(guild);
    if (refusal.empty()) return guild;
    ToastNew::Show(std::string(refusal));
    return std::nullopt;
}

} // namespace game
