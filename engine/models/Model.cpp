/*
 * Reads and writes piece sizes in their short forms, and builds a model's rig on first use and
 * keeps it.
 */
#include "engine/models/Model.h"

#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"
#include "engine/models/Rig.h"

namespace engine {

void FieldConverter<PieceSize>::Read(JsonReader& reader, PieceSize& size) {
    if (reader.Peek() != Json::Kind::List) {
        size = {glm::vec3(static_cast<float>(reader.ReadReal()))};
        return;
    }
    std::vector<float> numbers;
    reader.Read(numbers);
    if (numbers.size() != 2 && numbers.size() != 3) reader.Fail("a size has one, two or three numbers");
    bool hasDepth = numbers.size() == 3;
    // Two numbers lend the width to the depth: [0.2, 0.4] becomes 0.2, 0.4, 0.2.
    size = {{numbers[0], numbers[1], numbers[hasDepth ? 2 : 0]}, hasDepth};
}

void FieldConverter<PieceSize>::Write(JsonWriter& writer, const PieceSize& size) {
    writer.Write(std::vector<float>(&size.value.x, &size.value.x + (size.hasDepth ? 3 : 2)));
}

const Rig& Model::GetRig() const {
    // Later changes to the fields do not reach a rig already built.
    if (!rig) rig = std::make_shared<Rig>(BuildRig(*this));
    return *rig;
}

} // namespace engine
