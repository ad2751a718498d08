/*
 * Goes through the JSON files of three asset folders and adds a line to the findings for each
 * mistake in wording. Each file is searched for a curly apostrophe; layouts and texts are also
 * parsed and walked part by part, where button labels and sentences are judged. One `TextCheck`
 * serves the whole walk, because its memory of sentences is what reveals a copy in another file.
 */
#include "game/flow/TextCheck.h"

#include "engine/core/Paths.h"
#include "engine/data/Json.h"
#include "engine/device/Files.h"
#include "game/content/ContentCheck.h"
#include "game/ui/lookups/Localization.h"

#include <algorithm>
#include <array>

using namespace engine;

namespace game {
namespace {

constexpr std::array<std::string_view, 4> namesOnButtons{"Kovex ID", "NFT", "Terms of Service", "Privacy Policy"};
/// They lead into the game.
constexpr std::array<std::string_view, 4> loudButtons{"BATTLE", "PLAY", "PLAY AS GUEST", "TAP TO PLAY"};

// Names are blanked out before capitals are sought, each at its first place only: "Buy NFT"
// becomes "Buy -" and passes, while "Buy Now" fails at the N. The first letter is free, and the
// test for empty text keeps `begin() + 1` within the string.
bool IsWrittenAsButton(std::string text) {
    if (text.empty() || std::ranges::count(loudButtons, text) > 0) return true;
    for (std::string_view name : namesOnButtons) {
        if (const std::size_t place = text.find(name); place != text.npos) text.replace(place, name.size(), "-");
    }
    return std::none_of(text.begin() + 1, text.end(), [](char letter) { return letter >= 'A' && letter <= 'Z'; });
}

} // namespace

void TextCheck::CheckFile(const std::string& path, const std::string& text) {
    if (const std::size_t place = text.find("’"); place != text.npos) {
        // Lines count from 1, so the line breaks before the apostrophe are one short. Only the
        // first apostrophe of a file is reported.
        const auto line = std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(place), '\n') + 1;
        findings.mistakes.push_back(fmt::format("{}: there is a curly apostrophe in line {}", path, line));
    }
    if (path.starts_with("layouts/") || path.starts_with("content/Texts/")) CheckScreen(path, Json::Parse(text), false);
}

void TextCheck::CheckScreen(const std::string& path, const Json& part, bool isInButton) {
    if (part.IsList()) {
        for (const Json& item : part.Items()) CheckScreen(path, item, isInButton);
    }
    if (!part.IsObject()) return;
    // Once true, this holds for all that is nested below, so a label deep inside a button is still
    // judged as one.
    isInButton = isInButton || part["name"].Text().starts_with("btn") || !part["Button"].IsAbsent();
    for (const auto& [key, value] : part.Fields()) {
        if (key == "LocalizedText") Localization::Get(value["key"].Text()); // logs an unknown key
        if (value.GetKind() == Json::Kind::Text) CheckSentence(path, value.Text());
        if (key == "text" && isInButton && !IsWrittenAsButton(value.Text()))
            findings.mistakes.push_back(fmt::format("{}: '{}' has capital letters inside", path, value.Text()));
        CheckScreen(path, value, isInButton);
    }
}

void TextCheck::CheckSentence(const std::string& path, const std::string& text) {
    // A single word such as "Loading." may repeat; a full stop and a space make a sentence.
    if (!text.ends_with('.') || text.find(' ') == text.npos) return;
    // `emplace` keeps the first file, so a third copy is also reported against that one.
    const auto [first, isNew] = sentences.emplace(text, path);
    if (!isNew) findings.mistakes.push_back(fmt::format("{}: '{}' stands in {}, too", path, text, first->second));
}

void CheckTexts(ContentFindings& findings) {
    TextCheck check(findings);
    for (const char* folder : {"layouts", "content", "localserver"}) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(Paths::Assets() / folder)) {
            if (entry.path().extension() != ".json") continue;
            check.CheckFile(entry.path().lexically_relative(Paths::Assets()).generic_string(),
                            ReadFile(entry.path()).value_or(""));
        }
    }
}

} // namespace game
