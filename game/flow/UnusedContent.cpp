/*
 * Searches the content like a graph: rows, scripts and tree tasks are nodes, and an edge leads
 * from each to what it names. `Reachable` starts from what a player meets anyway, adds the edges
 * that are hidden in behaviour trees, and follows them all. `FindUnusedContent` then reports
 * monsters, scripts and the game's own tree tasks that were not reached. The edges in
 * `findings.uses` have to be complete before this runs, or used things would be reported.
 */
#include "game/flow/UnusedContent.h"

#include "engine/assets/Assets.h"
#include "engine/data/Numbers.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/trees/Tree.h"
#include "engine/trees/TreeAsset.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/Scripts.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/MonsterData.h"

using namespace engine;

namespace game {
namespace {

using Things = std::set<std::string>; // written as in `ContentFindings::uses`

constexpr int firstFreeId = 1000; // the code names spells and projectiles below it

/// Their rows are met only where another row names them.
constexpr std::string_view namedTables[]{"MonsterDatas",    "CharacterDatas",  "SpellDatas",
                                         "ProjectileDatas", "LevelMapConfigs", "SpawningAreaConfigs"};

/// Alternative forms, and what other scripts choose by themselves.
constexpr std::string_view scriptsWithoutRow[]{"FirefoxSkill2", "BananaSkill3Bullet"};

// Collects into one set what a whole tree uses, its subtrees included, so the row that owns the
// tree gets all of it as direct uses.
void AddUsesOfTree(const TreeNode& node, Things& uses) {
    uses.insert("tree task " + node.task);
    // A node without fields is read as an empty object, so that the lookups below find nothing in
    // it.
    const Json fields = Json::Parse(node.fields.empty() ? "{}" : node.fields);
    if (node.task == TreeTasks::subtreeTask) {
        if (auto tree = Assets::TryLoad<TreeAsset>(fields["tree"].Text())) AddUsesOfTree(tree->root, uses);
    }
    if (const Json summoned = fields["spawnMonsterId"]; !summoned.IsAbsent())
        uses.insert("MonsterDatas " + summoned.Text());
    for (const TreeNode& child : node.children) AddUsesOfTree(child, uses);
}

// Tells where the search may start. "SpellDatas 250" counts, since the code may name it;
// "SpellDatas 1200" needs a row that names it, and so does "MonsterDatas 7" despite its low
// number. Rows of tables that aren't listed count at once.
bool IsMetByItself(std::string_view row) {
    const std::string_view table = row.substr(0, row.find(' '));
    if (std::ranges::count(namedTables, table) == 0) return true;
    // An id that is no number is taken as 1000 and so doesn't start the search.
    const int id = ParseNumber<int>(row.substr(table.size() + 1)).value_or(firstFreeId);
    return id < firstFreeId && (table == "SpellDatas" || table == "ProjectileDatas");
}

// Takes the uses as a copy, because it adds those of the trees while the findings must stay as
// they were.
Things Reachable(const ContentDataStorage& storage, std::map<std::string, Things> uses) {
    std::vector<std::string> open;
    for (const auto& [row, named] : uses) {
        if (IsMetByItself(row)) open.push_back(row);
    }
    for (const CharacterData* row : storage.CharacterDatas.Rows()) {
        if (row->ShowOnUI) open.push_back(fmt::format("CharacterDatas {}", row->CharID));
    }
    for (const MonsterData* row : storage.MonsterDatas.Rows()) {
        const auto tree = Assets::TryLoad<TreeAsset>("BehaviorTrees/" + row->BehaviorTree);
        if (tree) AddUsesOfTree(tree->root, uses[fmt::format("MonsterDatas {}", row->ID)]);
    }
    for (const auto& bot : Assets::LoadFolder<arena::ScriptableBotConfig>(arena::records::botConfig.folder)) {
        const auto script = Assets::TryLoad<BehaviorTree>(arena::templates::botScript.PathOf(bot->behaviorPath));
        // Bots are pushed by hand, as the first loop is already over when their uses are added.
        // The next line takes the key from the end of `open`, so the push must come first.
        open.push_back("BotConfigs " + bot->ID());
        if (script && script->GetAsset()) AddUsesOfTree(script->GetAsset()->root, uses[open.back()]);
    }

    Things met;
    while (!open.empty()) {
        const auto [thing, isNew] = met.insert(std::move(open.back()));
        open.pop_back();
        // A thing met before is not expanded again, which ends the search even where rows name
        // each other in a circle. For a thing that names nothing, `uses` yields an empty set.
        if (isNew) std::ranges::copy(uses[*thing], std::back_inserter(open));
    }
    return met;
}

} // namespace

void FindUnusedContent(const ContentDataStorage& storage, ContentFindings& findings) {
    const Things met = Reachable(storage, findings.uses);
    const auto expect = [&](const std::string& thing) {
        if (!met.contains(thing)) findings.mistakes.push_back("no player meets " + thing);
    };
    for (const MonsterData* row : storage.MonsterDatas.Rows()) expect(fmt::format("MonsterDatas {}", row->ID));
    for (const auto& [kind, scripts] : scriptCatalog->All()) {
        for (const auto& [name, info] : scripts) {
            if (std::ranges::count(scriptsWithoutRow, name) == 0) expect("script " + name);
        }
    }
    // A fresh `TreeTasks` holds the tasks that are there without the game, and these may go
    // unused.
    const TreeTasks ofTheEngine;
    for (std::string_view task : treeTasks->Names()) {
        if (!ofTheEngine.Has(task)) expect(fmt::format("tree task {}", task));
    }
}

} // namespace game
