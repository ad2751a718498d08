#include "game/meta/menu/profile/PanelGiftCode.h"

#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "game/account/services/DevelopObjectManager.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/meta/menu/quests/Prize.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ConfirmPopup.h"

#include <algorithm>

using namespace engine;

namespace game {

static void MarkDeviceAndQuit(bool isMarked) {
    for (const char* key : {"developer_device", "developer_logs", "developer_server"}) {
        isMarked ? preferences->SetText(key, "on") : preferences->Remove(key);
    }
    App::Current().Quit();
}

bool DeveloperCodes::Run(const std::string& code) const {
    if (prefix.empty() || !code.starts_with(prefix)) return false;
    if (std::ranges::count(logCodes, code) > 0) {
        DevelopObjectManager::ActiveLogMode(true);
    } else if (code == markCode || code == unmarkCode) {
        SpecialExtensionUI::ShowConfirm({.message = "CHAC CHUA ?",
                                         .title = "lmao",
                                         .onConfirm = [isMarked = code == markCode] { MarkDeviceAndQuit(isMarked); }});
    }
    return true;
}

void PanelGiftCode::OnCreated() {
    btnClose->onClick.Add(this, &PanelGiftCode::Close);
    btnExchange->onClick.Add(this, [this] { Start(Shown(ProcessExchangeGift())); });
    ipfCode->onValueChanged.Add(this, [this](const std::string& code) { btnExchange->interactable = !code.empty(); });
}

void PanelGiftCode::Open() {
    APanel::Open();
    ipfCode->SetText("");
    btnExchange->interactable = false;
}

Task<> PanelGiftCode::ProcessExchangeGift() {
    const std::string code = ipfCode->GetText();
    if (DeveloperCodes::GetInstance()->Run(code)) co_return;

    Prizes prizes;
    {
        ApiLoading loading;
        const std::vector<GiftCodeData> gifts = co_await API::APIGame->ClaimGiftCode(code);
        for (const GiftCodeData& gift : gifts) {
            const Prize prize = Prize::Of(gift.id, gift.amount, gift.rarity);
            if (prize.kind != TypeResource::None) prizes.push_back(prize);
        }
        co_await ReloadAfterClaim(prizes);
    }
    // The popup opens also without a reward: it tells the player that the code was accepted.
    prizes.empty() ? RewardCollectedPopup::Open(RewardCollectedPopupProperties()) : PresentPrizes(prizes);
}

void RedeemCodePart::OnCreated() {
    buttonPasteCode->onClick.Add(this, [this] { inputGiftCode->SetText(device->Clipboard()); });
}

} // namespace game
