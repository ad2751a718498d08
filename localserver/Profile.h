#pragma once
#include "localserver/World.h"

namespace localserver {

/// The name that others see: the nickname, "User 1001" without one.
std::string NameOf(const Account& account);

/// Gives the player the energy that has grown since the last time.
void RefreshEnergy(World& world, Account& account);

/// The profile with everything that depends on more than the account.
const game::DataMyInfo& CurrentProfile(World& world, Account& account);

} // namespace localserver
