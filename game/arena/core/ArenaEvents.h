#pragma once
#include "engine/core/Destroyable.h"
#include "game/core/events/ObserverDispatcher.h"

#include <glm/vec3.hpp>
#include <optional>
#include <string>

namespace engine {
struct WindowProperties;
}

// The arena's four buses and what travels on them. They outlive scenes; listeners go with their objects.
//
//     Listen(CoreGameplayEventID::CharacterDie, this, &JackSkill1::OnCharacterDie);   // takes const CharacterDieData&
//     Post(CoreGameplayEventID::EntityTakeHeal, TakeHealData{.from = hero, .target = hero, .healAmount = 50});

namespace arena {

class ArenaEntity;

enum class NetworkEventID : std::int32_t {
    NetworkPlayerDisconnect, // ArenaNetworkPlayer*
    UserActionInput,         // UserInputData, of InputData.h
};
REFLECT_ENUM(NetworkEventID, NetworkPlayerDisconnect, UserActionInput)

enum class CoreGameplayEventID : std::int32_t {
    EntityTakeDamage,       // TakeDamageData
    EntityTakeHeal,         // TakeHealData
    EntityTakeBuff,         // TakeBuffData
    CharacterDie,           // CharacterDieData
    TextServiceShowDamage,  // WorldEventDamageTextData
    TextServiceShowHeal,    // WorldEventTextData
    ShowGameVfx,            // ShowVfxData
    PlayGameSfx,            // PlaySfxData
    CreatePowerUp,          // CreatePowerUpEventData
    EntityBushVisionChange, // BushVisionHandler*
    OnSetLocalHero,         // ArenaHero*
};
REFLECT_ENUM(CoreGameplayEventID, EntityTakeDamage, EntityTakeHeal, EntityTakeBuff, CharacterDie, TextServiceShowDamage,
             TextServiceShowHeal, ShowGameVfx, PlayGameSfx, CreatePowerUp, EntityBushVisionChange, OnSetLocalHero)

enum class GameTrackingEvent : std::int32_t {
    PlayerConnect,    // int: the user id
    PlayerDisconnect, // int: the user id
    PowerUpCollect,   // ArenaCharacter*: the collector
    PlayerKill,       // int: the killer's user id
    PlayerFinish,     // int: the user id of who is out
};
REFLECT_ENUM(GameTrackingEvent, PlayerConnect, PlayerDisconnect, PowerUpCollect, PlayerKill, PlayerFinish)

enum class PvpGameplayEventID : std::int32_t {
    OpenWindow,               // OpenWindowEventData
    CloseWindow,              // CloseWindowEventData
    RemainPlayersCountUpdate, // int
    UIShowKillLog,            // ShowKillLogData
    HideController,           // nothing
    ShowInspectorMode,        // std::string: the name of the inspected character
    SpectatorCountUpdate,     // int
    ForceShowResult,          // nothing
};
REFLECT_ENUM(PvpGameplayEventID, OpenWindow, CloseWindow, RemainPlayersCountUpdate, UIShowKillLog, HideController,
             ShowInspectorMode, SpectatorCountUpdate, ForceShowResult)

/// The bus of an enumeration; the three functions below pick it by their id.
template <class T>
inline constexpr const auto& Observer = game::ObserverDispatcher<T>;

template <class T, class... Payload>
    requires std::is_enum_v<T>
void Post(T id, Payload&&... payload) {
    Observer<T>->PostEvent(id, std::forward<Payload>(payload)...);
}
template <class T, class O, class Method>
void Listen(T id, O* object, Method method) {
    Observer<T>->RegisterListener(id, object, method);
}
template <class T, class O, class Method>
void StopListening(T id, O* object, Method method) {
    Observer<T>->RemoveListener(id, object, method);
}

// Combat

struct TakeDamageData {
    engine::Ref<ArenaEntity> from; // may be none
    engine::Ref<ArenaEntity> target;
    float damage = 0; // after crit and defence
    bool isCrit = false;
    bool isMissed = false;   // the target evaded
    bool isSameShot = false; // an earlier pellet of the shot has hit the same target
};

struct TakeHealData {
    engine::Ref<ArenaEntity> from;
    engine::Ref<ArenaEntity> target;
    float healAmount = 0;
    bool showHealText = true;
};

struct TakeBuffData {
    engine::Ref<ArenaEntity> from;
    engine::Ref<ArenaEntity> target;
    std::string buffId;
    std::optional<int> overrideDuration;             // milliseconds, for a buff that this request creates
    std::optional<glm::vec3> additionalTakeBuffData; // handed to the buff, such as the way of a knock-back
};

struct CharacterDieData {
    engine::Ref<ArenaEntity> suspect; // the killer; may be none
    engine::Ref<ArenaEntity> victim;
};

struct CreatePowerUpEventData {
    std::string powerUpId;
    glm::vec3 position{0};
};

// What clients see and hear

struct WorldEventTextData {
    glm::vec3 position{0};
    std::string text;
    engine::Ref<ArenaEntity> attachEntity; // whose number it is; may be none
};

struct WorldEventDamageTextData : WorldEventTextData {
    bool isCrit = false;
    bool isMissed = false;
};

// `ShowVfxData` and `PlaySfxData` also travel over the network; they are in PresentationEvents.h.

// The match's windows

struct OpenWindowEventData {
    std::string windowName;
    std::shared_ptr<engine::WindowProperties> properties;
};

struct CloseWindowEventData {
    std::string windowName;
};

struct ShowKillLogData {
    std::string heroSuspectId; // content ids
    std::string heroVictimId;
    std::string suspectUserName;
    std::string victimUserName;
    std::string heroSuspectWeaponId;
    bool isSuspectRedTeam = false; // true for everybody but the local player
    bool isVictimRedTeam = false;
};

} // namespace arena
