#include "game/content/ContentCheck.h"

#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/data/Values.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/ScriptLabels.h"
#include "game/content/ScriptableDataProvider.h"
#include "game/content/TableInfo.h"

using namespace engine;

namespace game {
namespace {

constexpr std::int64_t noId = -1;

/// Calls `visit(part)` for each part of a text between single characters.
template <class Visit>
void ForEachPart(std::string_view text, char between, Visit visit) {
    while (!text.empty()) {
        std::size_t end = text.find(between);
        visit(text.substr(0, end));
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
    }
}

bool IsZeroOrEmpty(const Type& type, const void* value) {
    switch (type.kind) {
    case TypeKind::Bool:
        return !*static_cast<const bool*>(value);
    case TypeKind::Integer:
    case TypeKind::Enum:
        return GetInteger(type, value) == 0;
    case TypeKind::Real:
        return ValueText(type, value) == "0";
    default:
        return IsEmptyValue(type, value);
    }
}

double NumberIn(const Type& type, const void* value) {
    if (type.kind != TypeKind::Real) return static_cast<double>(GetInteger(type, value));
    return type.size == sizeof(float) ? *static_cast<const float*>(value) : *static_cast<const double*>(value);
}

/// The labels of a list of labelled values.
std::vector<std::string> LabelsIn(const Type& list, const void* values) {
    std::vector<std::string> labels;
    const Field* label = list.element().Fields().Find("label");
    for (std::size_t i = 0; i < list.list->count(values); i++) {
        const void* entry = list.list->at(const_cast<void*>(values), i);
        labels.push_back(*static_cast<const std::string*>(label->In(entry)));
    }
    return labels;
}

/// Goes through the checks of one row.
class RowChecker {
public:
    RowChecker(const Type& type, const void* row, RowReport& report) : type(type), row(row), report(report) {}

    void Run(const FieldCheck& check) {
        if (!check.when.empty() && IsZeroOrEmpty(*FieldOf(type, check.when).type, FieldOf(type, check.when).In(row))) {
            return;
        }
        ForEachPart(check.fields, ' ', [&](std::string_view path) { Walk(check, type, row, path, path); });
    }

private:
    static const Field& FieldOf(const Type& record, std::string_view name) {
        const Field* field = record.Fields().Find(name);
        if (!field) throw std::logic_error(fmt::format("a check names {}.{}, which doesn't exist", record.name, name));
        return *field;
    }

    /// Finds the field behind a path, in each record of a list.
    void Walk(const FieldCheck& check, const Type& record, const void* value, std::string_view path,
              std::string_view rest) {
        std::size_t point = rest.find('.');
        const Field& field = FieldOf(record, rest.substr(0, point));
        if (point == rest.npos) return CheckField(check, path, *field.type, field.In(value));
        ForEachItem(*field.type, field.In(value), [&](const Type& itemType, const void* item) {
            Walk(check, itemType, item, path, rest.substr(point + 1));
        });
    }

    template <class Visit>
    static void ForEachItem(const Type& valueType, const void* value, Visit visit) {
        if (valueType.kind != TypeKind::List) return visit(valueType, value);
        for (std::size_t i = 0; i < valueType.list->count(value); i++) {
            visit(valueType.element(), valueType.list->at(const_cast<void*>(value), i));
        }
    }

    void CheckField(const FieldCheck& check, std::string_view name, const Type& fieldType, const void* value) {
        if (check.needed && IsZeroOrEmpty(fieldType, value)) {
            report.Mistake(
                fmt::format("{} is {}; was it forgotten?", name, IsEmptyValue(fieldType, value) ? "empty" : "0"));
            return;
        }
        if (!check.pairsWith.empty()) CheckPair(check, name, fieldType, value);
        if (!check.labelsIn.empty()) CheckLabels(check, fieldType, value);
        if (!check.linksTo.empty() || check.min > -HUGE_VAL || check.max < HUGE_VAL) {
            ForEachItem(fieldType, value, [&](const Type& itemType, const void* item) {
                if (!check.linksTo.empty()) return CheckLink(check, name, GetInteger(itemType, item));
                double number = NumberIn(itemType, item);
                if (number < check.min) report.Mistake(fmt::format("{} is {}, below {}", name, number, check.min));
                if (number > check.max) report.Mistake(fmt::format("{} is {}, above {}", name, number, check.max));
            });
        }
    }

    void CheckLink(const FieldCheck& check, std::string_view name, std::int64_t id) {
        if (id == noId || (id == 0 && check.zeroIsNone)) return;
        const TableInfo* target = FindTable(check.linksTo);
        if (!target) throw std::logic_error(fmt::format("a check links to {}, which is no table", check.linksTo));
        if (target->kind.table(report.Storage()).Has(id)) return;
        std::string_view hint = id == 0 ? " (forgotten? -1 names none)" : "";
        report.Mistake(fmt::format("{} names {}, which {} doesn't have{}", name, id, check.linksTo, hint));
    }

    void CheckPair(const FieldCheck& check, std::string_view name, const Type& list, const void* values) {
        const Field& other = FieldOf(type, check.pairsWith);
        std::size_t count = list.list->count(values);
        std::size_t otherCount = other.type->list->count(other.In(row));
        if (count == otherCount) return;
        report.Mistake(fmt::format("{} has {} entries and {} has {}", name, count, check.pairsWith, otherCount));
    }

    void CheckLabels(const FieldCheck& check, const Type& text, const void* value) {
        const Field& list = FieldOf(type, check.labelsIn);
        std::vector<std::string> present = LabelsIn(*list.type, list.In(row));
        std::string script = ValueText(text, value);
        for (std::string_view label : LabelsOfScript(script)) {
            if (std::ranges::find(present, label) != present.end()) continue;
            report.Mistake(
                fmt::format("{} reads the label '{}', which {} doesn't have", script, label, check.labelsIn));
        }
    }

    const Type& type;
    const void* row;
    RowReport& report;
};

/// "ProjectileDatas 26 (Frost ball)"
std::string NameOf(const TableInfo& info, const void* row) {
    const Type& type = info.kind.row();
    auto text = [&](std::string_view field) {
        return ValueText(*type.Fields().Find(field)->type, type.Fields().Find(field)->In(row));
    };
    std::string name = fmt::format("{} {}", info.name, text(info.key));
    if (!info.innerKey.empty()) name += fmt::format(", {} {}", info.innerKey, text(info.innerKey));
    for (const Field& field : type.Fields()) {
        if (!field.name.ends_with("Name") || field.type->kind != TypeKind::Text) continue;
        return IsEmptyValue(*field.type, field.In(row)) ? name : fmt::format("{} ({})", name, text(field.name));
    }
    return name;
}

void CheckTable(const TableInfo& info, ContentDataStorage& storage, std::vector<std::string>& mistakes) {
    for (const void* row : info.kind.table(storage).AllRows()) {
        RowReport report(storage, NameOf(info, row), mistakes);
        for (const FieldCheck& check : info.kind.checks) RowChecker(info.kind.row(), row, report).Run(check);
        if (info.kind.check) info.kind.check(row, report);
    }
}

} // namespace

void RowReport::Mistake(std::string_view text) {
    mistakes.push_back(fmt::format("{}: {}", rowName, text));
}

std::vector<std::string> FindContentMistakes(ContentDataStorage& storage) {
    std::vector<std::string> mistakes;
    for (const TableInfo& info : AllTables()) CheckTable(info, storage, mistakes);
    return mistakes;
}

int CheckContent() {
    App app({.virtualTime = true});
    AddContentClasses(Classes::Current());

    // What loading itself complains about: unknown fields, broken files.
    std::vector<std::string> mistakes;
    Log::Sink before = Log::SetSink([&](Log::Level level, std::string_view line) {
        if (level >= Log::Level::Warning) mistakes.emplace_back(line);
    });
    ContentDataStorage storage;
    ScriptableDataProvider provider(storage);
    try {
        provider.Initialize().Result();
    } catch (const std::exception& error) {
        mistakes.emplace_back(error.what());
    }
    Log::SetSink(std::move(before));

    std::size_t rows = 0;
    for (const TableInfo& info : AllTables()) rows += info.kind.table(storage).AllRows().size();
    std::ranges::move(FindContentMistakes(storage), std::back_inserter(mistakes));
    for (const std::string& mistake : mistakes) fmt::print("{}\n", mistake);
    fmt::print("{} rows, {} mistakes\n", rows, mistakes.size());
    return mistakes.empty() ? 0 : 1;
}

} // namespace game
