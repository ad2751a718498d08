/*
 * Loads the player's mails page by page into one list and keeps that list, the open mail and the
 * counters in step with what the player does. An action first waits for the server, then changes
 * the local copies, and then shows them through Select or ShowMails, so a failed request leaves
 * the list as it was. Actions on several mails or on rewards also reload afterwards, and prizes
 * are presented last.
 */
#include "game/meta/menu/mail/MailBoxPopup.h"

#include "engine/core/Log.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/ReadCurrent.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/session/APIData.h"
#include "game/session/MailBoxViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/widgets/header/HeaderBarPanel.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

MailBoxViewModel& MailService() {
    return *APIManager::Data().MailBoxViewModel;
}

// The service keeps the answer in its own model, so it is read from there once the call has
// finished.
Task<ListMailBoxModel> LoadMailPage(int page) {
    co_await MailService().GetListMailBox(page, MailBoxPopup::pageSize);
    co_return MailService().ListMailBoxModel;
}

/// What several mails give together.
struct MailRewards {
    Prizes prizes; // equal items are one entry
    int trophies = 0;

    void Add(const MailDataModel& mail) {
        trophies += mail.extra_data.trophy;
        for (const Prize& prize : AttachmentsOf(mail)) {
            const auto same = std::ranges::find(prizes, prize.id, &Prize::id);
            // Only normal items are added up: 5 and 3 of the same one become a single entry of 8.
            // Prizes of other kinds stay separate entries.
            if (prize.kind == TypeResource::NormalItem && same != prizes.end()) {
                same->amount += prize.amount;
            } else {
                prizes.push_back(prize);
            }
        }
    }
};

} // namespace

Task<> MailBoxPopup::Open(MenuRequest request) {
    request.Open(std::make_shared<MailBoxPopupProperties>());
    co_return;
}

void MailBoxPopup::AddListeners() {
    buttonClose->onClick.Add(this, &MailBoxPopup::UI_Close);
    buttonDeleteReadMails->onClick.Add(this, [this] { Start(Shown(OnDeleteReadMailsClicked())); });
    buttonClaimAlls->onClick.Add(this, [this] { Start(Shown(OnClaimAllMailsClicked())); });
    emptyContentPart->btnRetry->onClick.Add(this, [this] { Start(Shown(RefreshData())); });
    pullToRefreshBehaviour->onRefreshWithSign.Add(this, &MailBoxPopup::OnRefreshWithSign);
    // The index is turned into the mail's id at the click, because the list may change while the
    // request is under way.
    mailBrowserScrollView->GetContext().OnCellClicked.Add(
        this, [this](int index) { Start(Shown(OnMailClicked(mails.at(index).id))); });
    mailContentPart->onClaimMailItem.Add(this, [this](int mailId) { Start(Shown(OnClaimMailItem(mailId))); });
    mailContentPart->onDeleteMail.Add(this, [this](int mailId) { Start(Shown(OnDeleteMail(mailId))); });
}

void MailBoxPopup::OnPropertiesSet() {
    Select({});
    mailBrowserScrollView->SetOffset({});
    Start(Shown(RefreshData()));
}

void MailBoxPopup::WhileHiding() {
    if (HeaderBarPanel::Instance()) Start(HeaderBarPanel::Instance()->RefreshUnreadMails());
}

// Loading

void MailBoxPopup::OnRefreshWithSign(float sign) {
    Log::Debug("sign: {}", sign);
    // Any sign other than 1 asks for the next page, and only while the server has more. With 250
    // mails, 200 loaded places lead to another page and 300 don't.
    if (sign == 1) {
        Start(Shown(RefreshData()));
    } else if (loadedUpTo < total) {
        Start(Shown(LoadMails(Page::Next)));
    }
}

Task<> MailBoxPopup::RefreshData() {
    // Mails that are already there stay visible during a refresh.
    if (mails.empty()) emptyContentPart->ShowLoading();
    co_await LoadMails(Page::First);
}

Task<> MailBoxPopup::Reload() {
    co_await RefreshData();
    // The open mail is a copy of its own, so claims that the fresh list reports have to be carried
    // over to it before it is shown again.
    for (const MailDataModel& mail : std::vector(mails)) {
        if (mail.claimed) MarkAsClaimed(mail.id);
    }
    Select(selectMailDataModel);
}

Task<> MailBoxPopup::LoadMails(Page wanted) {
    // A dropped request ends like a successful one. Whoever awaits it can't take the list to be
    // fresh.
    if (std::exchange(isLoadingData, true)) co_return;
    int page = 1;
    ListMailBoxModel answer;
    try {
        // The page is worked out when the read runs, and kept outside for the code below. If 3 of
        // 200 loaded mails were deleted, loadedUpTo is 197 and 197 / 100 + 1 asks for page 2
        // again, which brings the mails that moved up into it.
        answer = co_await ReadCurrent({"v1/mail-box"}, [&] {
            // Deleted mails have moved the later ones up.
            page = wanted == Page::First ? 1 : loadedUpTo / pageSize + 1;
            return LoadMailPage(page);
        });
    } catch (const std::exception&) {
        // The flag has to be released before the exception goes on, or every later load would be
        // dropped.
        isLoadingData = false;
        if (mails.empty()) emptyContentPart->ShowFailed("Your mail could not be loaded");
        throw;
    }
    isLoadingData = false;

    // The old mails go only now that the answer has arrived, so a failed refresh keeps them. A
    // request for the next page can also end up here, when deletions have brought loadedUpTo below
    // one page.
    if (page == 1) mails.clear();
    for (const auto& mail : answer.data) {
        // Pages overlap when mails have arrived or were deleted in between.
        if (mail && std::ranges::count(mails, mail->id, &MailDataModel::id) == 0) mails.push_back(*mail);
    }
    // This counts places, not mails: a second page with 40 entries still gives 200, which is at
    // least the total and ends the paging.
    loadedUpTo = page * pageSize;
    total = answer.total;
    ShowMails();
}

// Showing

void MailBoxPopup::ShowMails() {
    // The open mail is no longer in the list. Select calls this method again, this time without a
    // selection, so it goes no deeper than that.
    if (selectMailDataModel && std::ranges::count(mails, selectMailDataModel->id, &MailDataModel::id) == 0) {
        return Select({});
    }
    mailBrowserScrollView->RefreshView(mails,
                                       selectMailDataModel ? std::optional(selectMailDataModel->id) : std::nullopt);
    textTotalMail->SetNumber(std::ssize(mails));
    mails.empty() ? emptyContentPart->ShowEmpty("Your mailbox is empty") : emptyContentPart->Hide();
    mailContentPart->GetObject().SetActive(!mails.empty());
    mailDrawerPart->SetActive(!mails.empty());
    buttonClaimAlls->interactable = buttonDeleteReadMails->interactable = !mails.empty();
}

void MailBoxPopup::Select(std::optional<MailDetailModel> mail) {
    selectMailDataModel = std::move(mail);
    selectMailDataModel ? mailContentPart->ShowMail(*selectMailDataModel) : mailContentPart->HideContent();
    ShowMails();
}

// Changes only the data, and only ever sets the flag. The caller shows the result with Select.
void MailBoxPopup::MarkAsClaimed(int mailId) {
    for (MailDataModel& mail : mails) mail.claimed |= mail.id == mailId;
    if (selectMailDataModel) selectMailDataModel->claimed |= selectMailDataModel->id == mailId;
}

// Closes the open mail in any case, even if it is not among the deleted ones. The counters move by
// the number really erased here, so mails that were never loaded don't affect them.
void MailBoxPopup::RemoveMails(const std::function<bool(const MailDataModel&)>& isDeleted) {
    const auto deleted = static_cast<int>(std::erase_if(mails, isDeleted));
    loadedUpTo -= deleted; // the later mails have moved up
    total -= deleted;
    Select({});
}

// What the player asks for

Task<> MailBoxPopup::OnMailClicked(int mailId) {
    ApiLoading loading;
    MailDetailModel detail = co_await MailService().ViewMail(mailId);
    // Marked as seen only after the server has answered, so a failed request leaves the mail
    // unread.
    for (MailDataModel& mail : mails) mail.seen |= mail.id == mailId;
    Select(std::move(detail));
}

Task<> MailBoxPopup::OnClaimMailItem(int mailId) {
    MailRewards rewards;
    // Collected before the first wait, since the player's selection may be replaced by the time
    // the claim is done.
    if (selectMailDataModel) rewards.Add(*selectMailDataModel);
    {
        // The inner scope ends the loading screen before the prizes are presented.
        ApiLoading loading;
        co_await MailService().ClaimMailReward(mailId);
        MarkAsClaimed(mailId);
        // The claim has already succeeded, so a failure here must not keep the prizes from being
        // shown. The local copy, marked as claimed above, then stands in for the fresh one.
        const auto detail = co_await Logged(MailService().ViewMail(mailId));
        Select(detail ? detail : selectMailDataModel);
        co_await ReloadAfterClaim(rewards.prizes);
    }
    PresentPrizes(rewards.prizes, rewards.trophies);
}

Task<> MailBoxPopup::OnClaimAllMailsClicked() {
    MailRewards rewards;
    {
        ApiLoading loading;
        const std::vector<MailDataModel> claimed = co_await MailService().ClaimAllMail();
        if (claimed.empty()) co_return;
        // A mail that isn't in the loaded list still counts for the rewards; MarkAsClaimed just
        // finds nothing to change.
        for (const MailDataModel& mail : claimed) {
            rewards.Add(mail);
            MarkAsClaimed(mail.id);
        }
        // Shows the claims at once, so they are visible even if the refresh below fails.
        Select(selectMailDataModel);
        co_await Logged(RefreshData());
        co_await ReloadAfterClaim(rewards.prizes);
    }
    PresentPrizes(rewards.prizes, rewards.trophies);
}

Task<> MailBoxPopup::OnDeleteMail(int mailId) {
    ApiLoading loading;
    co_await MailService().DeleteMail(mailId);
    RemoveMails([mailId](const MailDataModel& mail) { return mail.id == mailId; });
    // An empty list here doesn't mean an empty mailbox, as later pages may not have been loaded.
    if (mails.empty()) co_await Logged(RefreshData());
}

Task<> MailBoxPopup::OnDeleteReadMailsClicked() {
    ApiLoading loading;
    co_await MailService().DeleteAllMail();
    RemoveMails([](const MailDataModel& mail) { return mail.claimed; });
    co_await Logged(RefreshData()); // the mails are gone even if this fails
}

} // namespace game
