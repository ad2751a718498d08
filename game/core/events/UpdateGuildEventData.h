#pragma once
#include <string>
#include <string_view>

namespace game {

/// Something in the player's guild changed. Shared.
struct UpdateGuildEventData {
    static constexpr const char* CREATE_GUILD = "create_guild";
    static constexpr const char* BUY_SLOT = "buy_slot";
    static constexpr const char* UPDATE_GUILD_INFO = "update_guild_info";
    static constexpr const char* LEVEL_UP_GUILD = "level_up_guild";
    static constexpr const char* CANCEL_SELL_SLOT = "cancel_sell_slot";
    static constexpr const char* EDIT_SELL_SLOT = "edit_sell_slot";
    static constexpr const char* CONFIRM_BURN_SLOT = "confirm_burn_slot";
    static constexpr const char* SELL_SLOT_SUCCESS = "sell_slot_success";
    static constexpr const char* BUY_SHARE = "buy_share";
    static constexpr const char* SELL_SHARE = "sell_share";
    static constexpr const char* DELETE_GULD = "delete_guild";
    static constexpr const char* CHANGE_GUILD_OWNER = "change_guild_owner";

    std::string action;

    /// For a toast; empty when there is nothing to tell.
    std::string_view GetMessage() const;
};

} // namespace game
