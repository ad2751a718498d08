#pragma once
#include "engine/core/App.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/CsvDataProvider.h"

/// What `--check-content` says about one row beyond its fields, without the row's name.
template <class Row>
std::string MistakesOf(const Row& row, game::ContentDataStorage& storage) {
    game::ContentFindings findings;
    game::RowReport report(storage, "Row", findings);
    row.Check(report);
    return fmt::format("{}", fmt::join(findings.mistakes, "\n"));
}

/// The same beside empty tables.
template <class Row>
std::string MistakesOf(const Row& row) {
    engine::App app{{.virtualTime = true}};
    game::ContentDataStorage storage;
    return MistakesOf(row, storage);
}

/// The first row of a text table.
template <class Row>
Row ReadRow(std::string_view text) {
    auto rows = game::ReadCsvRows(text, engine::TypeOf<Row>(), [] { return std::shared_ptr<void>(new Row); });
    return *static_cast<Row*>(rows.at(0).get());
}
