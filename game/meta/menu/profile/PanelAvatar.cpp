#include "game/meta/menu/profile/PanelAvatar.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Log.h"
#include "engine/data/Numbers.h"
#include "engine/ui/Text.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

const CharacterData* ShownCharacter(int id) {
    const CharacterData* character = ContentManager::Instance()->GetCharacterData(id);
    return character && character->ShowOnUI ? character : nullptr;
}

std::vector<int> SortedRoster() {
    std::vector<int> ids;
    for (const auto& [_, hero] : APIManager::Data().VmListHero->DictCachedHero()) {
        ids.push_back(hero->HeroData->ingame_id);
    }
    std::ranges::sort(ids);
    return ids;
}

void ChooseAvatarTab(Button& tab, bool isChoose) {
    constexpr Color strong = Rgb(0xBD9662), pale = Rgb(0xCBA16F, 0x40), white = Rgb(0xFFFFFF);
    if (auto* icon = tab.GetComponent<Image>()) icon->color = isChoose ? strong : pale;
    if (auto* title = tab.GetInChildren<Text>(true)) title->color = isChoose ? white : strong;
}

} // namespace

void PanelAvatar::OnCreated() {
    btnClose->onClick.Add(this, &PanelAvatar::Close);
    btnOk->onClick.Add(this, [this] { Start(Shown(SelectClickedAsync())); });
    tabZumbo->onClick.Add(this, [this] { ShowTab(true); });
    tabKovex->onClick.Add(this, [this] { ShowTab(false); });
}

void PanelAvatar::Open() {
    APanel::Open();
    InitAvatar();
    ShowTab(true);
}

void PanelAvatar::InitAvatar() {
    for (const auto& cell : std::exchange(avatars, {})) Destroy(&cell->GetObject());
    chooseAvatar = nullptr;

    const auto profile = APIManager::Data().VmMyInfo;
    const auto player = profile->MyInfo();
    const std::vector<int> heroes = SortedRoster();
    if (const auto stored = ParseNumber<int>(player && player->extra_data ? player->extra_data->avatar_code : "")) {
        ShowCurrent(*stored);
    } else if (!heroes.empty() && ShowCurrent(heroes.front())) {
        Start(Logged(profile->UpdateAvatar(CurAvatarId)));
    }

    for (int id : heroes) {
        if (const CharacterData* character = ShownCharacter(id)) AddCell(*character);
    }
    avatars.empty() ? state->ShowEmpty("You have no heroes yet") : state->Hide();
}

bool PanelAvatar::ShowCurrent(int characterId) {
    const CharacterData* character = ShownCharacter(characterId);
    if (!character) return false;
    avatarMain->Init(*character, false, true);
    CurAvatarId = characterId;
    return true;
}

void PanelAvatar::AddCell(const CharacterData& character) {
    Avatar& cell = Instantiate(*avatarPrefab, avatarContainer.Get());
    cell.GetObject().SetActive(true);
    cell.Init(character, character.CharID == CurAvatarId, false);
    cell.OnChoose = [this](Avatar& tapped) { OnAvatarChoose(tapped); };
    avatars.emplace_back(&cell);
}

void PanelAvatar::ShowTab(bool isFirst) {
    contentZumbo->SetActive(isFirst);
    contentKovex->SetActive(!isFirst);
    ChooseAvatarTab(*tabZumbo, isFirst);
    ChooseAvatarTab(*tabKovex, !isFirst);
}

void PanelAvatar::OnAvatarChoose(Avatar& cell) {
    if (chooseAvatar) chooseAvatar->goChoosing->SetActive(false);
    chooseAvatar = &cell;
    cell.goChoosing->SetActive(true);
}

Task<> PanelAvatar::SelectClickedAsync() {
    if (!chooseAvatar || chooseAvatar->isSelected) co_return Log::Info("same select or not select");
    const Ref<Avatar> chosen = chooseAvatar;
    const int characterId = chosen->CharacterData->CharID;
    {
        ApiLoading loading;
        co_await APIManager::Data().VmMyInfo->UpdateAvatar(characterId);
    }
    ShowCurrent(characterId);
    for (const auto& cell : avatars) cell->Init(*cell->CharacterData, cell.Get() == chosen.Get(), false);
    chooseAvatar = nullptr;
}

} // namespace game
