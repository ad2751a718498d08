/*
 * Turns mail data into what the mailbox shows: rows with a first reward, and a reading pane with
 * all rewards and a title that moves to and fro. Both take their reward cells from the same
 * helpers, so the order of rewards and the claimed marks agree. Clicks are only passed on as
 * events, with an index from the lists and a mail id from the pane; the owner does the work and
 * calls back with new data.
 */
#include "game/meta/menu/mail/MailParts.h"

#include "engine/data/TextFormat.h"
#include "game/core/time/TimeUtil.h"
#include "game/ui/lookups/ExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr float titleRestTime = 3, titleTravelTime = 10; // seconds

// Goes by the raw items, whereas CountRewardCells leaves out those of kind None.
bool HasReward(const MailDataModel& mail) {
    return !mail.extra_data.items.empty() || mail.extra_data.trophy > 0;
}

/// Read, and without a reward that waits.
bool IsDoneWith(const MailDataModel& mail) {
    return mail.seen && (mail.claimed || !HasReward(mail));
}

// Must match ShowMailReward, which takes indexes below this count. Three items, one of them
// unknown, and some trophies make 2 + 1 = 3 cells, with the trophies at index 2.
int CountRewardCells(const MailDataModel& mail) {
    return static_cast<int>(AttachmentsOf(mail).size()) + (mail.extra_data.trophy > 0 ? 1 : 0);
}

/// The trophies come after the attachments.
void ShowMailReward(const MailDataModel& mail, int index, RewardCell& cell) {
    const Prizes prizes = AttachmentsOf(mail);
    if (index < std::ssize(prizes)) return prizes[index].ShowIn(cell, mail.claimed);
    cell.SetTrophy(mail.extra_data.trophy);
    cell.SetClaim(mail.claimed);
}

std::string MailDateText(std::int64_t unixSeconds) {
    const CivilTime time = ToCivil(TimeUtil::ToDateTimeFromSeconds(unixSeconds));
    return fmt::format("{:02}-{:02}-{:04} {:02}:{:02} {}", time.day, time.month, time.year, time.hour, time.minute,
                       time.hour < 12 ? "AM" : "PM");
}

} // namespace

Prizes AttachmentsOf(const MailDataModel& mail) {
    Prizes prizes;
    for (const MailItemData& item : mail.extra_data.items) {
        const Prize prize = Prize::Of(item.item_id, item.quantity, item.rarity);
        if (prize.kind != TypeResource::None) prizes.push_back(prize);
    }
    return prizes;
}

// The list

void MailDrawerItem::Initialize() {
    // The index is asked for at the click, because a recycled cell stands for different rows over
    // time.
    button->onClick.Add(this, [this] { GetContext().OnCellClicked.Post(Index()); });
}

void MailDrawerItem::UpdateContent(const MailDataModel& mail) {
    textMailTitle->text = mail.extra_data.title;
    textMailSender->text = mail.extra_data.from;
    selectObject->SetActive(Index() == GetContext().SelectedIndex);
    unreadMark->SetActive(!mail.seen);
    itemClaimedStatus->SetActive(HasReward(mail) && mail.claimed);
    itemCanvasGroup->alpha = IsDoneWith(mail) ? readItemAlpha : 1;
    CountRewardCells(mail) > 0 ? ShowMailReward(mail, 0, *item) : item->GetObject().SetActive(false);
}

void MailBrowserScrollView::RefreshView(std::vector<MailDataModel> mails, std::optional<int> selectedId) {
    // An empty selectedId equals no id, so without a selection the search runs to the end and the
    // index becomes -1.
    const auto selected = std::ranges::find_if(mails, [&](const MailDataModel& mail) { return mail.id == selectedId; });
    // Worked out before the mails are moved away in the next step.
    GetContext().SelectedIndex = selected == mails.end() ? -1 : static_cast<int>(selected - mails.begin());
    UpdateContents(std::move(mails));
}

// The reading pane

void MailContentPart::OnCreated() {
    buttonClaimMailReward->onClick.Add(this, [this] { onClaimMailItem.Post(mailId); });
    buttonDeleteMail->onClick.Add(this, [this] { onDeleteMail.Post(mailId); });
}

void MailContentPart::ShowMail(const MailDetailModel& mail) {
    contentHolder->SetActive(true);
    textMailTitle->text = mail.extra_data.title;
    textSender->text = FormatText(senderTextFormat, mail.extra_data.from);
    textMailDate->text = MailDateText(mail.created_time);
    textMailContent->text = mail.mail.data.text;
    itemHolder->SetActive(HasReward(mail));
    rewardCover->SetActive(HasReward(mail));
    // A reward that waits shows the claim button and hides the delete button. Once it is claimed
    // and the mail is seen, it is the other way round.
    buttonClaimMailReward->GetObject().SetActive(HasReward(mail) && !mail.claimed);
    buttonDeleteMail->GetObject().SetActive(IsDoneWith(mail));
    ShowMailItems(mail);
    // Showing the same mail again, as after a claim, keeps the reader's place. Only a different
    // mail starts at the top.
    if (std::exchange(mailId, mail.id) != mail.id) {
        for (ScrollView* view : GetAllInChildren<ScrollView>()) view->SetOffset({});
    }
    DoAnimateTitle();
}

void MailContentPart::HideContent() {
    // The title's sequence repeats endlessly, so it has to be stopped when the pane is hidden.
    sequence.Kill();
    contentHolder->SetActive(false);
}

void MailContentPart::ShowMailItems(const MailDataModel& mail) {
    // Only the number of entries matters; each cell is filled by its index.
    std::vector<int> cells(CountRewardCells(mail));
    ExtensionUI::FillData<RewardCell>(*itemHolder, cells,
                                      [&](int, RewardCell& cell, int index) { ShowMailReward(mail, index, cell); });
}

void MailContentPart::DoAnimateTitle() {
    auto scroll = [this](float share) { scrollView->SetShare({share, 0}); };
    // The previous run is stopped first, or two sequences would move the same view.
    sequence.Kill();
    scroll(0);
    sequence = StartSequence(*this);
    // One round takes 26 seconds: rest until 3, reach the end at 13, rest until 16, and be back at
    // the start at 26.
    sequence.AppendInterval(titleRestTime)
        .Append(TweenValue(*this, 0.0f, 1, titleTravelTime, scroll))
        .AppendInterval(titleRestTime)
        .Append(TweenValue(*this, 1.0f, 0, titleTravelTime, scroll))
        .SetLoops(Tween::endless)
        .SetIdle();
}

// The drawer

void MailScrollView::SelectCell(int index) {
    // Choosing the same cell again costs no refresh.
    if (std::exchange(GetContext().SelectedIndex, index) != index) RefreshCells();
}

void MailDrawerPart::OnCreated() {
    // Only reports the click. The selection changes when the owner calls SelectMailIndex.
    mailScrollView->GetContext().OnCellClicked.Add(this, [this](int index) { onItemSelected.Post(index); });
}

} // namespace game
