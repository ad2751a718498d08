#pragma once
#include "engine/core/Task.h"
#include "engine/screens/BackKey.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "game/meta/menu/profile/PanelAvatar.h"
#include "game/meta/menu/profile/PanelGiftCode.h"
#include "game/meta/menu/profile/PanelLinkKovexId.h"
#include "game/meta/shop/holiday/PanelConfirmGoToShop.h"

namespace game {

/// The player's own profile: name, avatar, linked accounts and the way out. Lies in the lobby, which opens it.
class PanelUserProfiler final : public APanel, public engine::IBackTaker {
public:
    static constexpr int gemToChangeName = 80; // once the free changes are used up

    engine::Ref<engine::Image> avatarIcn;
    engine::Ref<engine::Button> btnClose, btnRestorePurchase, btnLogout, btnDeleteAccount, btnConnectKovexId,
        btnConnectWallet, btnGiftCode, btnAvatar, btnChangeName, btnCopyKovex, btnCopyWallet;
    engine::Ref<engine::Text> txtKovexId, txtWalletAddress; // each is shown and hidden with its parent
    engine::Ref<engine::InputField> ipfUserName, ipfEmail;
    engine::Ref<PanelAvatar> panelAvatar;
    engine::Ref<PanelGiftCode> panelGiftCode;
    engine::Ref<PanelConfirmGoToShop> panelConfirmGoToShop;
    engine::Ref<PanelLinkKovexId> panelLinkKovexId;
    engine::Ref<engine::SceneObject> container, kovexInfoHolder, kovexRedeemCodeButton;
    float fullHeightContainer = 310; // without the two optional rows
    float holderHeight = 120;        // of each of them
    REFLECT_DERIVED(PanelUserProfiler, APanel, avatarIcn, btnClose, btnRestorePurchase, btnLogout, btnDeleteAccount,
                    btnConnectKovexId, btnConnectWallet, btnGiftCode, btnAvatar, btnChangeName, btnCopyKovex,
                    btnCopyWallet, txtKovexId, txtWalletAddress, ipfUserName, ipfEmail, panelAvatar, panelGiftCode,
                    panelConfirmGoToShop, panelLinkKovexId, container, kovexInfoHolder, kovexRedeemCodeButton,
                    fullHeightContainer, holderHeight)

    void Open() override;
    /// Shows the optional rows that the operators have switched on.
    void ApplyRemoteConfig(bool showKovexHolderInfo, bool showKovexRedeemCodeButton);

    void OnCreated() override;
    /// Closes the open sub-panel, or else the profile.
    bool TakeBack() override;

private:
    std::array<APanel*, 4> SubPanels() const;
    void UpdateUI();
    void SetUpKovexId();
    void SetUpWallet();

    void UserNameOnSelect();
    void UserNameOnDeselect(const std::string& text);
    void ChangeName(const std::string& newName);
    void BuyName(const std::string& name);
    engine::Task<> PostChangeName(std::string name);
    void ResetNickName();

    engine::Task<> LinkKovexId();
    engine::Task<> ConnectWallet();

    void OnLogOut();
    void OnDeleteAccount();
    void ProcessLogout();
    engine::Task<> ProcessDeleteAccount();
    engine::Task<> RestorePurchase();

    bool isSelectUserName = false; // the name is being edited
};

} // namespace game
