#include "game/flow/CheckContent.h"

#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/ScriptableDataProvider.h"
#include "game/content/TableInfo.h"
#include "game/flow/GameClasses.h"

using namespace engine;

namespace game {
namespace {

/// Whatever loading complains about is a mistake: unknown fields, broken files.
void LoadRows(ContentDataStorage& storage, ContentFindings& findings) {
    Log::Sink before = Log::SetSink([&](Log::Level level, std::string_view line) {
        if (level >= Log::Level::Warning) findings.mistakes.emplace_back(line);
    });
    try {
        ScriptableDataProvider(storage).Initialize().Result();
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
    LoadRows(storage, findings);
    CheckRows(storage, findings);

    std::size_t rows = 0;
    for (const TableInfo& info : AllTables()) rows += info.kind.table(storage).AllRows().size();
    for (const std::string& line : findings.unfinished) fmt::print("unfinished: {}\n", line);
    for (const std::string& line : findings.mistakes) fmt::print("{}\n", line);
    fmt::print("{} rows, {} mistakes, {} unfinished\n", rows, findings.mistakes.size(), findings.unfinished.size());
    return findings.mistakes.empty() ? 0 : 1;
}

} // namespace game
