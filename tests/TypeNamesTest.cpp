#include "engine/core/Paths.h"
#include "engine/device/Files.h"

#include <cctype>
#include <filesystem>

namespace {

/// Cuts C++ text into words and single signs; leaves out comments, literals and preprocessor lines.
class Words {
public:
    explicit Words(std::string_view text) : text(text) {}

    /// Empty at the end.
    std::string_view Next() {
        while (at < text.size()) {
            std::size_t start = at;
            if (std::isspace(static_cast<unsigned char>(text[at]))) {
                ++at;
            } else if (text[at] == '#') {
                SkipDirective();
            } else if (Rest().starts_with("//")) {
                SkipBehind("\n");
            } else if (Rest().starts_with("/*")) {
                SkipBehind("*/");
            } else if (Rest().starts_with("R\"")) {
                at += 2;
                std::string_view mark = Rest().substr(0, Rest().find('('));
                SkipBehind(")" + std::string(mark) + "\"");
            } else if (text[at] == '"' || text[at] == '\'') {
                SkipLiteral();
            } else if (!IsInWord(text[at])) {
                return text.substr(at++, 1);
            } else {
                // 1'000 is one word.
                while (at < text.size() && (IsInWord(text[at]) || (text[at] == '\'' && IsDigit(text[start])))) ++at;
                return text.substr(start, at - start);
            }
        }
        return {};
    }

private:
    static bool IsDigit(char c) { return c >= '0' && c <= '9'; }
    static bool IsInWord(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }
    std::string_view Rest() const { return text.substr(at); }

    void SkipBehind(std::string_view end) {
        std::size_t found = text.find(end, at);
        at = found == text.npos ? text.size() : found + end.size();
    }
    void SkipDirective() {
        do {
            SkipBehind("\n");
        } while (at > 1 && text[at - 2] == '\\' && at < text.size());
    }
    void SkipLiteral() {
        char quote = text[at++];
        while (at < text.size() && text[at] != quote) at += text[at] == '\\' ? 2 : 1;
        ++at;
    }

    std::string_view text;
    std::size_t at = 0;
};

using Declaration = std::vector<std::string_view>;

bool IsAnyOf(std::string_view word, std::initializer_list<std::string_view> words) {
    return std::find(words.begin(), words.end(), word) != words.end();
}

/// The name of the class or enumeration whose body begins behind the declaration; empty for everything else.
std::string DefinedType(const Declaration& words) {
    int brackets = 0;
    bool isType = false;
    for (std::size_t i = 0; i < words.size(); ++i) {
        if (IsAnyOf(words[i], {"(", "<", "["})) ++brackets;
        if (IsAnyOf(words[i], {")", ">", "]"})) {
            --brackets;
        } else if (brackets > 0) {
            continue;
        } else if (IsAnyOf(words[i], {"class", "struct", "union", "enum"})) {
            isType = true;
        } else if (isType) {
            std::string name(words[i]);
            // A class that is defined outside of the one that it belongs to.
            for (; i + 3 < words.size() && words[i + 1] == ":" && words[i + 2] == ":"; i += 3) {
                name += fmt::format("::{}", words[i + 3]);
            }
            bool isSpecialisation = i + 1 < words.size() && words[i + 1] == "<";
            return isSpecialisation || name == ":" ? "" : name;
        }
    }
    return {};
}

/// Calls `visit` with the full name of each type that other files could define a second time.
template <class Visit>
void ForEachSharedType(std::string_view text, Visit&& visit) {
    constexpr std::string_view hidden = "{"; // within a function, a class or an unnamed namespace
    std::vector<std::string> scopes;
    Words words(text);
    Declaration declaration;
    for (std::string_view word = words.Next(); !word.empty(); word = words.Next()) {
        if (word == "}" && !scopes.empty()) scopes.pop_back();
        if (word == "{") {
            bool isHidden = std::find(scopes.begin(), scopes.end(), hidden) != scopes.end();
            std::string type = DefinedType(declaration);
            if (!isHidden && !type.empty()) visit(fmt::format("{}{}", fmt::join(scopes, ""), type));

            auto space = std::find(declaration.begin(), declaration.end(), "namespace");
            bool isNamed = space != declaration.end() && space + 1 != declaration.end();
            scopes.push_back(isNamed ? fmt::format("{}::", fmt::join(space + 1, declaration.end(), ""))
                                     : std::string(hidden));
        }
        if (word == "{" || word == "}" || word == ";") {
            declaration.clear();
        } else {
            declaration.push_back(word);
        }
    }
}

// The linker quietly keeps the functions of only one of two types that share a name: the other's objects then run code
// that was made for a different layout.
TEST(Code, NoTwoTypesShareANameAndNamespace) {
    std::map<std::string, std::set<std::string>> filesByType;
    const std::filesystem::path root = engine::Paths::Assets().parent_path();
    for (const char* folder : {"engine", "game", "localserver", "tests", "bench"}) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root / folder)) {
            if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
            std::string file = entry.path().lexically_relative(root);
            ForEachSharedType(engine::ReadFile(entry.path()).value(),
                              [&](std::string type) { filesByType[std::move(type)].insert(file); });
        }
    }
    EXPECT_TRUE(filesByType.contains("engine::App"));
    for (const auto& [type, files] : filesByType) {
        EXPECT_EQ(files.size(), 1) << type << " is defined in " << fmt::format("{}", fmt::join(files, " and "));
    }
}

} // namespace
