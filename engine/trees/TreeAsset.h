#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Json.h"

#include <string>
#include <vector>

namespace engine {

/// One step as the file describes it: its task, its fields as JSON, and the steps below.
struct TreeNode {
    std::string task;
    std::string fields;
    std::vector<TreeNode> children;
};

/// A behaviour tree as its author wrote it. Users get copies; see `BehaviorTree`.
///
///     {"variables": {"take_damage": false, "reach": 2.5},
///      "root": {"task": "Selector", "children": [
///          {"task": "Sequence", "watches": true, "children": [
///              {"task": "HeroIsNear", "distance": "$reach"},
///              {"task": "CastSpell", "slot": 1}]},
///          {"task": "FollowHero", "stopDistance": "$reach"}]}}
class TreeAsset : public DataAsset {
public:
    Json variables;
    TreeNode root;
    REFLECT(TreeAsset, variables, root)
};

template <>
struct FieldConverter<TreeNode> {
    static void Read(JsonReader& reader, TreeNode& node);
    static void Write(JsonWriter& writer, const TreeNode& node);
};

} // namespace engine
