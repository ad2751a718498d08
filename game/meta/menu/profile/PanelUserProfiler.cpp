#include "game/meta/menu/profile/PanelUserProfiler.h"

#include "engine/data/TextFormat.h"
#include "engine/device/Device.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"
#include "game/account/payments/InAppPurchaseInstance.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/DeviceGuest.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/backend/models/AccountModels.h"
#include "game/content/rows/CharacterData.h"
#include "game/core/UINameType.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/player/UserInventoryManager.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ControllerSprite.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ConfirmPopup.h"

#include <stdexcept>

using namespace engine;

namespace game {
namespace {

std::shared_ptr<DataMyInfo> OwnProfile() {
    auto profile = APIManager::Data().VmMyInfo->MyInfo();
    return profile ? profile : std::make_shared<DataMyInfo>();
}

/// Shows the beginning and the end of an id, or else the button that gets one.
void ShowLinkedId(Text& line, Button& connect, std::string_view label, const std::string& id, std::size_t lead) {
    constexpr int tail = 5; // characters
    connect.GetObject().SetActive(id.empty());
    line.GetObject().Parent()->SetActive(!id.empty());
    line.text = id.empty() ? "" : fmt::format("{}{}...{}", label, id.substr(0, lead), ExtensionString::Right(id, tail));
}

void CopyId(std::string_view label, const std::string& id) {
    ToastNew::Show(fmt::format("{}{}", label, id));
    device->SetClipboard(id);
}

} // namespace

void PanelUserProfiler::OnCreated() {
    BackKey::Listen();
    btnClose->onClick.Add(this, &PanelUserProfiler::Close);
    btnAvatar->onClick.Add(this, [this] { panelAvatar->Open(); });
    btnGiftCode->onClick.Add(this, [this] { panelGiftCode->Open(); });
    btnChangeName->onClick.Add(this, [this] { ipfUserName->Focus(); });
    btnConnectKovexId->onClick.Add(this, [this] { panelLinkKovexId->Open(); });
    btnConnectWallet->onClick.Add(this, [this] { Start(Shown(ConnectWallet())); });
    btnCopyKovex->onClick.Add(this, [] { CopyId("Copied Kovex Id: ", OwnProfile()->kovex_id); });
    btnCopyWallet->onClick.Add(this, [] {
        if (auto account = SdkGuildHelper::GetUserProfile()) CopyId("Copied wallet: ", account->address);
    });
    btnLogout->onClick.Add(this, &PanelUserProfiler::OnLogOut);
    btnDeleteAccount->onClick.Add(this, &PanelUserProfiler::OnDeleteAccount);
    btnRestorePurchase->onClick.Add(this, &PanelUserProfiler::RestorePurchase);
    btnDeleteAccount->GetObject().SetActive(APIManager::Config().Environment != VersionEnvironment::Env::Production);
    btnRestorePurchase->GetObject().SetActive(false);

    APIManager::Data().VmMyInfo->PropertyChanged.Add(this, &PanelUserProfiler::UpdateUI);
    panelLinkKovexId->OnLoginKovexIDSuccess.Add(this, [this] { Start(Shown(LinkKovexId())); });
    ipfUserName->onBeginEdit.Add(this, &PanelUserProfiler::UserNameOnSelect);
    ipfUserName->onEndEdit.Add(this, &PanelUserProfiler::UserNameOnDeselect);
    panelConfirmGoToShop->OnGoToShopClick = [] { SpecialExtensionUI::ShowAfWindow(UINameType::ShopWindow); };
}

std::array<APanel*, 4> PanelUserProfiler::SubPanels() const {
    return {panelAvatar.Get(), panelGiftCode.Get(), panelConfirmGoToShop.Get(), panelLinkKovexId.Get()};
}

void PanelUserProfiler::Open() {
    APanel::Open();
    Screen::Of(GetObject()).BringToFront(); // also of the header bar
    UpdateUI();
    for (APanel* panel : SubPanels()) panel->Close();
    SetUpKovexId();
    SetUpWallet();
}

bool PanelUserProfiler::TakeBack() {
    APanel* topmost = this;
    for (APanel* panel : SubPanels()) {
        if (panel->GetObject().IsActiveSelf()) topmost = panel;
    }
    topmost->Close();
    return true;
}

void PanelUserProfiler::ApplyRemoteConfig(bool showKovexHolderInfo, bool showKovexRedeemCodeButton) {
    kovexInfoHolder->SetActive(showKovexHolderInfo);
    kovexRedeemCodeButton->SetActive(showKovexRedeemCodeButton);
    const int rows = showKovexHolderInfo + showKovexRedeemCodeButton;
    container->rect->SetHeight(fullHeightContainer + holderHeight * static_cast<float>(rows));
}

void PanelUserProfiler::UpdateUI() {
    const auto player = APIManager::Data().VmMyInfo->MyInfo();
    if (!player) return;
    ipfEmail->SetText(player->kovex_id.empty() ? "Connect to kovex ID to link your email" : player->email);
    // The profile is also fetched as energy grows, which must not overwrite what the player is typing.
    if (!isSelectUserName) ipfUserName->SetText(FormatText("{0} - ID: {1}", player->GetName(), player->id));
    const std::string avatar = player->extra_data ? player->extra_data->avatar_code : "";
    if (const CharacterData* face = DataMyInfo::GetCharacterByAvatarID(avatar)) {
        avatarIcn->sprite = ControllerSprite::Get(face->GetAvatarName(false));
    }
}

void PanelUserProfiler::SetUpKovexId() {
    ShowLinkedId(*txtKovexId, *btnConnectKovexId, "Kovex ID: ", OwnProfile()->kovex_id, 6);
}

void PanelUserProfiler::SetUpWallet() {
    const auto member = SdkGuildHelper::GetUserTarnicProfile();
    ShowLinkedId(*txtWalletAddress, *btnConnectWallet, "Kovex Wallet: ", member ? member->address : "", 8);
}

// The name

void PanelUserProfiler::UserNameOnSelect() {
    isSelectUserName = true;
    ResetNickName();
}

void PanelUserProfiler::UserNameOnDeselect(const std::string& text) {
    if (!std::exchange(isSelectUserName, false)) return;
    const std::string name = ExtensionString::Trim(text);
    name == OwnProfile()->GetName() ? UpdateUI() : ChangeName(name);
}

void PanelUserProfiler::ChangeName(const std::string& newName) {
    if (newName.empty()) {
        ToastNew::Show("Invalid Name");
        return ResetNickName();
    }
    if (OwnProfile()->free_rename.IsFree()) return Start(PostChangeName(newName));

    ResetNickName(); // already now: the question can be left in several ways
    SpecialExtensionUI::ShowConfirm(
        {.message = FormatText("Spend <sprite=3> <color=#BD7E37>{0}</color> to change your name", gemToChangeName),
         .title = "Notification",
         .textConfirm = "Confirm",
         .onConfirm =
             [self = Ref(this), newName] {
                 if (self) self->BuyName(newName);
             },
         .isShowCancel = true});
}

void PanelUserProfiler::BuyName(const std::string& name) {
    const SavedInventoryItem* gems =
        UserInventoryManager::Instance().UserInventory.TryGetItem(ScriptableUserInventory::gemId);
    if (!gems || gems->count < gemToChangeName) return panelConfirmGoToShop->Open();
    Start(PostChangeName(name));
}

Task<> PanelUserProfiler::PostChangeName(std::string name) {
    ApiLoading loading;
    if (!co_await Shown(APIManager::Data().VmMyInfo->UpdateNickName(name))) co_return UpdateUI();
    UserInventoryManager::RecountItems(); // the answer tells how many gems are left
    ipfUserName->SetText(name);
    ToastNew::Show("Change name success");
}

void PanelUserProfiler::ResetNickName() {
    ipfUserName->SetText(OwnProfile()->GetName());
}

// Linked accounts

Task<> PanelUserProfiler::LinkKovexId() {
    ApiLoading loading;
    co_await APIManager::Data().VmMyInfo->FetchMyInfo();
    SetUpKovexId();
    SetUpWallet();
    UpdateUI();
    panelLinkKovexId->Close();
}

Task<> PanelUserProfiler::ConnectWallet() {
    if (OwnProfile()->kovex_id.empty()) co_return ToastNew::Show("Please connect Kovex ID before linking wallet");
    CancelSource cancel; // nobody tells the game when the player leaves the wallet without signing
    ApiLoading loading({.showWithButtonCancel = true, .cts = cancel});
    if (!quorrentTech->IsLoggedIn()) {
        const auto token = SdkGuildHelper::GetAuthData();
        co_await SdkGuildHelper::LoginToQuorrentTech(token ? token->access_token : "");
    }
    if (!quorrentTech->IsLinkedAddress()) co_await SdkGuildHelper::LinkAddress(cancel.Token());
    SetUpWallet();
}

// Leaving

void PanelUserProfiler::OnLogOut() {
    SpecialExtensionUI::ShowConfirm({.message = "Are you sure you want to log out of Nimbara?",
                                     .title = "Announce",
                                     .onConfirm =
                                         [self = Ref(this)] {
                                             if (self) self->ProcessLogout();
                                         },
                                     .isShowCancel = true});
}

void PanelUserProfiler::OnDeleteAccount() {
    SpecialExtensionUI::ShowConfirm({.message = "Are you sure you want to delete this account?",
                                     .onConfirm =
                                         [self = Ref(this)] {
                                             if (self) Start(Shown(self->ProcessDeleteAccount()));
                                         },
                                     .isShowCancel = true});
}

void PanelUserProfiler::ProcessLogout() {
    APIManager::Data().VmListHero->ClearSelectedHero();
    LoginSavedDataHerlper::Edit([](LoginSavedData& saved) {
        saved.kovexToken.clear();
        saved.lastEmail.clear();
    });
    Close();
    SpecialExtensionGame::GoToInitSource();
}

Task<> PanelUserProfiler::ProcessDeleteAccount() {
    {
        ApiLoading loading;
        const bool isDeleted = co_await API::APIGame->DeleteAccount(std::to_string(OwnProfile()->id),
                                                                    APIManager::Config().game.developerCode);
        if (!isDeleted) throw std::runtime_error("Can not delete account!");
        DeviceGuest::Forget(*OwnProfile());
    }
    ProcessLogout();
}

Task<> PanelUserProfiler::RestorePurchase() {
    {
        ApiLoading loading;
        co_await Logged(InAppPurchaseInstance::Instance().RestorePurchase());
    }
    ToastNew::Show("Restore purchase done");
    btnRestorePurchase->interactable = false;
}

} // namespace game
