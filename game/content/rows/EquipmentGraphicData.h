#pragma once
#include "game/content/FieldCheck.h"
#include "game/content/rows/ObjectData.h"

#include <string>

namespace game {

class RowReport;

/// A model that equipment attaches to whoever wears it.
struct EquipmentGraphicData : ObjectData {
    int ID = 0;
    int GraphicID = 0; // names the model
    std::string AttachBoneName;
    std::string SetupScript; // the class that attaches it
    float PositionOffsetX = 0;
    float PositionOffsetY = 0;
    float PositionOffsetZ = 0;
    float RotationOffsetX = 0; // degrees
    float RotationOffsetY = 0;
    float RotationOffsetZ = 0;

    REFLECT_DERIVED(EquipmentGraphicData, ObjectData, ID, GraphicID, AttachBoneName, SetupScript, PositionOffsetX,
                    PositionOffsetY, PositionOffsetZ, RotationOffsetX, RotationOffsetY, RotationOffsetZ)
    static constexpr FieldCheck checks[]{{.fields = "GraphicID SetupScript", .needed = true}};

    void Check(RowReport& report) const;

    std::string GetModelName() const { return std::to_string(GraphicID); }
};

} // namespace game
