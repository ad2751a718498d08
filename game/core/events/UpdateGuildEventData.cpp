#include "game/core/events/UpdateGuildEventData.h"

namespace game {

std::string_view UpdateGuildEventData::GetMessage() const {
    if (action == CREATE_GUILD) return "You have successfully created a guild";
    if (action == BUY_SLOT) return "You have successfully joined a guild";
    if (action == LEVEL_UP_GUILD) return "you have successfully upgraded guild level";
    if (action == DELETE_GULD) return "Your Guild has been deleted";
    return {};
}

} // namespace game
