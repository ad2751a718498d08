/*
 * Turns a step of a behaviour tree into JSON and back, calling itself for the steps below. Keys
 * other than "task" and "children" are not interpreted here: reading packs them into one JSON
 * object kept as text, and writing unpacks that text between the task and the children.
 */
#include "engine/trees/TreeAsset.h"

#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"

namespace engine {

void FieldConverter<TreeNode>::Read(JsonReader& reader, TreeNode& node) {
    node = {};
    Json fields = Json::Object();
    std::string_view key;
    reader.BeginObject();
    while (reader.NextKey(key)) {
        if (key == "task") {
            node.task = reader.ReadText();
        } else if (key == "children") {
            reader.BeginList();
            while (reader.NextItem()) Read(reader, node.children.emplace_back());
        } else {
            std::string name(key);
            fields.Set(name, reader.ReadDocument());
        }
    }
    // Checked after the whole object is read, since the keys may come in any order.
    if (node.task.empty()) reader.Fail("a step of a tree needs its 'task'");
    node.fields = fields.Dump();
}

void FieldConverter<TreeNode>::Write(JsonWriter& writer, const TreeNode& node) {
    writer.BeginObject();
    writer.WriteKey("task");
    writer.WriteText(node.task);
    for (const auto& [key, value] : Json::Parse(node.fields).Fields()) {
        writer.WriteKey(key);
        writer.Write(value);
    }
    if (!node.children.empty()) {
        writer.WriteKey("children");
        writer.BeginList();
        for (const TreeNode& child : node.children) Write(writer, child);
        writer.EndList();
    }
    writer.EndObject();
}

} // namespace engine
