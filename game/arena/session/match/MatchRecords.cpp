/*
 * Puts the match records on the wire and reads them back. The set-up travels as one text with an
 * object graph, and `SetUpClasses` gives both directions the same type names. The sync data
 * travels field by field, so its `WriteTo` and `ReadFrom` must keep the same order and types.
 */
#include "game/arena/session/match/MatchRecords.h"

#include "engine/network/ObjectGraph.h"

using namespace engine;

namespace arena {

static std::span<const GraphClass> SetUpClasses() {
    constexpr std::string_view ours = "Nimbara.Arena", backends = "Nimbara.Backend";
    // Static, because the returned span points into it.
    static const GraphClass listed[]{
        {TypeOf<ArenaSoleGameplayData>(), "ArenaMode.SolePvpGameplay.ArenaSoleGameplayData", ours},
        {TypeOf<ArenaSolePlayerData>(), "ArenaMode.SolePvpGameplay.ArenaSolePlayerData", ours},
        {TypeOf<game::MatchPlayerHeroData>(), "MatchPlayerHeroData", backends},
        {TypeOf<game::MatchPlayerHeroStatsData>(), "MatchPlayerHeroStatsData", backends},
        {TypeOf<game::MatchPlayerHeroStat>(), "MatchPlayerHeroStat", backends},
        {TypeOf<game::MatchPlayerWeaponData>(), "MatchPlayerWeaponData", backends},
    };
    return listed;
}

const ArenaSolePlayerData* ArenaSoleGameplayData::SeatOf(int userId) const {
    const auto found = players.find(userId);
    return found == players.end() ? nullptr : &found->second;
}

void ArenaSoleGameplayData::WriteTo(WireWriter& writer) const {
    writer.Text(WriteObjectGraph(SetUpClasses(), this));
}

void ArenaSoleGameplayData::ReadFrom(WireReader& reader) {
    ReadObjectGraph(SetUpClasses(), reader.Text(), this);
}

void GameControllerSyncData::WriteTo(WireWriter& writer) const {
    writer.Write(currentState);
    // A countdown of 1.2345 is sent as 1234 and read back as 1.234.
    writer.Write(Truncate(currentStartCountdown * 1000));
    writer.Write(static_cast<double>(serverSyncTime));
    writer.Write(remainAliveZumbo);
    writer.Write(currentGameDuration);
    writer.Write(finishedPlayers);
}

void GameControllerSyncData::ReadFrom(WireReader& reader) {
    reader.Read(currentState);
    currentStartCountdown = static_cast<float>(reader.Read<std::int32_t>()) / 1000;
    const auto time = reader.Read<double>();
    // 0x1p63 is one more than the largest int64, and casting such a double is undefined. The throw
    // leaves the two fields read before it already overwritten.
    if (std::abs(time) >= 0x1p63) throw BadMessage("number out of range");
    serverSyncTime = static_cast<std::int64_t>(time);
    reader.Read(remainAliveZumbo);
    reader.Read(currentGameDuration);
    reader.Read(finishedPlayers);
}

} // namespace arena
