#include "tests/Sources.h"

#include <cctype>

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

bool IsIdentifier(std::string_view word) {
    return std::isalpha(static_cast<unsigned char>(word[0]));
}

/// The name of the function or variable that is declared; empty for everything else.
std::string DeclaredName(const Declaration& words) {
    if (words.size() < 2 || !IsIdentifier(words[0]) || IsAnyOf(words[0], {"class", "struct", "enum", "using"}))
        return {};
    std::size_t end = 0;
    for (int angles = 0; end < words.size() && (angles > 0 || !IsAnyOf(words[end], {"(", "=", "["})); ++end) {
        if (IsAnyOf(words[end], {"namespace", "operator"})) return {};
        angles += (words[end] == "<") - (words[end] == ">");
    }
    const bool isNamed = end >= 2 && IsIdentifier(words[end - 1]) && words[end - 2] != ":";
    return isNamed ? std::string(words[end - 1]) : "";
}

/// Something that a file declares outside of functions and classes.
struct Name {
    std::string name; // with its named namespaces
    bool isType = false;
    bool isFileLocal = false;
};

std::vector<Name> NamesIn(std::string_view text) {
    constexpr std::string_view body = "{"; // the scope of a function, class or initialiser; "" is an unnamed namespace
    std::vector<Name> names;
    std::vector<std::string> scopes;
    Words words(text);
    Declaration declaration;
    for (std::string_view word = words.Next(); !word.empty(); word = words.Next()) {
        if (!IsAnyOf(word, {"{", "}", ";"})) {
            declaration.push_back(word);
            continue;
        }
        if (word != "}" && std::ranges::count(scopes, body) == 0) {
            const std::string type = word == "{" ? DefinedType(declaration) : "";
            const std::string name = type.empty() ? DeclaredName(declaration) : type;
            const bool isFileLocal = std::ranges::count(scopes, "") + std::ranges::count(declaration, "static") > 0;
            if (!name.empty())
                names.push_back({fmt::format("{}{}", fmt::join(scopes, ""), name), !type.empty(), isFileLocal});
        }
        if (word == "}" && !scopes.empty()) scopes.pop_back();
        if (word == "{") {
            auto space = std::ranges::find(declaration, "namespace");
            scopes.emplace_back(space == declaration.end() ? body : "");
            if (declaration.end() - space > 1)
                scopes.back() = fmt::format("{}::", fmt::join(space + 1, declaration.end(), ""));
        }
        declaration.clear();
    }
    return names;
}

// The linker quietly keeps the functions of only one of two types that share a name: the other's objects then run code
// that was made for a different layout.
TEST(Code, NoTwoTypesShareANameAndNamespace) {
    std::map<std::string, std::set<std::string>> filesByType;
    for (const auto& [file, text] : SourcesBelow({"engine", "game", "localserver", "tests", "bench"})) {
        for (const Name& found : NamesIn(text)) {
            if (found.isType && !found.isFileLocal) filesByType[found.name].insert(file);
        }
    }
    EXPECT_TRUE(filesByType.contains("engine::App"));
    for (const auto& [type, files] : filesByType) {
        EXPECT_EQ(files.size(), 1) << type << " is defined in " << fmt::format("{}", fmt::join(files, " and "));
    }
}

// The release build compiles the sources of a folder as one; see CMakeLists.txt.
TEST(Code, FileLocalNamesAreUniqueInTheirFolder) {
    std::map<std::string, std::set<std::string>> filesByName;
    for (const auto& [file, text] : SourcesBelow({"engine", "game", "localserver"})) {
        for (const Name& found : NamesIn(text)) {
            if (found.isFileLocal) filesByName[file.substr(0, file.rfind('/') + 1) + found.name].insert(file);
        }
    }
    EXPECT_TRUE(filesByName.contains("game/flow/game::AddFlowClasses"));
    for (const auto& [name, files] : filesByName) {
        if (files.size() > 1) ADD_FAILURE() << fmt::format("Rename one: {} is in {}", name, fmt::join(files, " and "));
    }
}

} // namespace
