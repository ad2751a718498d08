#include "localserver/Mailbox.h"

#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/GuildHistory.h"
#include "localserver/Routes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

MailDetailModel& MailOf(Call& call) {
    if (MailDetailModel* mail = Find(call.Own<Mailbox>().mails, call.Number(0), &MailDetailModel::id)) return *mail;
    throw Refusal("There is no such mail", 404);
}

/// Trophies go to the player's guild. Without one nobody gets them, so the mail doesn't promise any.
template <class Mail>
Mail AsSeen(const Call& call, Mail mail) {
    if (!mail.claimed && !ActiveGuildOf(call.world, call.playerId)) mail.extra_data.trophy = 0;
    return mail;
}

void ClaimAttachments(Call& call, MailDetailModel& mail) {
    mail = AsSeen(call, std::move(mail));
    mail.claimed = mail.seen = true;
    for (const MailItemData& item : mail.extra_data.items) {
        Give(call.world, call.Player(), {ContentId(item.item_id), std::max(1, item.quantity), item.rarity});
    }
    GiveEventTrophies(call.world, call.Player(), mail.extra_data.trophy, mail.extra_data.title);
}

/// None when the query doesn't ask for it.
std::optional<bool> Wanted(const Call& call, std::string_view name) {
    std::string value = call.request.Query(name);
    return value.empty() ? std::nullopt : std::optional(value == "True");
}

Answer GetMails(Call& call) {
    std::optional<bool> seen = Wanted(call, "seen");
    std::optional<bool> isNew = Wanted(call, "new_mail");
    std::vector<std::shared_ptr<MailDataModel>> mails;
    for (const MailDetailModel& mail : call.Own<Mailbox>().mails) {
        if (seen && mail.seen != *seen) continue;
        if (isNew && mail.seen == *isNew) continue;
        mails.insert(mails.begin(), std::make_shared<MailDataModel>(AsSeen(call, mail))); // the newest first
    }
    ListMailBoxModel page{.offset = call.Query("offset", 0), .limit = call.Query("limit", 30)};
    page.total = static_cast<int>(mails.size());
    // The limit counts from the first mail, not from the offset.
    page.data = PageOf(mails, page.offset, std::max(0, page.limit) - std::max(0, page.offset));
    return Data(page);
}

Answer GetDetail(Call& call) {
    MailDetailModel& mail = MailOf(call);
    mail.seen = true;
    return Data(AsSeen(call, mail));
}

Answer ClaimMail(Call& call) {
    MailDetailModel& mail = MailOf(call);
    if (mail.claimed) throw Refusal("You have this reward already");
    ClaimAttachments(call, mail);
    return Data(Json::Object());
}

Answer ClaimAll(Call& call) {
    std::vector<MailDataModel> claimed;
    for (MailDetailModel& mail : call.Own<Mailbox>().mails) {
        if (mail.claimed) continue;
        ClaimAttachments(call, mail);
        claimed.push_back(mail);
    }
    return Data(claimed);
}

Answer DeleteMail(Call& call) {
    std::int32_t id = MailOf(call).id;
    std::erase_if(call.Own<Mailbox>().mails, [id](const MailDetailModel& mail) { return mail.id == id; });
    return Status();
}

Answer DeleteClaimed(Call& call) {
    std::erase_if(call.Own<Mailbox>().mails, [&call](const MailDetailModel& mail) {
        const bool isBare = mail.extra_data.items.empty() && AsSeen(call, mail).extra_data.trophy <= 0;
        return mail.claimed || (mail.seen && isBare);
    });
    return Status();
}

constexpr Route mailRoutes[]{
    {"GET", "v1/mail-box/me", GetMails},
    {"GET", "v1/mail-box/detail/{}", GetDetail},
    {"POST", "v1/mail-box/claim/{}", ClaimMail},
    {"POST", "v1/mail-box/claim", ClaimAll},
    {"DELETE", "v1/mail-box/delete/{}", DeleteMail},
    {"DELETE", "v1/mail-box/delete-all-claimed", DeleteClaimed},
};

} // namespace

Family MailFamily() {
    return {.routes = mailRoutes};
}

void SendMail(World& world, std::int32_t user, const Letter& letter) {
    MailDetailModel& mail = world.EditOrAdd(Mailbox{.user_id = user}).mails.emplace_back();
    mail.id = world.NewId();
    mail.extra_data = letter;
    mail.created_time = mail.mail.created_time = world.Now();
    mail.mail.data = {.text = letter.text, .items = letter.items, .title = letter.title};
}

} // namespace localserver
