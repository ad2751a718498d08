#pragma once
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class ContentDataStorage;

/// The result of checking the content, one line for each finding.
struct ContentFindings {
    std::vector<std::string> mistakes;
    /// What each row names. Rows are written "SpellDatas 19", scripts "script FireBall".
    std::map<std::string, std::set<std::string>> uses;
};

/// Takes down what is wrong with one row, in words that name it.
class RowReport {
public:
    RowReport(ContentDataStorage& storage, std::string rowName, ContentFindings& findings, std::string rowKey = {})
        : storage(storage), rowName(std::move(rowName)), findings(findings), uses(findings.uses[std::move(rowKey)]) {}

    /// For rows that look others up.
    ContentDataStorage& Storage() const { return storage; }
    void Mistake(std::string_view text);
    void Uses(std::string what) { uses.insert(std::move(what)); }
    void NeedsRow(std::string_view field, std::int64_t id, std::string_view table);
    /// A path without folders may also be the name of an icon.
    void NeedsAsset(std::string_view field, std::string_view path);

private:
    ContentDataStorage& storage;
    std::string rowName;
    ContentFindings& findings;
    std::set<std::string>& uses;
};

/// Everything in the loaded rows that play would stumble over: ids without a row, forgotten values, values out of
/// range, labels that scripts miss.
void CheckRows(ContentDataStorage& storage, ContentFindings& findings);

} // namespace game
