#pragma once
#include "engine/core/Destroyable.h"
#include "game/core/DeepLinkInstance.h"
#include "game/core/storage/Storage.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct ModelStorageAttribution {
    std::string Channel; // of the last deep link that carried one
    REFLECT(ModelStorageAttribution, Channel)
};
/// Remembers the channel of every link that opens the game.
class StorageAttribution : public Storage<ModelStorageAttribution>, public engine::Destroyable {
public:
    StorageAttribution() : Storage(StorageType::Attribution) {}
    void Init() override;

private:
    void OnDeepLink(const DeepLinkParameters& parameters);
};

struct ModelStorageEarnAlliance {
    std::int64_t TimePassed = 0;
    bool First5Min = false;
    bool First10Min = false;
    bool First15Min = false;
    bool UnlockJungle2 = false; // the unlock of the second jungle chapter has been reported
    REFLECT(ModelStorageEarnAlliance, TimePassed, First5Min, First10Min, First15Min, UnlockJungle2)
    static constexpr bool isPlayers = true;
};
class StorageEarnAlliance : public Storage<ModelStorageEarnAlliance> {
public:
    StorageEarnAlliance() : Storage(StorageType::EarnAlliance) {}
};

struct ModelStorageUserInfo {
    std::int64_t TimePassed = 0; // seconds of play, counted up to 900
    std::int32_t SelectedHeroId = 0;
    std::string SeenAirdrop;                   // the id of the event whose news the player has seen
    std::vector<std::int32_t> AwaitedFeatures; // found locked in the lobby, and not visited since
    REFLECT(ModelStorageUserInfo, TimePassed, SelectedHeroId, SeenAirdrop, AwaitedFeatures)
    static constexpr bool isPlayers = true;
};
class StorageUserInfo : public Storage<ModelStorageUserInfo> {
public:
    StorageUserInfo() : Storage(StorageType::UserInfo) {}
};

struct ModelStorageHeroes {
    std::vector<std::int32_t> listTriggerFirstShowHero; // whose first reward the hub has shown
    REFLECT(ModelStorageHeroes, listTriggerFirstShowHero)
    static constexpr bool isPlayers = true;
};
class StorageHeroes : public Storage<ModelStorageHeroes> {
public:
    StorageHeroes() : Storage(StorageType::Heroes) {}
};

} // namespace game
