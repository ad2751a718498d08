#include "game/flow/LayoutCheck.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/core/Paths.h"
#include "engine/draw/Fonts.h"
#include "engine/ui/Image.h"
#include "game/content/ContentCheck.h"

using namespace engine;

namespace game {
namespace {

constexpr std::string_view pictureFolder = "Atlas/"; // whatever begins with it is a picture, whoever shows it

void AddPictures(const Type& type, const void* value, std::set<std::string>& pictures) {
    if (type.kind == TypeKind::Text) {
        const auto& text = *static_cast<const std::string*>(value);
        if (text.starts_with(pictureFolder)) pictures.insert(text);
    } else if (type.kind == TypeKind::Record) {
        for (const Field& field : type.Fields()) AddPictures(*field.type, field.In(value), pictures);
    } else if (type.kind == TypeKind::List) {
        for (std::size_t i = 0; i < type.list->count(value); ++i) {
            AddPictures(type.element(), type.list->at(const_cast<void*>(value), i), pictures);
        }
    }
}

bool CanBeShown(const std::string& picture) {
    const bool isIcon = picture.find('/') == std::string::npos && Fonts::Shared().HasIcon(picture);
    return isIcon || Assets::Has(picture);
}

} // namespace

void CheckPictures(const std::string& layout, ContentFindings& findings) {
    const Ref<SceneObject> screen = Assets::Load<SceneObject>(layout);
    if (!screen) return;
    std::set<std::string> pictures;
    for (const Component* part : screen->GetAllInChildren<Component>(true)) {
        if (const Class* known = classes->Of(*part))
            AddPictures(*known->type, dynamic_cast<const void*>(part), pictures);
        const auto* image = dynamic_cast<const Image*>(part);
        if (image && !image->sprite.empty()) pictures.insert(image->sprite);
    }
    for (const std::string& picture : pictures) {
        if (CanBeShown(picture)) continue;
        findings.mistakes.push_back(fmt::format("layout {}: there is no picture '{}'", layout, picture));
    }
}

void CheckPictures(ContentFindings& findings) {
    const std::filesystem::path folder = Paths::Assets() / "layouts";
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() != ".json") continue;
        CheckPictures(file.path().lexically_relative(folder).replace_extension().generic_string(), findings);
    }
}

} // namespace game
