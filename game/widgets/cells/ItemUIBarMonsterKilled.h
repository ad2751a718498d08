#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

struct MonsterDefeatSendServer;

/// Counts, during a run, the kills of the monster that an event asks for.
class ItemUIBarMonsterKilled final : public engine::Component {
public:
    engine::Ref<engine::Image> iconMonster;
    engine::Ref<engine::Text> txtKilled;
    REFLECT(ItemUIBarMonsterKilled, iconMonster, txtKilled)

    void LoadData(const MonsterDefeatSendServer& counter);
    /// A monster has died. If it is this tile's, the kill is also kept for the report of the run.
    void UpdateKilledValue(int characterId);

private:
    int _currentKilled = 0;
    int _characterID = 0;
};

} // namespace game
