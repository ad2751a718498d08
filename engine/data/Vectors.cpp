#include "engine/data/Vectors.h"
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"
#include <cstring>

namespace engine::detail {

constexpr std::string_view axes = "xyzw";

static void* Component(const Type& element, const void* first, std::size_t index) {
    return const_cast<char*>(static_cast<const char*>(first) + index * element.size);
}

void ReadVector(JsonReader& reader, const Type& element, void* first, int count) {
    auto dimensions = static_cast<std::size_t>(count);
    if (reader.Peek() == Json::Kind::Object) {
        std::string_view key;
        reader.BeginObject();
        while (reader.NextKey(key)) {
            std::size_t axis = key.size() == 1 ? axes.find(key) : axes.npos;
            if (axis < dimensions) {
                reader.Read(element, Component(element, first, axis));
            } else {
                reader.Skip();
            }
        }
        return;
    }
    if (reader.Peek() == Json::Kind::Null) {
        reader.Skip();
        std::memset(first, 0, dimensions * element.size);
        return;
    }
    std::size_t index = 0;
    reader.BeginList();
    while (reader.NextItem()) {
        if (index == dimensions) reader.Fail("too many numbers for this vector");
        reader.Read(element, Component(element, first, index++));
    }
    if (index < dimensions) reader.Fail("too few numbers for this vector");
}

void WriteVector(JsonWriter& writer, const Type& element, const void* first, int count) {
    writer.BeginObject();
    for (std::size_t axis = 0; axis < static_cast<std::size_t>(count); axis++) {
        writer.WriteKey(axes.substr(axis, 1));
        writer.Write(element, Component(element, first, axis));
    }
    writer.EndObject();
}

} // namespace engine::detail
