/*
 * Answers questions about arena data from the fields of the records alone: whether a player may
 * fight, how a match server stands, and what a player is called.
 */
#include "game/backend/models/ArenaModels.h"

#include <algorithm>
#include <fmt/format.h>

namespace game {

bool ArenaConfigData::IsOpen(std::int64_t now) const {
    return config && config->date_time_start <= now && now < config->date_time_end && play_counts < config->limit;
}

int ArenaConfigData::PlaysLeft() const {
    // Kept from going below zero: a limit of 5 with 7 matches played gives 0, not -2.
    return config ? std::max(0, config->limit - play_counts) : 0;
}

bool ArenaTicketData::HasRoomFailed() const {
    if (!match) return false;
    const StatusLabel label = match->extra_data.edgeap_data.current_status_label;
    return label == StatusLabel::Terminated || label == StatusLabel::Error;
}

bool ArenaTicketData::IsMatchHappening() const {
    // Both states are needed: a READY match whose server is still deploying doesn't count.
    return match && match->status == MatchStatus::READY &&
           match->extra_data.edgeap_data.current_status_label == StatusLabel::Ready;
}

std::string ArenaMatchPlayerData::GetName() const {
    return name.empty() ? fmt::format("User {}", user_id) : name;
}

std::string MatchPlayerData::GetName() const {
    return fmt::format("User {}", user_id);
}

} // namespace game
