#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/core/Watched.h"
#include "engine/data/Reflect.h"

#include <memory>

namespace arena {

class ArenaBuff;
class RecordCheck;

/// What a request does to a running buff of the same id and source.
enum class BuffStackLogic {
    Stack,        // adds a stack and restarts the timer
    Reset,        // restarts the timer
    Independence, // nothing: it makes another buff
};
REFLECT_ENUM(BuffStackLogic, Stack, Reset, Independence)

enum class BuffMoment { Undefined, OnAdd, OnEnd, OnTick, OnStack, OnTrigger, OnRefresh, Reset };

/// What one buff does to its target, on the server. Its listeners and waits end with the buff.
/// `OnTick` and `OnRefresh` can follow `OnEnd` within the buff's last frame.
class IArenaBuffEffect : public engine::Watched {
public:
    virtual void OnTrigger(BuffMoment moment, ArenaBuff& buff) = 0;
};

/// The authored values of an effect. It makes a new effect for every buff whose record lists it.
class ABuffEffectCreator : public engine::DataAsset {
public:
    REFLECT(ABuffEffectCreator)
    virtual std::unique_ptr<IArenaBuffEffect> CreateEffect() const = 0;

    // For `--check-content`
    virtual bool NeedsTicks() const { return false; }
    virtual void Check(RecordCheck& check) const {}
};

} // namespace arena
