#include "game/flow/CheckContent.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/models/Model.h"
#include "engine/screens/ScreenController.h"
#include "engine/trees/Tree.h"
#include "engine/trees/TreeAsset.h"
#include "game/arena/entities/content/RecordCheck.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/ScriptableDataProvider.h"
#include "game/content/TableInfo.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/core/Hook.h"
#include "game/core/SceneNameType.h"
#include "game/flow/GameClasses.h"
#include "game/flow/UnusedContent.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/ui/UIId.h"
#include "game/ui/panels/BasePanel.h"
#include "game/ui/views/UIWindow.h"
#include "game/ui/windows/BaseUIManager.h"

using namespace engine;

namespace game {
namespace {

/// False when a task has no class.
bool FindTasksWithoutClass(const TreeNode& node, ContentFindings& findings) {
    bool hasClasses = treeTasks->Has(node.task);
    if (!hasClasses) findings.unfinished.insert("tree task without a class: " + node.task);
    for (const TreeNode& child : node.children) hasClasses &= FindTasksWithoutClass(child, findings);
    return hasClasses;
}

/// Builds the tree's steps, which finds unknown fields and variables of two types.
void CheckTree(const TreeAsset& tree, ContentFindings& findings) {
    if (!FindTasksWithoutClass(tree.root, findings)) return;
    try {
        TreeVariables variables(tree.variables);
        treeTasks->Make(tree.root, variables);
    } catch (const BadTree& mistake) {
        findings.mistakes.push_back(fmt::format("tree '{}': {}", tree.Name(), mistake.what()));
    }
}

bool IsScreenType(const Type& type) {
    if (&type == &TypeOf<ScreenController>() || &type == &TypeOf<BasePanel>() || &type == &TypeOf<UIWindow>())
        return true;
    return type.base && IsScreenType(type.base());
}

/// The screens that have a class, and those that a scene's manager lists.
std::set<std::string_view> ScreenNames() {
    std::set<std::string_view> names;
    for (const Class& known : classes->All()) {
        const bool isScreen = IsScreenType(*known.type) || EnumFromName<UIId::UIPopupName>(known.name);
        if (isScreen && !classes->IsToolkitType(*known.type)) names.insert(known.name);
    }
    auto addListed = [&](UINameType screen, bool isPopup) {
        const MenuRoutes::Opener* opener = menuRoutes->Find(screen, isPopup);
        if (!opener || !*opener) names.insert(EnumName(screen)); // an opener may show a popup of another name
    };
    for (const FieldEntry* scene = TypeOf<SceneNameType>().entries; scene->name; ++scene) {
        if (!Assets::Has(scene->name)) continue;
        for (BaseUIManager* manager : Assets::Load<SceneObject>(scene->name)->GetAllInChildren<BaseUIManager>(true)) {
            for (UINameType window : manager->listResWindow) addListed(window, false);
            for (UINameType popup : manager->listResPopup) addListed(popup, true);
        }
    }
    return names;
}

/// The paths where layouts for a screen of that name lie.
std::vector<std::string> LayoutsNamed(std::string_view name) {
    std::vector<std::string> paths;
    for (const char* folder : {"UI/Windows", "UI/Popups", "UI/Panels", "UI/Views", "Panels", "Popups"}) {
        if (std::string path = fmt::format("{}/{}", folder, name); Assets::Has(path)) paths.push_back(std::move(path));
    }
    return paths;
}

/// A layout is named like its screen, but its class need not be: `GamePauseWindow` is the screen `PauseGameWindow`.
std::set<std::string_view> ClassesInScreenLayouts() {
    std::set<std::string_view> names;
    for (const FieldEntry* screen = TypeOf<UINameType>().entries; screen->name; ++screen) {
        for (const std::string& path : LayoutsNamed(screen->name)) {
            for (const Component* component : Assets::Load<SceneObject>(path)->Components()) {
                if (const Class* known = classes->Of(*component)) names.insert(known->name);
            }
        }
    }
    return names;
}

void FindUnfinished(ContentFindings& findings) {
    for (const auto& tree : Assets::LoadFolder<TreeAsset>("")) CheckTree(*tree, findings);
    const auto laidOut = ClassesInScreenLayouts();
    for (std::string_view screen : ScreenNames()) {
        if (laidOut.contains(screen) || !LayoutsNamed(screen).empty()) continue;
        findings.unfinished.insert(fmt::format("screen without a layout: {}", screen));
    }
    for (UINameType screen : menuRoutes->ScreensWithEmptyOpener()) {
        findings.unfinished.insert(fmt::format("screen without its opener: {}", EnumName(screen)));
    }
    for (std::string_view hook : UnfilledHooks())
        findings.unfinished.insert(fmt::format("hook that nobody fills: {}", hook));
}

/// A match can't start with a hero or weapon that the arena doesn't know.
void CheckArenaKnowsAll(const ContentDataStorage& storage, ContentFindings& findings) {
    const auto require = [&](const arena::RecordKind& kind, int id) {
        if (!Assets::Has(kind.PathOf(std::to_string(id))))
            findings.mistakes.push_back(fmt::format("the arena has no record for the {} {}", kind.noun, id));
    };
    for (const CharacterData* row : storage.CharacterDatas.Rows()) {
        if (row->CharacterType == CharacterType::Champion) require(arena::records::character, row->CharID);
    }
    for (const EquipmentData* row : storage.EquipmentDataDatas.Rows()) {
        if (row->EquipmentType == EquipmentType::Weapon) require(arena::records::equipment, row->ID);
    }
}

/// Whatever loading complains about is a mistake: unknown fields, broken files.
void LoadContent(ContentDataStorage& storage, ContentFindings& findings) {
    Log::Sink before = Log::SetSink([&](Log::Level level, std::string_view line) {
        if (level >= Log::Level::Warning) findings.mistakes.emplace_back(line);
    });
    try {
        ScriptableDataProvider(storage).Initialize().Result();
        for (const char* folder : {"Models/Figures", "Models/Items", "Models/Props"}) {
            for (const auto& model : Assets::LoadFolder<Model>(folder)) model->GetRig();
        }
        arena::CheckArenaContent(findings);
        CheckArenaKnowsAll(storage, findings);
        FindUnfinished(findings);
    } catch (const std::exception& error) {
        findings.mistakes.emplace_back(error.what());
    }
    Log::SetSink(std::move(before));
}

} // namespace

int CheckContent() {
    App app({.virtualTime = true});
    AddGameClasses(*classes);

    ContentDataStorage storage;
    ContentFindings findings;
    LoadContent(storage, findings);
    CheckRows(storage, findings);
    FindUnusedContent(storage, findings);

    std::size_t rows = 0;
    for (const TableInfo& info : AllTables()) rows += info.kind.table(storage).AllRows().size();
    for (const std::string& line : findings.unfinished) fmt::print("unfinished: {}\n", line);
    for (const std::string& line : findings.mistakes) fmt::print("{}\n", line);
    fmt::print("{} rows, {} mistakes, {} unfinished\n", rows, findings.mistakes.size(), findings.unfinished.size());
    return findings.mistakes.empty() ? 0 : 1;
}

} // namespace game
