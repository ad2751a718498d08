#pragma once
#include "engine/network/NetworkComponent.h"
#include "engine/ui/Fields.h"
#include "game/arena/abilities/weapons/RangeAttacks.h"

// The components on a character's or a crate's own object that fill its `ArenaCharacterHeadUI` on a client. The local
// player is blue, and everybody else red.

namespace arena {

/// Hit points, shield and their number. A new maximum shows with the next change of either.
class CharacterHpBarHandler : public engine::Component {
public:
    engine::Color blueTeamColor;
    engine::Color redTeamColor;
    REFLECT(CharacterHpBarHandler, blueTeamColor, redTeamColor)

    void SetColor(bool isRedTeam);

    void OnCreated() override;

private:
    void OnHpChanged(float);
};

class CrateHpBarHandler : public engine::Component {
public:
    engine::Color redTeamColor = engine::Rgb(0xFF5266);
    REFLECT(CrateHpBarHandler, redTeamColor)

    void OnCreated() override;

private:
    void OnHpChange();
};

class CharacterNameBarHandler : public engine::Component {
public:
    engine::Color colorRed;
    engine::Color colorBlue;
    REFLECT(CharacterNameBarHandler, colorRed, colorBlue)

    void SetName(std::string name);
    void SetColor(bool isRedTeam);
};

/// The magazine of a ranged attack. The server says whether it shows, and whose it is.
class CharacterBulletBarHandler : public engine::NetworkComponent {
public:
    REFLECT(CharacterBulletBarHandler)

    void ShowBulletBar(bool isShown, RangeAttackSpell* spell);

    void OnClientStarted() override { ServerRpcSyncData(LocalConnection()); }

private:
    void ServerSyncData(engine::ConnectionId connection);
    void DoShowBulletBar(bool isShown, engine::Ref<RangeAttackSpell> spell);
    void OnChangeState(int state);
    void OnBulletChanged(int current, int max);

    engine::ToServer<&CharacterBulletBarHandler::ServerSyncData, engine::AnyClient> ServerRpcSyncData{this};
    engine::ToOne<&CharacterBulletBarHandler::DoShowBulletBar> TargetRpcSyncData{this};
    engine::ToObservers<&CharacterBulletBarHandler::DoShowBulletBar> ClientRpcShowBulletBar{this};

    // On the server
    bool isShowBulletBar = false;
    engine::Ref<RangeAttackSpell> rangeAttackSpell;

    engine::Ref<RangeAttackSpell> watchedSpell; // on a client
};

} // namespace arena
