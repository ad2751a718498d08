/*
 * Shows the guild's chat: the window loads one page of history, adds messages as they arrive and
 * sends what the player types. The list keeps the messages in order and hands them to recycled
 * rows, which fill in the sender's name and picture later. History and live messages can overlap,
 * so the list compares ids before it adds anything. Opening and retrying take the same path, and a
 * token tells an outdated load from the latest one.
 */
#include "game/guild/office/GuildChatWindow.h"

#include "engine/core/Loop.h"
#include "engine/data/TextFormat.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/RunModels.h"
#include "game/core/time/ExtensionTime.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace game {

// A message

std::string ChatScrollViewItem::GetSendTimeText(DateTime sendTime) {
    using namespace std::chrono;
    // The largest unit that fits is used and rounded down: 90 minutes give "1h ago", and 7 days 23
    // hours still give "7d ago", while 8 days give the date.
    const auto age = ServiceTime::CurrentTime() - sendTime;
    if (age >= days(8)) {
        return FormatDate(ExtensionTime::TimeSecondsToLocalDateTime(ExtensionTime::ToUnixTimeSeconds(sendTime)),
                          "dd/MM/yyyy");
    }
    if (age >= days(1)) return fmt::format("{}d ago", duration_cast<days>(age).count());
    if (age >= hours(1)) return fmt::format("{}h ago", duration_cast<hours>(age).count());
    if (age < minutes(1)) return ">1m ago";
    return fmt::format("{}m ago", duration_cast<minutes>(age).count());
}

void ChatScrollViewItem::SetData(const Message& message) {
    // A message without a user gets a default one, so the code below needs no null checks.
    const QuorrentTechUser sender = message.user ? *message.user : QuorrentTechUser();
    const SdkGuildHelper::GuildRole role = SdkGuildHelper::GetUserRole(sender.userId);
    textMemberRole->text = SdkGuildHelper::GetRoleText(role);
    crown->SetActive(role == SdkGuildHelper::GuildRole::Leader);
    textContent->text = message.message;
    SwitchLayout(SdkGuildHelper::IsMineUser(sender.userId), role);
    // The shortened address stands in until LoadSender has an answer, and stays if the search
    // finds nobody or fails. It also replaces the name that a recycled row had before.
    ShowSender(SdkGuildHelper::TruncateAddressString(sender.address), "");
    Start(Logged(LoadSender(sender)));
    Start(KeepSendTime(message.createdAt));
}

void ChatScrollViewItem::SwitchLayout(bool isMine, SdkGuildHelper::GuildRole role) {
    leftAvatarHolder->GetObject().SetActive(!isMine);
    leftArrow->SetActive(!isMine);
    rightAvatarHolder->GetObject().SetActive(isMine);
    rightArrow->SetActive(isMine);
    // The wide padding goes on the side of the visible avatar: with the default values, an own
    // message gets 22 on the left and 129 on the right.
    contentLayoutGroup->padding.left = isMine ? paddingWithoutAvatar : paddingWithAvatar;
    contentLayoutGroup->padding.right = isMine ? paddingWithAvatar : paddingWithoutAvatar;
    for (const auto& image : imagesTheme) image->color = isMine ? mineLayoutColor : otherLayoutColor;
    textContent->color = isMine ? mineTextContentColor : otherTextContentColor;
    textSendTime->color = isMine ? mineTextTitleColor : otherTextTitleColor;
    // Reads the colour set just above, so the send time must be coloured first.
    textMemberRole->color = role == SdkGuildHelper::GuildRole::Leader ? guildLeaderTextColor : textSendTime->color;
}

void ChatScrollViewItem::ShowSender(const std::string& name, const std::string& avatar) {
    textUserName->text = name;
    // Both holders get the picture, though only one is visible, so this doesn't depend on the
    // layout chosen.
    for (const auto& holder : {leftAvatarHolder, rightAvatarHolder}) {
        holder->ApplyImageIcon(SdkGuildHelper::GetUserAvatarUrl(avatar));
    }
}

Task<> ChatScrollViewItem::LoadSender(QuorrentTechUser sender) {
    const std::vector<SearchedUserData> known = co_await SdkGuildHelper::SearchUserDatas({sender.userId});
    if (!known.empty()) ShowSender(SdkGuildHelper::GetUserName(known[0]), known[0].extra_data.avatar_code);
}

Task<> ChatScrollViewItem::KeepSendTime(DateTime sendTime) {
    // The text is written once at once and then after each delay, so a visible "5m ago" keeps
    // counting.
    for (;; co_await Delay(refreshTime)) textSendTime->text = GetSendTimeText(sendTime);
}

// The list

bool GuildChatScrollView::IsMessageExist(const Message& message) const {
    // Messages without an id can't be compared and never count as present.
    return !message._id.empty() && std::ranges::count(guildChatHistory, message._id, &Message::_id) > 0;
}

void GuildChatScrollView::Clear() {
    guildChatHistory.clear();
    isAtEnd = true;
    SetSource(*this);
    ReloadData();
    // Records the list's own change of position, which OnLateFrame would otherwise take for a move
    // by the player.
    lastPosition = ScrollPosition();
}

void GuildChatScrollView::Prepend(std::vector<Message> older) {
    // Drops what already came in live while the page was loading.
    std::erase_if(older, [this](const Message& message) { return IsMessageExist(message); });
    guildChatHistory.insert(guildChatHistory.begin(), older.begin(), older.end());
    InsertCells(0, static_cast<int>(older.size()), {.end = true});
    lastPosition = ScrollPosition();
}

void GuildChatScrollView::Append(const Message& message) {
    if (IsMessageExist(message)) return;
    // The history must grow before the cell is inserted, because GetCellView reads its message
    // from there by index.
    guildChatHistory.push_back(message);
    InsertCells(Count(), 1);
    lastPosition = ScrollPosition();
}

float GuildChatScrollView::GetCellViewSize(RecyclingList&, int) {
    return cellPrefab->GetObject().rect->Size().y;
}

ListCell& GuildChatScrollView::GetCellView(RecyclingList&, int index, int) {
    auto& cell = TakeCell(*cellPrefab);
    cell.SetData(guildChatHistory[index]);
    return cell;
}

void GuildChatScrollView::OnLateFrame() {
    constexpr float tolerance = 40; // units
    // A position that differs from the recorded one means that the list was scrolled, so it must
    // not be pulled back to the end in this frame.
    if (ScrollPosition() != lastPosition) isAtEnd = false;
    RecyclingList::OnLateFrame();
    const bool isAtRest = !IsDragged() && velocity.y == 0;
    if (isAtEnd && isAtRest) {
        SetShare({0, 1}); // messages get their height once they are in sight, which moves the end
    } else {
        // With a scroll size of 1000, position 965 counts as the end and 950 doesn't. Once the
        // list rests there, the branch above holds it at the end.
        isAtEnd = ScrollPosition() >= ScrollSize() - tolerance;
    }
    lastPosition = ScrollPosition();
}

// The window

void GuildChatWindow::AddListeners() {
    buttonClose->onClick.Add(this, &GuildChatWindow::UI_Close);
    backgroundClose->onClick.Add(this, &GuildChatWindow::UI_Close);
    buttonSendChat->onClick.Add(this, &GuildChatWindow::OnSendChatClicked);
    inputChat->onSubmit.Add(this, [this](const std::string&) {
        OnSendChatClicked();
        inputChat->Focus(); // for the next one
    });
    state->btnRetry->onClick.Add(this, &GuildChatWindow::OnPropertiesSet);
    SdkGuildHelper::RegisterChatMessageEvent(this, &GuildChatWindow::OnReceiveChatMessage);
}

// Also the handler of the retry button, so it has to start from an empty list and a fresh token.
void GuildChatWindow::OnPropertiesSet() {
    const auto guild = SdkGuildHelper::GetMyGuild();
    textGuildName->text = guild ? guild->name : "";
    imageGuildIcon->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(Properties().guildAvatarPath));
    imageGuildIcon->ShowFrameLevel(Properties().guildLevel);
    textOnlineMembers->text =
        FormatText(textOnlineMemberFormat, SdkGuildHelper::onlineMembers().size(), guild ? guild->UserCount() : 0);
    guildChatScrollView->Clear();
    if (!guild) return state->ShowLocked("Only members of a guild can chat");
    state->ShowLoading();
    Start(ShownInPlace(LoadChatHistory(opening.Restart())));
}

Task<> GuildChatWindow::LoadChatHistory(CancelToken latest) {
    std::vector<Message> page;
    try {
        page = co_await SdkGuildHelper::GetUserChatHistory(1, chatPageSize);
        std::vector<std::string> senders;
        for (const Message& message : page) {
            if (message.user) senders.push_back(message.user->userId);
        }
        // Logged keeps a failed search for names from failing the whole history; the messages are
        // shown regardless.
        co_await Logged(SdkGuildHelper::SearchUserDatas(senders)); // at once, instead of one by one for each row
    } catch (const std::exception&) {
        // An outdated load must not cover the newer one, and messages that arrived live stay in
        // sight instead of giving way to the error.
        const bool isOnTop = !latest.IsCancelled() && guildChatScrollView->IsEmpty();
        if (isOnTop) state->ShowFailed("The messages could not be loaded");
        throw;
    }
    // A later load has cleared the list and fills it itself; adding this page would interfere.
    if (latest.IsCancelled()) co_return;
    std::ranges::reverse(page); // the newest came first
    // Put in front instead of replacing the list, since newer messages may have arrived during the
    // wait.
    guildChatScrollView->Prepend(std::move(page));
    guildChatScrollView->IsEmpty() ? state->ShowEmpty("Say hello to your guild") : state->Hide();
}

void GuildChatWindow::OnReceiveChatMessage(const Message& message) {
    guildChatScrollView->Append(message);
    // A live message ends the loading, empty or failed state, even if the history is still on its
    // way.
    state->Hide();
}

void GuildChatWindow::OnSendChatClicked() {
    const std::string text = inputChat->GetText();
    inputChat->SetText("");
    if (text.find_first_not_of(" \t\r\n") == std::string::npos) return;
    unsent.push_back(text);
    // One SendChat at a time keeps the order: a message queued while it runs is picked up by its
    // loop.
    if (!sending.IsRunning()) sending = Logged(SendChat());
}

/// What can't be sent comes back, before what has been begun meanwhile.
Task<> GuildChatWindow::SendChat() {
    try {
        // A message leaves the queue only after it was sent, so the one that fails is still at the
        // front for the handler below.
        for (; !unsent.empty(); unsent.pop_front()) co_await SdkGuildHelper::SendChat(unsent.front());
    } catch (const std::exception&) {
        const bool isWriting = inputChat->IsFocused();
        inputChat->Unfocus();
        if (!inputChat->GetText().empty()) unsent.push_back(inputChat->GetText());
        // If "b" fails while "c" is queued and "d" stands in the field, the field becomes "b c d".
        // The exchange empties the queue, so the next send doesn't repeat them.
        inputChat->SetText(fmt::format("{}", fmt::join(std::exchange(unsent, {}), " ")));
        if (isWriting) inputChat->Focus(); // behind the text
        throw;
    }
}

} // namespace game
