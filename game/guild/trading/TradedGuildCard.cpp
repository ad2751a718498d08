#include "game/guild/trading/TradedGuildCard.h"

#include "engine/data/TextFormat.h"
#include "game/sdk/SdkGuildHelper.h"

namespace game {

void TradedGuildCard::SetData(const Data& guild) {
    textGuildName->text = guild.name;
    textGuildMaster->text = guild.master;
    const bool isUnranked = showsUnranked && guild.rank == SdkGuildHelper::tbdRank;
    textRanking->text = engine::FormatText(rankingFormat, isUnranked ? "--" : std::to_string(guild.rank));
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(guild.avatar));
    avatarComponent->ShowFrameLevel(guild.level);

    const bool hasCup = guild.rank >= 1 && guild.rank <= std::ssize(cupSprites);
    imageCup->GetObject().SetActive(hasCup);
    if (hasCup) imageCup->sprite = cupSprites[guild.rank - 1];
}

} // namespace game
