#pragma once
#include <string_view>

namespace game {

/// The preferences in which the player's records are kept. Players have files with these keys.
struct SavedDataKey {
    static constexpr std::string_view ADVENTURE_SAVED_DATA_KEY = "ef5da29a-d37a-446e-9554-4aa2030ff7bc";
    static constexpr std::string_view CAMPAIGN_SAVED_DATA_KEY = "ccbcda11-cd95-5acc-0113-163a396054bc";
    static constexpr std::string_view INVENTORY_SAVED_DATA_KEY = "cccd06fd-2c03-4cc2-ab7d-d329385bf3a1";
    static constexpr std::string_view EQUIP_INVENTORY_SAVED_DATA_KEY = "cccd06fd-2c03-4cc2-ab7d-d329385bf3a2";
    static constexpr std::string_view GAME_SETTINGS_SAVED_DATA_KEY = "5a084b6e-b56d-6188-5d74-9806159a4802";
    static constexpr std::string_view USER_SAVED_DATA_KEY = "user_data_key";
    static constexpr std::string_view USER_TUTORIAL_KEY = "user_tutorial_key";
    static constexpr std::string_view LOCAL_EVENT_SAVED_DATA_KEY = "local_event_data_key";
};

} // namespace game
