/*
 * Fills one cell with a character and hands the cell itself to `OnChoose` when it is tapped.
 */
#include "game/widgets/profile/Avatar.h"

#include "game/content/rows/CharacterData.h"
#include "game/ui/lookups/ControllerSprite.h"

namespace game {

void Avatar::OnCreated() {
    btnChoose->onClick.Add(this, [this] {
        if (OnChoose) OnChoose(*this);
    });
}

void Avatar::Init(const game::CharacterData& character, bool isSelect, bool isMain) {
    // Only the address is kept, so the row has to outlive its use here.
    CharacterData = &character;
    isSelected = isSelect;
    imgIcon->sprite = ControllerSprite::Get(character.GetAvatarName(false));
    goChoosing->SetActive(false);
    goNotify->SetActive(false);
    goSelected->SetActive(isSelect && !isMain);
}

} // namespace game
