#pragma once
#include "game/modes/run/StarterPicksController.h"

namespace game {

/// One battle against the guild's boss, who starts with the hit points that the server has left it. What counts is the
/// damage dealt, so every end is shown as a win.
class GuildBossGameController : public StarterPicksController {
public:
    REFLECT_DERIVED(GuildBossGameController, StarterPicksController)

    void OpenGameResultWindow(RunResult result) override;

protected:
    engine::Task<> InitializeFloor() override;
    bool CheckAdBuffModeAvailable(const DailyAdBuffData& adBuff) const override;
    engine::Task<> ShowGameSuccess() override { return Endgame(); }
    engine::Task<> ShowGameOver() override { return Endgame(); }
    /// The result opens only once the server has accepted the damage. The popup of a failure tries again.
    engine::Task<> SubmitGameResultAsync(int highestFloor, bool isWin) override;

    virtual void InitHPBoss();
    void SetBossHitPoints(float maximum, float current);
    /// Sends the damage of this run. It may be called again after the scene is gone.
    virtual std::function<engine::Task<>()> DamageRequest(int damage) const;

private:
    engine::Task<> Endgame();
    void OnDamageAccepted();

    float damageAtEnd = 0;
};

/// The same against the boss of the world's season.
class WorldBossGameController : public GuildBossGameController {
public:
    REFLECT_DERIVED(WorldBossGameController, GuildBossGameController)

protected:
    void InitHPBoss() override;
    std::function<engine::Task<>()> DamageRequest(int damage) const override;
};

} // namespace game
