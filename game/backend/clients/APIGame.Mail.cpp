#include "game/backend/clients/APIGame.h"
#include "game/backend/models/MailModels.h"

namespace game {

using engine::CancelToken;
using engine::Task;

Task<ListMailBoxModel> APIGame::GetListMailBox(std::int32_t offset, std::int32_t limit, std::optional<bool> seen,
                                               std::optional<bool> newMail, CancelToken cancel) const {
    std::string path = Path("v1/mail-box/me?offset={0}&limit={1}", offset, limit);
    if (seen) path += Path("&seen={0}", *seen);
    if (newMail) path += Path("&new_mail={0}", *newMail);
    return Request<ListMailBoxModel>({.path = path, .selectToken = "data", .cancel = cancel});
}

Task<MailDetailModel> APIGame::GetMailDetail(std::int32_t mailId, CancelToken cancel) const {
    return RequestRequired<MailDetailModel>(
        {.path = Path("v1/mail-box/detail/{0}", mailId), .selectToken = "data", .cancel = cancel});
}

Task<> APIGame::PostClaimMailReward(std::int32_t mailId, CancelToken cancel) const {
    co_await RequestJObject(
        {.path = Path("v1/mail-box/claim/{0}", mailId), .method = RequestVerb::Post, .cancel = cancel});
}

Task<std::vector<MailDataModel>> APIGame::ClaimAllMail(CancelToken cancel) const {
    return Request<std::vector<MailDataModel>>(
        {.path = "v1/mail-box/claim", .selectToken = "data", .method = RequestVerb::Post, .cancel = cancel});
}

Task<> APIGame::DeleteMail(std::int32_t mailId, CancelToken cancel) const {
    co_await RequestJObject(
        {.path = Path("v1/mail-box/delete/{0}", mailId), .method = RequestVerb::Delete, .cancel = cancel});
}

Task<> APIGame::DeleteAllClaimedMail(CancelToken cancel) const {
    co_await RequestJObject(
        {.path = "v1/mail-box/delete-all-claimed", .method = RequestVerb::Delete, .cancel = cancel});
}

} // namespace game
