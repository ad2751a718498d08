#pragma once

namespace game {

struct LevelSpawningAreaConfig;

/// Chooses monsters for spawning areas that ask for a kind instead of naming one.
class MonsterService {
public:
    static constexpr int noMonster = -1;

    /// One of the monsters of the theme, or of every theme, whose kind the area accepts; each is as likely.
    static int GetMonsterIdByNpcTypes(const LevelSpawningAreaConfig& spawnConfig, int themeId);
};

} // namespace game
