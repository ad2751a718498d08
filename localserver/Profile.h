#pragma once
#include "localserver/World.h"

namespace localserver {

/// The name that others see: the nickname, "User 1001" without one.
std::string NameOf(const Account& account);

/// The profile with everything that depends on more than the account.
game::DataMyInfo CurrentProfile(const World& world, const Account& account);

} // namespace localserver
