#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace game {

class ContentDataStorage;

/// Takes down what is wrong with one row, in words that name it.
class RowReport {
public:
    RowReport(ContentDataStorage& storage, std::string rowName, std::vector<std::string>& mistakes)
        : storage(storage), rowName(std::move(rowName)), mistakes(mistakes) {}

    /// For rows that look others up.
    ContentDataStorage& Storage() const { return storage; }
    void Mistake(std::string_view text);
    void NeedsRow(std::string_view field, std::int64_t id, std::string_view table);
    /// A path without folders may also be the name of an icon.
    void NeedsAsset(std::string_view field, std::string_view path);

private:
    ContentDataStorage& storage;
    std::string rowName;
    std::vector<std::string>& mistakes;
};

/// Everything in the loaded rows that play would stumble over: ids without a row, forgotten values, values out of
/// range, labels that scripts miss. One line each.
std::vector<std::string> FindContentMistakes(ContentDataStorage& storage);

/// Loads all content and prints what is wrong with it; returns the exit code of `--check-content`.
int CheckContent();

} // namespace game
