#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/widgets/profile/AvatarComponent.h"

namespace game {

/// Tells in a trade window whose seat or fractions are traded.
class TradedGuildCard final : public engine::Component {
public:
    struct Data {
        std::string name;
        std::string master;
        std::string avatar; // a guild icon; may be empty
        int rank = 0;
        int level = 0;
    };

    engine::Ref<AvatarComponent> avatarComponent;
    engine::Ref<engine::Text> textGuildName, textGuildMaster, textRanking;
    engine::Ref<engine::Image> imageCup;
    std::vector<std::string> cupSprites; // for the first ranks
    std::string rankingFormat = "Rank {0}";
    bool showsUnranked = true; // as "--"; else as the number that stands for it
    REFLECT(TradedGuildCard, avatarComponent, textGuildName, textGuildMaster, textRanking, imageCup, cupSprites,
            rankingFormat, showsUnranked)

    void SetData(const Data& guild);
};

} // namespace game
