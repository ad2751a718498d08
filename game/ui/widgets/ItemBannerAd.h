#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Image.h"

namespace game {

/// An advert within a screen, or a picture of our own while there is none.
class ItemBannerAd final : public engine::Component {
public:
    engine::Ref<engine::RawPicture> imageAd;
    engine::Ref<engine::Image> imageAdDefault;
    REFLECT(ItemBannerAd, imageAd, imageAdDefault)

    void OnEnabled() override { Start(Load()); }

private:
    engine::Task<> Load();
};

} // namespace game
