#include "engine/core/Faults.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/scripts/perks/CharacterNFTSpell.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/NFTSpellPassiveData.h"
#include "game/modes/run/GameController.h"
#include "localserver/Find.h"
#include "localserver/TokenHeroes.h"
#include "tests/game/flow/GameRig.h"

#include <gtest/gtest.h>
#include <set>

using namespace game;
using namespace localserver;

namespace {

/// Stands beside a perk, and is fired whenever that is.
struct PerkWitness : BaseNFTPassive {
    PerkWitness(const BaseNFTPassive& perk, std::set<int>& fired)
        : BaseNFTPassive(perk.Data, perk.Owner), fired(fired) {}
    void OnTrigger() override { fired.insert(Data.ID); }
    std::set<int>& fired;
};

std::size_t WatchPerks(CharacterNFTSpell& perks, std::set<int>& fired) {
    std::size_t watched = 0;
    for (const auto& list : {perks.SpellTriggerChangeHP, perks.SpellTriggerReload, perks.SpellTriggerNormalAtk,
                             perks.SpellTriggerLevelCleared, perks.SpellTriggerAttack, perks.SpellTriggerStartGame,
                             perks.SpellTriggerTakeDamage}) {
        for (const auto& perk : list) perks.AddSpell(std::make_shared<PerkWitness>(*perk, fired));
        watched += list.size();
    }
    return watched;
}

} // namespace

TEST(TokenHeroRun, EveryPerkIsMintedOnSomeHeroAndFiresInItsRun) {
    std::set<int> fired;
    GameRig game;
    engine::FaultWatch faults;
    for (const char* step : {"seed 1", "guest"}) game.play.Step(step);
    for (int character : {111001, 112001, 113001, 114001, 115001}) {
        SCOPED_TRACE(character);
        // One run serves all perks of a character: its first token takes over those of the next two.
        ChangePlayer(game.play, game.server, [&](World& world, Account& account) {
            const std::size_t first = account.heroes.size();
            for (int token = 0; token < 3; token++) Give(world, account, Thing{.id = character});
            for (HeroDataModel& hero : std::span(account.heroes).subspan(first + 1)) {
                account.heroes[first].nft_data->passive_skill_ids.push_back(hero.nft_data->passive_skill_ids.at(0));
                hero.is_nft_display_reward = false;
            }
        });
        game.play.Step(fmt::format("hero {} 1", character));
        game.play.Step("start campaign");
        game.play.WaitUntil([] { return NormalGameControllerStates::Current() == GameStates::WaitForStart; });
        game.play.Run(2);

        AttackableUnit& hero = *NormalGameControllerStates::Hero();
        const std::size_t wanted = fired.size() + WatchPerks(*hero.CharacterNFTSpell, fired);
        game.play.Stick("stickMove", {0, 1});
        game.play.Run(1);
        game.play.Release("stickMove");
        for (int second = 0; second < 40 && fired.size() < wanted; second++) {
            // Monsters get their turn before the hero strikes back.
            if (hero.Stats().GetCurrentHealthPointPercent() < 1 || second > 10) game.play.Step("tap stickShoot");
            game.play.Run(1);
        }
        GameController::Instance()->ForceExit();
        game.play.WaitUntil([] { return !GameController::Instance(); });
        game.play.Run(2);
    }
    for (const NFTSpellPassiveData* perk : ContentManager::Instance()->Storage.NftSpellPassiveDatas.Rows()) {
        EXPECT_TRUE(fired.contains(perk->ID)) << perk->Name;
    }
    EXPECT_EQ(faults.Take(), "");
}
