#pragma once
#include "engine/core/App.h"
#include "game/backend/core/ConfigAPI.h"
#include "game/content/ContentDataStorage.h"
#include "localserver/Offers.h"
#include "localserver/State.h"

#include <filesystem>
#include <string>
#include <string_view>

namespace localserver {

/// A stretch of time that comes again and again, such as the weeks in which an event is played.
struct Season {
    std::int64_t number = 0;
    std::int64_t start = 0;
    std::int64_t end = 0;  // of play
    std::int64_t gone = 0; // until then results are shown and rewards given
};

constexpr std::int64_t day = 24 * 60 * 60; // seconds
constexpr int week = 7;                    // days

/// What all requests share: the players, the design data and the time. Lives on the server's thread, as an app of its
/// own, so that the client beside it is never touched.
class World {
public:
    /// Without a folder nothing outlasts the world.
    World(const std::filesystem::path& folder, std::unique_ptr<engine::Clock> clock);

    State state;
    const game::ContentDataStorage& Rows() const { return rows; }
    const Offers& GetOffers() const { return offers; }
    const game::ConfigAPIGame& Settings() const { return settings.game; }
    const game::ConfigAPITracking& TrackingSettings() const { return settings.tracking; }
    const game::ConfigAPIEarnAlliance& MilestoneSettings() const { return settings.earnAlliance; }
    const std::string& ReceiptKey() const { return receiptKey; }

    /// Writes the state if it has changed.
    void Save();

    std::int64_t Now() const; // Unix seconds
    std::int64_t Today() const { return Now() / day; }
    Season SeasonOf(int days) const;
    Season ThisWeek() const { return SeasonOf(week); }
    std::int32_t NewId() { return ++state.lastId; }

    /// How often the player did something in this period; starts at 0 in each new one.
    std::int32_t& CountOf(Account& account, const std::string& what, std::int64_t period = 0);

    // None when there is nobody.
    Account* FindAccount(std::int32_t id);
    Account* FindByGuest(std::string_view guest);
    Account* FindByMaker(std::string_view userId);
    MakerAccount* FindMaker(std::string_view userId);
    MakerAccount* FindMakerByEmail(std::string_view email);
    Guild* FindGuild(std::string_view id); // the game's or the share platform's
    Guild* GuildOf(std::int32_t user);

    Account& AddAccount();

private:
    void LoadRows();
    void Load();
    void AddRivals();

    engine::App app;
    std::filesystem::path file; // empty: keeps nothing
    std::string saved;
    game::ContentDataStorage rows;
    Offers offers;
    game::ConfigAPI settings;
    std::string receiptKey;
};

} // namespace localserver
