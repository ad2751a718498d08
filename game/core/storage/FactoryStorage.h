#pragma once
#include "game/core/Factory.h"
#include "game/core/storage/Storage.h"

namespace game {

class FactoryStorage : public Factory<StorageType, IStorage> {
public:
    static void Init();
    /// Returns once everything is on the disk. Called when the game is paused and when it ends.
    static void SaveAll();
};

} // namespace game
