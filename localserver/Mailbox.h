#pragma once
#include "localserver/World.h"

namespace localserver {

struct Mailbox {
    std::int32_t user_id = 0;
    std::vector<game::MailDetailModel> mails; // the oldest first
    REFLECT(Mailbox, user_id, mails)

    static constexpr std::string_view table = "mailboxes";
    std::int32_t Key() const { return user_id; }
};

void SendMail(World& world, std::int32_t user, const Letter& letter);

} // namespace localserver
