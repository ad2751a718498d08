#pragma once
#include "game/core/Factory.h"
#include "game/core/storage/Storage.h"

namespace game {

class FactoryStorage : public Factory<StorageType, IStorage> {
public:
    static void Init();
    /// Returns once everything is on the disk. Called when the game is paused and when it ends.
    static void SaveAll();
    /// Saves the records of who was logged in, and goes on with those of this player.
    static void ChangePlayer(std::int32_t id);
};

} // namespace game
