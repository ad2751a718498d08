#pragma once
#include <memory>

namespace game {

struct GuildSeasonDataModel;

/// As the session knows it; none when there is no season.
std::shared_ptr<const GuildSeasonDataModel> CurrentGuildSeason();
/// A pre-season has no prizes yet. Its name is like "Pre-Season 1".
bool IsPreSeason(const GuildSeasonDataModel& season);

} // namespace game
