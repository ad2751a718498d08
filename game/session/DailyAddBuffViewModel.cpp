#include "game/session/DailyAddBuffViewModel.h"

#include <algorithm>
#include <iterator>

namespace game {

/// What the four have in common.
static DailyAdBuffData Buff(DailyAdBuffData buff) {
    buff.EffectValue = 30;
    buff.AdPrice = 1;
    buff.Limit = 5;
    buff.AffectCampaignMode = true;
    return buff;
}

const std::vector<DailyAdBuffData>& DailyAddBuffViewModel::FetchDailyAdBuff() {
    currentBuffDatas = {
        Buff({.BuffID = "AtkBuff",
              .Description = "100% ATK",
              .IconPath = "ui_ad_buff_atk_buff",
              .EffectTime = 1200,
              .InGameBuffId = 3100129}),
        Buff({.BuffID = "MoveBuff",
              .Description = "100% Movement Speed",
              .IconPath = "ui_ad_buff_atk_speed",
              .EffectTime = 1200,
              .InGameBuffId = 3100130}),
        Buff({.BuffID = "AtsBuff",
              .Description = "100% Attack Speed",
              .IconPath = "ui_ad_buff_movement_speed_buff",
              .EffectTime = 1200,
              .InGameBuffId = 3100131}),
        Buff({.BuffID = "HpBuff",
              .Description = "100% HP",
              .IconPath = "ui_ad_buff_hp_buff",
              .EffectTime = 180,
              .InGameBuffId = 3100132,
              .AffectAt = 1708311047}),
    };
    return currentBuffDatas;
}

std::vector<DailyAdBuffData> DailyAddBuffViewModel::GetCurrentAffectedAdBuff() {
    std::vector<DailyAdBuffData> affecting;
    std::ranges::copy_if(FetchDailyAdBuff(), std::back_inserter(affecting), &DailyAdBuffData::IsAffecting);
    return affecting;
}

} // namespace game
