/*
 * Turns the referral service's answers into the records the screens use, and writes prices as
 * short text. The list of invited users joins two reads made one after the other, so a failure of
 * either gives no list.
 */
#include "game/sdk/SdkGuildHelper.h"

#include "game/sdk/KovexReferral.h"

#include <algorithm>
#include <fmt/format.h>

namespace game {

using engine::Task;

Task<ModelApiReferralCodeInfo> SdkGuildHelper::GetReferralCode() {
    const ReferralCodeDTO code = co_await kovexReferral->GetReferralCode();
    co_return ModelApiReferralCodeInfo{code.status, code.referralCode, code.kovexId, code.commission};
}

Task<bool> SdkGuildHelper::InputInviterReferralCode(std::string code) {
    const ReferralCodeDTO answer = co_await kovexReferral->TypeReferralCode(code);
    co_return answer.status;
}

Task<std::vector<ModelApiReferralUser>> SdkGuildHelper::GetReferralChildrenList() {
    const auto invited = co_await kovexReferral->GetReferredUsers(0); // only the first page is read
    const auto totals = co_await quorrentTech->GetChildrenReferralData();
    std::vector<ModelApiReferralUser> rows;
    for (const ReferralUser& user : invited) {
        rows.push_back({.kovexId = user.kovexId, .name = user.name, .address = user.address, .country = user.country});
        // Totals without a user are passed over; an invited user without a match keeps an empty
        // userDetailInfo.
        auto own = std::ranges::find_if(totals, [&](auto& of) { return of.user && of.user->userId == user.kovexId; });
        if (own != totals.end()) rows.back().userDetailInfo = *own;
    }
    co_return rows;
}

std::string SdkGuildHelper::GetPriceString(double value, std::int32_t decimals) {
    std::string text = fmt::format("{:.{}f}", value, std::max(decimals, 0));
    // With 0 decimals there is no point, and stripping would turn 100 into 1. With 9, 3.000000000
    // becomes "3." here and "3" below.
    if (decimals > 0) text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text == "-0" ? "0" : text;
}

} // namespace game
