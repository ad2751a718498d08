/*
 * Keeps the list of buffs on one character and decides whether a request makes a new buff or
 * changes a running one. A request goes through AddBuff, which looks for a buff of the same id and
 * source, and CreateBuff puts a new one at the end of the list, so the order of the list is the
 * order of age. A buff that runs out stays listed until LateRefresh, so Refresh must come first in
 * a frame. Every removal goes through EndAndRemove, so effects are ended before the object
 * despawns.
 */
#include "game/arena/entities/buffs/CharacterBuffHandler.h"

#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/buffs/ArenaBuff.h"
#include "game/arena/entities/content/BuffRecord.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/Creators.h"

#include <algorithm>

namespace arena {

std::vector<ArenaBuff*> CharacterBuffHandler::Buffs() const {
    std::vector<ArenaBuff*> all;
    for (const engine::Ref<ArenaBuff>& buff : buffs) {
        if (buff) all.push_back(buff.Get());
    }
    return all;
}

std::vector<ArenaBuff*> CharacterBuffHandler::GetEffectingBuffWithID(std::string_view id) const {
    std::vector<ArenaBuff*> found = Buffs();
    // BuffData() is read without a check, which holds because CreateBuff loads the record before
    // it lists the buff.
    std::erase_if(found, [&](const ArenaBuff* buff) { return buff->BuffData()->ID() != id; });
    std::ranges::reverse(found);
    return found;
}

ArenaBuff* CharacterBuffHandler::GetBuff(std::string_view id, const ArenaEntity* source) const {
    for (ArenaBuff* buff : GetEffectingBuffWithID(id)) {
        if (buff->Source() == source) return buff;
    }
    return nullptr;
}

void CharacterBuffHandler::AddBuff(const TakeBuffData& request) {
    const ScriptableBaseBuffData* data = AContentProvider::Instance()->GetBuffData(request.buffId);
    if (!data) return;

    // A buff that ended earlier in this frame has taken its modifiers back already, so a new one takes its place.
    ArenaBuff* running = GetBuff(data->ID(), request.from.Get());
    if (running && running->IsEnd()) running = nullptr;

    switch (data->stackType) {
    case BuffStackLogic::Stack:
        return running ? running->AddStack(request.additionalTakeBuffData) : CreateBuff(*data, request);
    case BuffStackLogic::Reset:
        return running ? running->ResetBuff(request.additionalTakeBuffData) : CreateBuff(*data, request);
    case BuffStackLogic::Independence: return CreateBuff(*data, request);
    }
}

void CharacterBuffHandler::CreateBuff(const ScriptableBaseBuffData& data, const TakeBuffData& request) {
    ArenaBuff& buff = ServiceLocator::GetService<ArenaBuffCreator>()->CreateBuff(data.buffControllerName);
    buff.LoadBuffData(data);
    buff.SetSource(request.from.Get());
    buff.SetTarget(request.target.Get());
    // Listed before Active, so code that runs during the activation already finds the buff. Source
    // and target are set by then too, since the effects read them in OnAdd.
    buffs.emplace_back(&buff);
    buff.Active(request.overrideDuration.value_or(data.duration), request.additionalTakeBuffData);
}

void CharacterBuffHandler::RemoveBuff(std::string_view id, const ArenaEntity* source) {
    if (ArenaBuff* buff = GetBuff(id, source)) EndAndRemove(*buff);
}

void CharacterBuffHandler::RemoveBuff(const ArenaBuff& buff) {
    RemoveBuff(buff.BuffData()->ID(), buff.Source());
}

void CharacterBuffHandler::RemoveAllBuffs() {
    const std::vector<ArenaBuff*> all = Buffs();
    // Newest first, so later effects are undone before the ones they were laid upon.
    std::for_each(all.rbegin(), all.rend(), [this](ArenaBuff* buff) { EndAndRemove(*buff); });
}

void CharacterBuffHandler::EndAndRemove(ArenaBuff& buff) {
    buff.End();
    // A listener of its end may have removed it.
    if (std::erase(buffs, &buff) > 0) buff.Remove();
}

void CharacterBuffHandler::Refresh(float delta) {
    // Over a copy: the damage of a tick can bring new buffs.
    for (ArenaBuff* buff : Buffs()) buff->Refresh(delta);
}

void CharacterBuffHandler::LateRefresh(float delta) {
    // Backwards by index, because EndAndRemove erases the entry at i and only moves those already
    // visited.
    for (std::size_t i = buffs.size(); i-- > 0;) {
        if (buffs[i] && buffs[i]->IsEnd()) EndAndRemove(*buffs[i]);
    }
}

} // namespace arena
