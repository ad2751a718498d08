#pragma once
#include "engine/data/Reflect.h"
#include "engine/network/NetworkComponent.h"

#include <string_view>
#include <vector>

namespace arena {

class ArenaBuff;
class ArenaEntity;
class ScriptableBaseBuffData;
struct TakeBuffData;

/// The buffs on one character. It is filled on the server only.
class CharacterBuffHandler : public engine::NetworkComponent {
public:
    REFLECT(CharacterBuffHandler)

    // A buff that has ended is found until the late refresh of its last frame.
    /// The oldest first.
    std::vector<ArenaBuff*> Buffs() const;
    /// The newest first.
    std::vector<ArenaBuff*> GetEffectingBuffWithID(std::string_view id) const;
    /// The newest one of that source, or none.
    ArenaBuff* GetBuff(std::string_view id, const ArenaEntity* source) const;

    /// Makes a buff, or stacks or restarts a running one. An unknown id is ignored.
    void AddBuff(const TakeBuffData& request);
    void RemoveBuff(std::string_view id, const ArenaEntity* source);
    void RemoveBuff(const ArenaBuff& buff);
    void RemoveAllBuffs();

    void Refresh(float delta);
    /// Despawns the buffs that have ended.
    void LateRefresh(float delta);

private:
    void CreateBuff(const ScriptableBaseBuffData& data, const TakeBuffData& request);
    void EndAndRemove(ArenaBuff& buff);

    std::vector<engine::Ref<ArenaBuff>> buffs;
};

} // namespace arena
