#include "game/flow/CheckContent.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/models/Model.h"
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
#include "game/flow/LayoutCheck.h"
#include "game/flow/TextCheck.h"
#include "game/flow/UnusedContent.h"
#include "game/ui/UIId.h"
#include "game/ui/windows/BaseUIManager.h"

using namespace engine;

namespace game {
namespace {

/// Their openers (`menuRoutes`) show a popup of another name.
constexpr UINameType shownAsPopups[]{UINameType::GoldPackPanel, UINameType::EquipPackPanel, UINameType::Day7PackPanel,
                                     UINameType::EnergyPurchaseWindow, UINameType::SpecialOfferWindow};

/// Builds the tree's steps, which finds tasks without a class, unknown fields and variables of two types.
void CheckTree(const TreeAsset& tree, ContentFindings& findings) {
    try {
        TreeVariables variables(tree.variables);
        treeTasks->Make(tree.root, variables);
    } catch (const BadTree& mistake) {
        findings.mistakes.push_back(fmt::format("tree '{}': {}", tree.Name(), mistake.what()));
    }
}

/// Every screen that can be asked for by name needs a layout.
void CheckScreens(ContentFindings& findings) {
    const auto needLayout = [&](const std::string& path) {
        if (!Assets::Has(path)) findings.mistakes.push_back(fmt::format("there is no layout {}", path));
    };
    for (const FieldEntry* popup = TypeOf<UIId::UIPopupName>().entries; popup->name; ++popup) {
        if (popup->place != static_cast<int>(UIId::UIPopupName::None))
            needLayout(fmt::format("Popups/{}", popup->name));
    }
    const auto needScreen = [&](UINameType screen, bool isWindow) {
        if (std::ranges::count(shownAsPopups, screen) == 0) needLayout(BaseUIManager::LayoutOf(screen, isWindow));
    };
    for (const FieldEntry* scene = TypeOf<SceneNameType>().entries; scene->name; ++scene) {
        if (!Assets::Has(scene->name)) continue;
        for (BaseUIManager* manager : Assets::Load<SceneObject>(scene->name)->GetAllInChildren<BaseUIManager>(true)) {
            for (UINameType window : manager->listResWindow) needScreen(window, true);
            for (UINameType popup : manager->listResPopup) needScreen(popup, false);
        }
    }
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

/// Whatever loading complains about is a mistake: unknown fields, broken files. False when it ended early.
bool LoadContent(ContentDataStorage& storage, ContentFindings& findings) {
    Log::Sink before = Log::SetSink([&](Log::Level level, std::string_view line) {
        if (level >= Log::Level::Warning) findings.mistakes.emplace_back(line);
    });
    bool isComplete = false;
    try {
        ScriptableDataProvider(storage).Initialize().Result();
        for (const char* folder : {"Models/Figures", "Models/Items", "Models/Props"}) {
            for (const auto& model : Assets::LoadFolder<Model>(folder)) model->GetRig();
        }
        arena::CheckArenaContent(findings);
        CheckArenaKnowsAll(storage, findings);
        for (const auto& tree : Assets::LoadFolder<TreeAsset>("")) CheckTree(*tree, findings);
        CheckScreens(findings);
        CheckPictures(findings);
        CheckTexts(findings);
        isComplete = true;
    } catch (const std::exception& error) {
        findings.mistakes.emplace_back(error.what());
    }
    Log::SetSink(std::move(before));
    return isComplete;
}

} // namespace

int CheckContent() {
    App app({.virtualTime = true});
    AddGameClasses(*classes);

    ContentDataStorage storage;
    ContentFindings findings;
    // After a failed load, every row that it never reached would be named as missing.
    if (LoadContent(storage, findings)) {
        CheckRows(storage, findings);
        FindUnusedContent(storage, findings);
    }
    for (std::string_view hook : UnfilledHooks()) findings.mistakes.push_back(fmt::format("nobody fills {}", hook));

    std::size_t rows = 0;
    for (const TableInfo& info : AllTables()) rows += info.kind.table(storage).AllRows().size();
    for (const std::string& line : findings.mistakes) fmt::print("{}\n", line);
    fmt::print("{} rows, {} mistakes\n", rows, findings.mistakes.size());
    return findings.mistakes.empty() ? 0 : 1;
}

} // namespace game
