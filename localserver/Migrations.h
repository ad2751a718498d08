#pragma once
#include "localserver/store/SavedGame.h"

namespace localserver {

/// The steps from the first version of the saved game to this program's, whose number is one more than their count.
std::span<const Migration> Migrations();

} // namespace localserver
