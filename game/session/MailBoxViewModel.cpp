#include "game/session/MailBoxViewModel.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/Failures.h"

namespace game {

using engine::CancelToken;
using engine::Task;

Task<> MailBoxViewModel::FetchNewMails() {
    // The page that the mailbox shows stays: the header bar asks while it is open.
    const int asked = ++lastAsked;
    auto unread = co_await Logged(API::APIGame->GetListMailBox(0, usualPageSize, false, {}));
    if (unread && asked == lastAsked) NewMails = static_cast<std::int32_t>(unread->data.size());
}

Task<> MailBoxViewModel::GetListMailBox(std::int32_t page, std::int32_t pageSize, std::optional<bool> seen,
                                        std::optional<bool> newMail, CancelToken cancel) {
    std::int32_t offset = pageSize * (page - 1);
    std::int32_t limit = pageSize * page; // that is how the server counts
    ListMailBoxModel = co_await API::APIGame->GetListMailBox(offset, limit, seen, newMail, cancel);
}

Task<MailDetailModel> MailBoxViewModel::ViewMail(std::int32_t mailId, CancelToken cancel) const {
    return API::APIGame->GetMailDetail(mailId, cancel);
}

Task<> MailBoxViewModel::ClaimMailReward(std::int32_t mailId, CancelToken cancel) const {
    return API::APIGame->PostClaimMailReward(mailId, cancel);
}

Task<std::vector<MailDataModel>> MailBoxViewModel::ClaimAllMail(CancelToken cancel) const {
    return API::APIGame->ClaimAllMail(cancel);
}

Task<> MailBoxViewModel::DeleteMail(std::int32_t mailId, CancelToken cancel) const {
    return API::APIGame->DeleteMail(mailId, cancel);
}

Task<> MailBoxViewModel::DeleteAllMail(CancelToken cancel) const {
    return API::APIGame->DeleteAllClaimedMail(cancel);
}

} // namespace game
