#include "game/guild/office/GuildOfficeDetail.h"

#include "engine/core/Loop.h"
#include "engine/draw/TextLayout.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/UINameType.h"
#include "game/core/events/UpdateGuildEventData.h"
#include "game/guild/history/GuildRentingProperties.h"
#include "game/guild/hub/GuildForms.h"
#include "game/guild/hub/KickedMember.h"
#include "game/guild/hub/WalletAction.h"
#include "game/guild/office/GuildEntries.h"
#include "game/guild/office/LevelUpGuildWindowProperties.h"
#include "game/session/APIData.h"
#include "game/session/GuildViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/BehindLoadingScreen.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ConfirmPopup.h"

using namespace engine;

namespace game {
namespace {

/// The window then leads to the profile.
Task<bool> IsKicked() {
    return BehindLoadingScreen(
        CheckAndShowKickedMember([] { SpecialExtensionUI::ShowAfWindow(UINameType::GuildWindow); }));
}

// What the master decides is carried out even if the office is closed meanwhile.

Task<> LevelUpGuild(std::string guildId) {
    constexpr double pause = 1; // seconds, until the share platform knows
    {
        ApiLoading loading;
        co_await APIManager::Data().GuildViewModel->UpgradeGuildLevel(guildId);
        co_await Delay(pause);
    }
    PostGuildUpdate(UpdateGuildEventData::LEVEL_UP_GUILD);
}

Task<> UpdateGuildInfo(UpdateGuildForm form) {
    const bool isDone = co_await SignedByWallet([=](CancelToken cancel) {
        return SdkGuildHelper::UpdateGuildInfo(form.guildName, form.seatPrice, form.masterEarning, form.fractionEarning,
                                               form.avatar, form.guildDescription, cancel);
    });
    if (isDone) PostGuildUpdate(UpdateGuildEventData::UPDATE_GUILD_INFO);
}

Task<> DisbandGuild() {
    if (co_await SignedByWallet(SdkGuildHelper::DisbandGuild)) PostGuildUpdate(UpdateGuildEventData::DELETE_GULD);
}

void FillForm(GuildFormProperties& form, const GuildOfficeDetailData& guild) {
    constexpr double percent = 100;
    form.avatarCode = SdkGuildHelper::GetGuildIconPath(guild.metadata->avatar);
    form.guildLevel = guild.metadata->level;
    form.guildName = guild.guildName;
    form.guildDescription = guild.metadata->description;
    form.guildMasterEarning = guild.guildMasterEarnings * percent;
    form.guildFractionOwnerEarnings = guild.guildFractionOwnersEarnings * percent;
    form.guildSeatPrice = guild.defaultGuildPrice;
}

} // namespace

void GuildOfficeDetail::OnCreated() {
    guildDetailBasicInfo->onLevelUp = [this] { Start(Shown(OnLevelUpGuild())); };
    guildDetailBasicInfo->onViewInfo = [this] { Start(Shown(OnGuildInfoClicked())); };
    guildDetailBasicInfo->onViewSetting = [this] { Start(Shown(OnGuildSettingsClicked())); };
    buttonAddTrophies->onClick.Add(this, [this] { Start(Shown(OnAddTrophies())); });
    buttonGuildBoss->onClick.Add(this, [this] { Start(Shown(OnGuildBossClicked())); });
    buttonGuildQuest->onClick.Add(this, [this] { Start(Shown(OnGuildQuestClicked())); });
    buttonRentNft->onClick.Add(this, [this] { Start(Shown(OnRentNftClicked())); });
}

void GuildOfficeDetail::ShowLoadingObject(bool isLoading) {
    loadingObject->SetActive(isLoading);
    if (data && data->guildId != SdkGuildHelper::GetMyGuildId()) data.reset();
    ShowContent(data.has_value());
}

void GuildOfficeDetail::ShowContent(bool isShown) {
    content->alpha = isShown ? 1 : 0;
    content->hearsPointers = isShown;
}

int GuildOfficeDetail::GetGuildMemberCount() const {
    return CountMembers({guildMember.begin(), guildMember.end()});
}

void GuildOfficeDetail::SetData(const GuildOfficeDetailData& shown) {
    data = shown;
    ShowContent(true);
    const GameServerGuildInfo& guild = *shown.gameServerGuildInfo;
    const auto& next = guild.next_level;
    guildDetailBasicInfo->SetData({.guildName = shown.guildName,
                                   .guildMaster = shown.guildMaster,
                                   .guildLevel = shown.metadata->level,
                                   .guildAvatar = shown.metadata->avatar,
                                   .guildMemberCurrent = GetGuildMemberCount(),
                                   .guildMemberMax = shown.maxMember,
                                   .guildCurrentExp = guild.trophy,
                                   .guildMaxExp = next ? std::optional(next->trophies) : std::nullopt,
                                   .guildRank = shown.metadata->rank},
                                  shown.verifySocialData.get());
    guildDetailBasicInfo->ShowButtonLevelUp(next && guild.trophy >= next->trophies);
    guildDetailBasicInfo->SetRoleFunction(shown.guildRole);
    textResourceTrophy->SetNumber(guild.trophy);
    const auto& level = shown.currentGuildLevelConfig;
    buttonAddTrophies->GetObject().SetActive(level && shown.todayDonatedTrophies < level->max_trophies_user_donate);
}

// What members do

Task<> GuildOfficeDetail::OnAddTrophies() {
    if (!data || co_await IsKicked()) co_return;
    co_await OpenGuildDonation(0, [self = Ref(this)] {
        if (self && self->onClaimTrophySuccess) self->onClaimTrophySuccess();
    });
}

Task<> GuildOfficeDetail::OnGuildInfoClicked() {
    if (!data || co_await IsKicked()) co_return;
    auto properties = std::make_shared<GuildInformationWindowProperties>();
    FillForm(*properties, *data);
    properties->guildId = data->guildId;
    SpecialExtensionUI::ShowAfPopup(UINameType::GuildInformationPopup, properties);
}

Task<> GuildOfficeDetail::OnGuildBossClicked() {
    if (data && !co_await IsKicked()) co_await OpenGuildBosses();
}

Task<> GuildOfficeDetail::OnGuildQuestClicked() {
    if (data && !co_await IsKicked()) SpecialExtensionUI::ShowAfWindow(UINameType::GuildQuestWindow);
}

Task<> GuildOfficeDetail::OnRentNftClicked() {
    if (!data || co_await IsKicked()) co_return;
    auto properties = std::make_shared<GuildRentNftWindowProperties>();
    properties->guildId = data->gameServerGuildInfo->id;
    SpecialExtensionUI::ShowAfWindow(UINameType::GuildRentNftWindow, properties);
}

// What only the master does

Task<> GuildOfficeDetail::OnLevelUpGuild() {
    if (!data || !data->gameServerGuildInfo->next_level) co_return;
    const GameServerGuildInfo guild = *data->gameServerGuildInfo;
    auto properties = std::make_shared<LevelUpGuildWindowProperties>();
    {
        ApiLoading loading;
        const auto profile = co_await APIManager::Data().VmMyInfo->FetchMyInfo();
        properties->currentGem = profile ? profile->gem : 0;
    }
    properties->currentTrophies = guild.trophy;
    properties->requireTrophies = guild.next_level->trophies;
    properties->requireGems = guild.next_level->gem;
    properties->levelUpAction = [guildId = data->guildId](bool isAffordable) {
        if (!isAffordable) return ToastNew::Show("You don't have enough resources to upgrade your guild");
        Start(Shown(LevelUpGuild(guildId)));
    };
    SpecialExtensionUI::ShowAfPopup(UINameType::LevelUpGuildWindow, properties);
}

Task<> GuildOfficeDetail::OnGuildSettingsClicked() {
    if (!data) co_return;
    const GuildOfficeDetailData guild = *data;
    auto properties = std::make_shared<GuildSettingWindowProperties>();
    FillForm(*properties, guild);
    properties->guildId = guild.guildId;
    properties->numberAllowUpdate = guild.numberAllowUpdate;
    properties->startAllowUpdateTimestamp = guild.startAllowUpdateTimestamp;
    properties->endAllowUpdateTimestamp = guild.endAllowUpdateTimestamp;
    properties->currentMemberCount = GetGuildMemberCount() - 1;
    {
        ApiLoading loading;
        const auto seats = co_await SdkGuildHelper::GetGuildSellSlots(guild.guildId);
        properties->seatOnSelling = static_cast<int>(seats.size());
    }
    properties->onSubmitUpdateGuildOnChain = [](UpdateGuildForm form) { Start(UpdateGuildInfo(form)); };
    properties->onDisbandGuild = [self = Ref(this), name = guild.guildName] {
        if (self) self->OnDisbandGuild(name);
    };
    SpecialExtensionUI::ShowAfPopup(UINameType::GuildSettingWindow, properties);
}

void GuildOfficeDetail::OnDisbandGuild(const std::string& guildName) {
    // The way back is the button that players press without reading.
    SpecialExtensionUI::ShowConfirm(
        {.message = "Are you sure you want to disband " + EscapeMarkup(guildName) +
                    "?\nAll trophies will be deleted, and you will not receive season rewards."
                    "\nGuild Creation Fee will not be refunded.\nThis action cannot be undone",
         .title = "Disband your guild ?",
         .textConfirm = "Cancel",
         .onConfirm =
             [self = Ref(this)] {
                 if (self) Start(Shown(self->OnGuildSettingsClicked()));
             },
         .textCancel = "Disband",
         .onCancel = [] { Start(DisbandGuild()); },
         .isShowCancel = true});
}

} // namespace game
