#pragma once
#include "game/backend/models/HeroModels.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/stats/CharacterStatus.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/modes/campaign/CampaignGameController.h"
#include "tests/AppRig.h"

/// A running fight on open ground, with the game's own content and without a server or screens. The floor never ends.
///
///     BattleRig battle;
///     auto hero = battle.Hero();
///     auto boar = battle.Monster(501005, {0, 0, 4});
///     battle.Cast(*hero, 1, {0, 0, 1});
///     battle.Run(1);
///     EXPECT_LT(Health(*boar), MaxHealth(*boar));
class BattleRig : public AppRig {
public:
    using Unit = engine::Ref<game::AttackableUnit>;
    static constexpr int levelSize = 20;    // what scripts take for the level's width and height; nothing walls it in
    static constexpr int idleBoss = 599999; // a monster of the rig's own: a boss without skills

    explicit BattleRig(std::uint64_t seed = 1);
    /// The same with more content: data assets as they stand in a file of `assets/content/`.
    explicit BattleRig(std::string_view moreContent, std::uint64_t seed = 1);

    /// What the server says of the player's selected hero: level 1, without gear. Change it before calling `Hero`.
    std::shared_ptr<game::HeroDataModel> heroRecord;

    /// The local hero, with its normal attack and no skills.
    Unit Hero(glm::vec3 position = {});
    /// A local hero as it ships.
    Unit Hero(int characterId, glm::vec3 position = {});
    /// Stands still and does nothing.
    Unit Monster(int monsterId, glm::vec3 position, unsigned level = 1);
    /// Acts by its behaviour tree, as summoned monsters do from then on.
    Unit ThinkingMonster(int monsterId, glm::vec3 position, unsigned level = 1);
    /// Stops walkers, bullets and dashes. `center` lies on the ground.
    engine::SceneObject& Wall(glm::vec3 center, glm::vec3 size = {1, 2, 1});

    void Equip(game::AttackableUnit& unit, int equipmentId, int rarity = 1);
    /// The unit's spell of that id; it learns the spell if it has to.
    std::shared_ptr<game::Spell> SpellOf(game::AttackableUnit& unit, int spellId);
    std::shared_ptr<game::Spell> Cast(game::AttackableUnit& unit, int spellId, glm::vec3 direction = {0, 0, 1},
                                      game::AttackableUnit* target = nullptr);
    /// Damage that ignores defence and can't miss.
    void Hit(game::AttackableUnit& target, float damage, game::AttackableUnit* from = nullptr);
    void Buff(game::AttackableUnit& target, int buffId, game::AttackableUnit* from = nullptr);

    void Run(double seconds, double frameLength = 0.02) { app.GetLoop().Run(seconds, frameLength); }
    game::CampaignGameController& Controller() const { return *controller; }
    game::GameSpawnManager& Objects() const { return *controller->objectManager; }
    /// All living objects of a class, such as projectiles, the oldest first.
    template <class T>
    std::vector<T*> All() const {
        std::vector<T*> found;
        for (const auto& object : Objects().Objects()) {
            if (auto* fitting = dynamic_cast<T*>(object.Get())) found.push_back(fitting);
        }
        return found;
    }

private:
    template <class T>
    T Finish(const engine::Task<T>& task);
    Unit Control(Unit hero);
    void BuildNavigation();

    std::shared_ptr<void> contentFolder;
    engine::Ref<game::CampaignGameController> controller;
};

inline float Health(const game::AttackableUnit& unit) {
    return unit.Stats().CurrentHealthPoint;
}
inline float MaxHealth(const game::AttackableUnit& unit) {
    return unit.Stats().MaxHealthPoint();
}
