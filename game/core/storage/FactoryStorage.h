#pragma once
#include "game/core/Factory.h"
#include "game/core/storage/Storage.h"

#include <cstdint>

namespace game {

enum class StorageType : std::int32_t { Attribution, EarnAlliance, UserInfo, Heroes };

class FactoryStorage : public Factory<StorageType, IStorage> {
public:
    /// Returns once everything is on the disk. Called when the game is paused and when it ends.
    static void SaveAll();
};

} // namespace game
