#pragma once
#include <memory>
#include <optional>
#include <string>

struct _FcFontSet;

namespace engine {

/// The fonts that the player's system has, for letters that ours lack: names from all over the world. They are looked
/// up when the first such letter is shown.
class SystemFonts {
public:
    SystemFonts();
    ~SystemFonts();

    struct File {
        std::string path;
        int face = 0; // a file may hold several
    };
    /// The one with this letter that the system likes best beside our own.
    std::optional<File> Find(char32_t letter) const;

private:
    _FcFontSet* fonts = nullptr;
};

} // namespace engine
