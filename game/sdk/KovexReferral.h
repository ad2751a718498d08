#pragma once
#include "engine/core/App.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// A player's code for inviting others.
struct ReferralCodeDTO {
    bool status = false;
    std::string referralCode;
    std::string kovexId; // whose code it is
    std::string address; // of that player's wallet
    std::int32_t commission = 0;
    REFLECT(ReferralCodeDTO, status, referralCode, kovexId, address, commission)

    std::string url() const; // to be given to others
};

struct ReferralUser {
    std::string referralCode;
    std::string kovexId;
    std::string name;
    std::string address;
    std::string country;
    REFLECT(ReferralUser, referralCode, kovexId, name, address, country)
};

/// The maker's referral service: who brought the signed-in player, and whom the player brought.
class KovexReferral : public engine::Watched, public std::enable_shared_from_this<KovexReferral> {
public:
    /// From now on, the referrer is read at each sign-in.
    void Init();

    /// As last read; none when nobody brought the player.
    const std::optional<ReferralUser>& OriginReferralUser() const { return origin; }

    /// Tells the service who brought the player. Fails when it refuses the code.
    engine::Task<ReferralCodeDTO> TypeReferralCode(std::string referralCode) const;
    engine::Task<ReferralCodeDTO> GetReferralCode() const; // the player's own
    /// Never fails; false when the referrer is still unknown.
    engine::Task<bool> FetchOriginReferralUser();
    engine::Task<std::vector<ReferralUser>> GetReferredUsers(std::int32_t page) const;

private:
    engine::Task<> FollowAccount();

    std::optional<ReferralUser> origin;
};

inline const engine::PerApp<KovexReferral> kovexReferral;

} // namespace game
