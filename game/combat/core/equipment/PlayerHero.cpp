#include "game/combat/core/equipment/PlayerHero.h"

#include "game/backend/core/APIManager.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/HeroModelHelper.h"
#include "game/session/ListHeroViewModel.h"

namespace game {

std::shared_ptr<HeroDataModel> PlayerHero::Selected() {
    const ListHeroViewModel::Hero hero = APIManager::Data().VmListHero->SelectedHero();
    return hero ? hero->HeroData : nullptr;
}

std::shared_ptr<HeroDataModel> PlayerHero::GearWearer() {
    if (TutorialSystem::Instance().IsCompleteTut(E_Tutorial::Tutorial2)) return Selected();
    auto tutorialHero = APIManager::Data().VmListHero->GetHero(HeroModelHelper::tutorialHero);
    return tutorialHero ? tutorialHero : Selected();
}

} // namespace game
