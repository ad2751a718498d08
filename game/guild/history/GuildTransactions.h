#pragma once
#include "engine/core/Task.h"
#include "game/sdk/GuildHistoryContent.h"

namespace game {

/// What both histories share of a row. The caller adds guild and user.
TransactionHistoryModel TransactionOf(const BaseHistory& record);
/// The row as a sentence with colour tags.
engine::Task<std::string> GuildHistorySentence(GuildHistory record);

/// What was traded, given or done: "3 Fractions". Empty for deeds that have no number.
std::string GetQuantityText(const TransactionHistoryModel& transaction);

} // namespace game
