#pragma once
#include "engine/data/Vectors.h"
#include "engine/network/Wire.h"
#include "game/arena/entities/content/ArenaRecord.h"

namespace arena {

class ScriptableBaseVfxData : public ArenaRecord {
public:
    bool useNetwork = false;    // the server spawns it; otherwise every client makes a copy of its own
    std::string controllerPath; // its handler's template; empty for the default one
    float lifeTime = 0;         // seconds; -1 until it is hidden
    std::string graphicPath;    // a label of the effect list
    glm::vec3 graphicPositionOffset{0};
    glm::quat graphicRotationOffset{1, 0, 0, 0};
    std::string attachBoneName;
    REFLECT(ScriptableBaseVfxData, useNetwork, controllerPath, lifeTime, graphicPath, graphicPositionOffset,
            graphicRotationOffset, attachBoneName)

    void Check(RecordCheck& check) const override;
};

class ScriptableBaseSfxData : public ArenaRecord {
public:
    int lifetime = 0;       // milliseconds
    std::string path;       // a label of the sound list
    std::string controller; // its handler's template; empty for the default one
    REFLECT(ScriptableBaseSfxData, lifetime, path, controller)

    void Check(RecordCheck& check) const override;
};

// Aim marks. Lengths are units, angles degrees.

class BaseSpellIndicatorData : public ArenaRecord {
public:
    std::string logicController; // its template
    glm::vec3 positionOffset{0};
    REFLECT(BaseSpellIndicatorData, logicController, positionOffset)

    void Check(RecordCheck& check) const override;
};

class RangeIndicatorData : public BaseSpellIndicatorData {
public:
    float range = 0;
    REFLECT_DERIVED(RangeIndicatorData, BaseSpellIndicatorData, range)
};

class ConeRangeIndicatorData : public RangeIndicatorData {
public:
    float coneAngle = 0;
    REFLECT_DERIVED(ConeRangeIndicatorData, RangeIndicatorData, coneAngle)
};

class PositionIndicatorData : public RangeIndicatorData {
public:
    float positionSize = 0;
    REFLECT_DERIVED(PositionIndicatorData, RangeIndicatorData, positionSize)
};

class RectAoeIndicatorData : public BaseSpellIndicatorData {
public:
    glm::vec3 rectSize{0};
    REFLECT_DERIVED(RectAoeIndicatorData, BaseSpellIndicatorData, rectSize)
};

class BuckSkill3IndicatorData : public BaseSpellIndicatorData {
public:
    float range = 0;
    int numberOfRay = 0;
    int recoil = 0;
    REFLECT_DERIVED(BuckSkill3IndicatorData, BaseSpellIndicatorData, range, numberOfRay, recoil)
};

} // namespace arena
