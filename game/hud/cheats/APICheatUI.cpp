#include "game/hud/cheats/APICheatUI.h"

#include "engine/core/Random.h"
#include "engine/data/Numbers.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/DBM.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/RarityData.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

using namespace engine;

namespace game {

static Task<> SendCheat(CheaterData wish) {
    {
        ApiLoading loading;
        co_await API::APIGame->PostCheat(wish);
    }
    ToastNew::Show("Cheat success", 1.5f);
}

void APICheatUI::OnCreated() {
    btnCheatOpen->onClick.Add(this, [this] { content->SetActive(true); });
    btnCheatClose->onClick.Add(this, [this] { content->SetActive(false); });
    btnCheat->onClick.Add(this, &APICheatUI::CheatListener);
    btnCheatNftHero->onClick.Add(this, &APICheatUI::CheatNftHero);
    if (!APIManager::Config().forceDev) GetObject().SetActive(false);
}

void APICheatUI::OnStarted() {
    content->SetActive(false);
    const ContentDataStorage& rows = ContentManager::Instance()->Storage;
    auto listIds = [](Dropdown& list, const auto& table) {
        for (const auto* row : table.Rows()) list.options.push_back(std::to_string(row->ID));
    };
    listIds(*dropdownItem, rows.GameItemConfig);
    listIds(*dropdownEquip, rows.EquipmentDataDatas);
    listIds(*dropdownEquipRarity, rows.RarityData);
    for (const CharacterData* row : rows.CharacterDatas.Rows()) {
        if (row->CharacterType == CharacterType::Champion) dropdownHero->options.push_back(std::to_string(row->CharID));
    }
    inputFieldItemAmount->SetText("1");
}

void APICheatUI::CheatListener() {
    const std::string& code = APIManager::Config().game.developerCode;
    const auto player = APIManager::Data().VmMyInfo->MyInfo();
    const std::optional<int> amount = ParseNumber<int>(inputFieldItemAmount->GetText());
    const std::optional<int> rarity = ParseNumber<int>(dropdownEquipRarity->Label());
    if (code.empty() || !player || !amount || !rarity) return;
    Start(Shown(SendCheat({.user_id = player->id,
                           .key = code,
                           .item_id = dropdownItem->Label(),
                           .item_value = *amount,
                           .item_rarity = 1,
                           .equipment_id = dropdownEquip->Label(),
                           .equipment_value = 1,
                           .equipment_rarity = *rarity,
                           .hero_id = dropdownHero->Label()})));
}

void APICheatUI::CheatNftHero() {
    std::vector<HeroDataModel> heroes;
    for (const HeroSOData& hero : DBM::Config().heroCollectionConfig.TestListHeroNft()) {
        heroes.push_back({.id = Random::Range(0, 1000),
                          .ingame_id = hero.heroData->CharID,
                          .hero_type = std::string(EnumName(hero.heroData->CharacterType)),
                          .hero_class = std::string(EnumName(hero.heroData->CharacterClass)),
                          .level = 1,
                          .rarity = 1,
                          .nft_data = NftDataModel{.nft_rarity = Random::Range(0, 4),
                                                   .stats = {{.id = 1}, {.id = 2}, {.id = 3}},
                                                   .passive_skill_ids = {12}}});
    }
    cheatServices->showRewardHeroes(heroes);
}

} // namespace game
