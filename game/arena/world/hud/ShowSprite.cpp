#include "game/arena/world/hud/ShowSprite.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Image.h"
#include "game/arena/entities/content/ResourceLoader.h"

namespace arena {

static engine::Task<> LoadSpriteInto(engine::Image& image, std::string label) {
    auto picture = co_await ResourceLoader::LoadSprite(std::move(label));
    if (!picture) co_return;
    image.picture = std::move(picture);
    image.GetObject().SetActive(true);
}

void ShowSprite(engine::Image& image, std::string label) {
    if (!label.empty()) Start(LoadSpriteInto(image, std::move(label)));
}

} // namespace arena
