/*
 * Asks fontconfig once for the system's fonts, sorted by closeness to a bold sans-serif, and keeps
 * that list as long as the object lives. Find walks it in order, so the first outline font that
 * has the letter wins.
 */
#include "engine/draw/SystemFonts.h"

#include <fontconfig/fontconfig.h>

namespace engine {

SystemFonts::SystemFonts() {
    FcPattern* wanted = FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, "sans-serif", FC_WEIGHT, FcTypeInteger,
                                       FC_WEIGHT_BOLD, nullptr);
    // FcFontSort expects a pattern that the configuration's rules and the defaults have already
    // completed.
    FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result = FcResultMatch;
    fonts = FcFontSort(nullptr, wanted, FcFalse, nullptr, &result);
    FcPatternDestroy(wanted);
}

SystemFonts::~SystemFonts() {
    if (fonts) FcFontSetDestroy(fonts);
    FcFini();
}

std::optional<SystemFonts::File> SystemFonts::Find(char32_t letter) const {
    // Without a list the loop never runs, and nothing is found.
    for (int i = 0; fonts && i < fonts->nfont; ++i) {
        const FcPattern* font = fonts->fonts[i];
        FcCharSet* letters = nullptr;
        FcBool hasOutlines = FcFalse;
        FcChar8* path = nullptr;
        int index = 0;
        FcPatternGetCharSet(font, FC_CHARSET, 0, &letters);
        FcPatternGetBool(font, FC_OUTLINE, 0, &hasOutlines);
        if (!letters || !hasOutlines || !FcCharSetHasChar(letters, letter)) continue;
        if (FcPatternGetString(font, FC_FILE, 0, &path) != FcResultMatch) continue;
        FcPatternGetInteger(font, FC_INDEX, 0, &index);
        // An index of 0x20001 gives face 1.
        return File{reinterpret_cast<const char*>(path), index & 0xFFFF}; // above it stand variants of the face
    }
    return std::nullopt;
}

} // namespace engine
