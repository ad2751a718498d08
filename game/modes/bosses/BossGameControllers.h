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
    engine::Task<> SubmitGameResultAsync(int highestFloor, bool isWin) override;

    virtual void InitHPBoss();
    void SetBossHitPoints(float maximum, float current);
    virtual engine::Task<> ReportDamage(int damage) const;

private:
    engine::Task<> Endgame();
};

/// The same against the boss of the world's season.
class WorldBossGameController : public GuildBossGameController {
public:
    REFLECT_DERIVED(WorldBossGameController, GuildBossGameController)

protected:
    void InitHPBoss() override;
    engine::Task<> ReportDamage(int damage) const override;
};

} // namespace game
