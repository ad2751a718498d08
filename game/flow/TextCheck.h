#pragma once
#include <map>
#include <string>

namespace engine {
class Json;
}

namespace game {

struct ContentFindings;

/// Holds what players read to one way of writing: straight apostrophes, buttons without capital letters inside, and no
/// sentence of the screens in two places, where its copies would drift apart. Such a sentence belongs in
/// `assets/content/Texts`, from where a `LocalizedText` takes it.
class TextCheck {
public:
    explicit TextCheck(ContentFindings& findings) : findings(findings) {}

    /// The path tells what the file is, such as "layouts/Parts/Card.json".
    void CheckFile(const std::string& path, const std::string& text);

private:
    void CheckScreen(const std::string& path, const engine::Json& part, bool isInButton);
    void CheckSentence(const std::string& path, const std::string& text);

    ContentFindings& findings;
    std::map<std::string, std::string> sentences; // and the file in which each stands
};

/// The same for all that ships with the game.
void CheckTexts(ContentFindings& findings);

} // namespace game
