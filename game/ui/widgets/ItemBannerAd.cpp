/*
 * Asks for a banner each time it is enabled, and shows the default image if none came.
 */
#include "game/ui/widgets/ItemBannerAd.h"

#include "engine/core/SceneObject.h"
#include "engine/draw/Picture.h"
#include "engine/services/Services.h"

namespace game {

engine::Task<> ItemBannerAd::Load() {
    imageAd->picture = co_await engine::services->ads.LoadBanner();
    imageAdDefault->GetObject().SetActive(!imageAd->picture);
}

} // namespace game
