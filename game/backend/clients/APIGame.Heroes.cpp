#include "game/backend/clients/APIGame.h"
#include "game/backend/models/HeroModels.h"

namespace game {

using engine::CancelToken;
using engine::Json;
using engine::Task;

using Hero = std::shared_ptr<HeroDataModel>;
using Equipment = std::shared_ptr<EquipmentDataModel>;

Task<std::shared_ptr<ListHeroDataModel>> APIGame::GetUserListHeroes(std::int32_t offset, std::int32_t limit,
                                                                    CancelToken cancel) const {
    return Request<std::shared_ptr<ListHeroDataModel>>(
        {.path = Path("v1/hero/my?offset={0}&limit={1}", offset, limit), .selectToken = "data", .cancel = cancel});
}

Task<> APIGame::GetListHero() const {
    co_await RequestRawString({.path = "v1/hero/all"});
}

Task<Hero> APIGame::GetHero(std::int32_t heroId) const {
    return Request<Hero>({.path = Path("v1/hero/my/{0}", heroId), .selectToken = "data"});
}

Task<Hero> APIGame::PostLevelUpHero(std::int32_t heroId, CancelToken cancel) const {
    return Request<Hero>({.path = "v1/hero/level-up",
                          .selectToken = "data",
                          .data = CreatePostBodyData({{"hero_id", heroId}}),
                          .cancel = cancel});
}

Task<Hero> APIGame::PostRarityUpHero(std::int32_t heroId, CancelToken cancel) const {
    return Request<Hero>({.path = "v1/hero/rarity-up",
                          .selectToken = "data",
                          .data = CreatePostBodyData({{"hero_id", heroId}}),
                          .cancel = cancel});
}

Task<Hero> APIGame::PostSelectHero(std::int32_t idHero, bool isChoose, CancelToken cancel) const {
    return Request<Hero>({.path = "v1/hero/update-info-with-nft",
                          .selectToken = "data",
                          .data = CreatePostBodyData({{"hero_id", idHero}, {"shown", isChoose}}),
                          .cancel = cancel,
                          .sets = "shown hero"});
}

Task<> APIGame::PostDoneSeeRewardNftHero(std::int32_t heroId) const {
    co_await RequestRawString(
        {.path = "v1/hero/update-nft-first-time-reward", .data = CreatePostBodyData({{"hero_id", heroId}})});
}

Task<std::shared_ptr<ListEquipmentDataModel>> APIGame::GetUserListEquipment(std::int32_t offset, std::int32_t limit,
                                                                            CancelToken cancel) const {
    return Request<std::shared_ptr<ListEquipmentDataModel>>(
        {.path = Path("v1/equipment/my?offset={0}&limit={1}", offset, limit), .selectToken = "data", .cancel = cancel});
}

Task<> APIGame::PostEquipItem(std::int32_t heroId, std::int32_t equipmentId, CancelToken cancel) const {
    co_await RequestJObject({.path = "v1/equipment/equip",
                             .data = CreatePostBodyData({{"equipment_id", equipmentId}, {"hero_id", heroId}}),
                             .cancel = cancel,
                             .sets = "gear"});
}

Task<> APIGame::PostUnequipItem(std::int32_t heroId, std::int32_t equipmentId, CancelToken cancel) const {
    co_await RequestJObject({.path = "v1/equipment/unequip",
                             .data = CreatePostBodyData({{"equipment_id", equipmentId}, {"hero_id", heroId}}),
                             .cancel = cancel,
                             .sets = "gear"});
}

Task<Equipment> APIGame::PostLevelUpEquipment(std::int32_t equipmentId, CancelToken cancel) const {
    return Request<Equipment>({.path = "v1/equipment/level-up",
                               .selectToken = "data",
                               .data = CreatePostBodyData({{"equipment_id", equipmentId}}),
                               .cancel = cancel});
}

Task<Equipment> APIGame::PostRarityUpEquipment(std::int32_t equipmentId, std::vector<std::int32_t> burnItemId,
                                               CancelToken cancel) const {
    return Request<Equipment>(
        {.path = "v1/equipment/rarity-up",
         .selectToken = "data",
         .data = CreatePostBodyData({{"equipment_id", equipmentId}, {"burn_equipment_ids", Json::From(burnItemId)}}),
         .cancel = cancel});
}

Task<std::shared_ptr<ListExtractEquipDataModel>> APIGame::PostExtractItem(std::vector<std::int32_t> equipmentIds,
                                                                          CancelToken cancel) const {
    return Request<std::shared_ptr<ListExtractEquipDataModel>>(
        {.path = "v1/equipment/extract",
         .data = CreatePostBodyData({{"equipment_ids", Json::From(equipmentIds)}}),
         .cancel = cancel});
}

Task<> APIGame::PostUpdateEquipIsNew(std::int32_t idEquip, bool isNew, CancelToken cancel) const {
    co_await RequestJObject({.path = "v1/equipment/update",
                             .data = CreatePostBodyData({{"equipment_id", idEquip}, {"is_new", isNew}}),
                             .cancel = cancel});
}

Task<std::vector<OpenBoxReward>> APIGame::PostOpenPost(std::string boxId, std::int32_t amount,
                                                       CancelToken cancel) const {
    return Request<std::vector<OpenBoxReward>>({.path = "v1/box/open",
                                                .selectToken = "data.rewards",
                                                .data = CreatePostBodyData({{"box_id", boxId}, {"amount", amount}}),
                                                .cancel = cancel});
}

} // namespace game
