#pragma once
#include "game/backend/models/MailModels.h"
#include "game/session/ViewModel.h"

#include <cstdint>
#include <optional>

namespace game {

/// The page of mails that the mailbox shows, and how many wait to be read. Who claims or deletes a mail changes the
/// page, or loads it anew.
class MailBoxViewModel : public ViewModel<> {
public:
    using CancelToken = engine::CancelToken;
    template <class T = void>
    using Task = engine::Task<T>;

    std::int32_t NewMails = 0;
    game::ListMailBoxModel ListMailBoxModel;

    /// Counts the new mails. A failure is only logged, and leaves the former number.
    Task<> FetchNewMails();
    /// Loads a page, counted from 1. The flags choose mails that were read or not.
    Task<> GetListMailBox(std::int32_t page = 1, std::int32_t pageSize = usualPageSize, std::optional<bool> seen = {},
                          std::optional<bool> newMail = {}, CancelToken cancel = {});

    Task<MailDetailModel> ViewMail(std::int32_t mailId, CancelToken cancel = {}) const;
    Task<> ClaimMailReward(std::int32_t mailId, CancelToken cancel = {}) const;
    Task<std::vector<MailDataModel>> ClaimAllMail(CancelToken cancel = {}) const; // the claimed ones
    Task<> DeleteMail(std::int32_t mailId, CancelToken cancel = {}) const;
    Task<> DeleteAllMail(CancelToken cancel = {}) const; // that are claimed

    static constexpr std::int32_t usualPageSize = 30;

private:
    int lastAsked = 0; // for new mails: only the newest answer counts
};

} // namespace game
