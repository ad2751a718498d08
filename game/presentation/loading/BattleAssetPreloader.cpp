#include "game/presentation/loading/BattleAssetPreloader.h"

#include "engine/sound/SoundClip.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/ProjectileData.h"
#include "game/content/rows/SfxData.h"
#include "game/content/rows/VfxData.h"
#include "game/presentation/loading/GraphicLoader.h"
#include "game/presentation/sounds/SfxManager.h"

namespace game {

void BattleAssetPreloader::OnStarted() {
    const ContentDataStorage& content = ContentManager::Instance()->Storage;
    const GraphicLoader& graphics = GraphicLoader::Instance();
    for (const ProjectileData* shot : content.ProjectileDatas.Rows()) {
        graphics.projectileModelLoaderHelper->Load(shot->GetModelName());
    }
    for (const VfxData* effect : content.VfxDatas.Rows()) graphics.vfxLoaderHelper->Load(effect->GetModelName());
    for (const SfxData* sound : content.SfxDatas.Rows()) SfxManager::Instance().LoadAudioClip(*sound);
}

} // namespace game
