/*
 * Shows one player's texts, rank, avatar and character, and saves the introduction when editing
 * ends. Both ways of showing a player pass through ShowTexts, which counts the showing and
 * remembers the text to fall back on. SaveDescription compares that count before and after its
 * wait to learn whether the field still belongs to the same player.
 */
#include "game/meta/events/rankings/UserInfoViewPanel.h"

#include "engine/data/Numbers.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/ui/panels/ToastNew.h"

using namespace engine;

namespace game {

void UserInfoViewPanel::OnCreated() {
    if (userAvatarComponent) userAvatarComponent->ApplyImageIcon(std::string(SdkGuildHelper::DEFAULT_USER_ICON));
    if (!inputDescription) return;
    inputDescription->onEndEdit.Add(this, [this](const std::string& text) { Start(SaveDescription(text)); });
}

void UserInfoViewPanel::Show(const UserInfoViewData& viewData) {
    ShowTexts(viewData.userName, viewData.guildName, viewData.userDescription, viewData.rank);
    ShowCharacter(viewData.selectedCharacter, PairsOf(viewData.equipments));
}

// Slots without equipment are dropped, so the result can be shorter than the input.
UserInfoViewPanel::Equipments UserInfoViewPanel::PairsOf(const std::vector<HeroEquipmentDataModel>& equipped) {
    Equipments worn;
    for (const HeroEquipmentDataModel& slot : equipped) {
        if (slot.equipment) worn.emplace_back(slot.equipment->ingame_id, slot.equipment->rarity);
    }
    return worn;
}

void UserInfoViewPanel::ShowBasicInfo(const std::string& userName, const std::string& guildName,
                                      const std::string& avatarCode, const std::string& introduction, int rank) {
    ShowTexts(userName, guildName, introduction, rank);
    if (!userAvatarComponent) return;
    // The default icon goes in first, so an avatar code that is not a number doesn't leave the
    // former player's picture.
    userAvatarComponent->ApplyImageIcon(std::string(SdkGuildHelper::DEFAULT_USER_ICON));
    if (const auto hero = ParseNumber<int>(avatarCode)) userAvatarComponent->LoadAvatarBasedCharId(*hero);
}

void UserInfoViewPanel::ShowTexts(const std::string& userName, const std::string& guildName,
                                  const std::string& introduction, int rank) {
    ++showings;
    // The field itself shows an empty introduction as empty, but undoing an edit then puts the
    // dots there.
    _prevDes = introduction.empty() ? "..." : introduction;
    if (textUserName) textUserName->text = userName;
    if (textGuildName) textGuildName->text = guildName.empty() ? notInGuildText : guildName;
    if (inputDescription) inputDescription->SetText(introduction);
    if (rankComponent) rankComponent->SetRank(rank);
}

void UserInfoViewPanel::ShowCharacter(int heroId, const Equipments& equipments) {
    if (!character3DRenderer2) return;
    // Hiding is needed because the renderer would otherwise keep the former player's hero.
    if (heroId == 0) return character3DRenderer2->HideCharacter();
    std::vector<ShowHeroEquipmentData> worn;
    for (const auto& [id, rarity] : equipments) worn.push_back({.ingame_id = id, .rarity = rarity});
    character3DRenderer2->ShowCharacterMinimal(heroId, std::move(worn));
}

void UserInfoViewPanel::SetAbleToChangeDescription(bool isAble) {
    if (!inputDescription) return;
    inputDescription->interactable = isAble;
    inputDescription->isReadOnly = !isAble;
}

// An empty text is refused and the last one restored. Without a handler the typed text stays in
// the field unsaved.
Task<> UserInfoViewPanel::SaveDescription(std::string text) {
    if (text.empty()) {
        ToastNew::Show("Can not empty description");
        co_return inputDescription->SetText(_prevDes);
    }
    if (!onUserEndEdit) co_return;
    const int showing = showings;
    const bool isSaved = co_await onUserEndEdit(text);
    if (isSaved) ToastNew::Show("Introduction change successfully");
    // If the count was 4 at the start and another player was shown meanwhile, it is now 5, and
    // writing would put this text under the wrong name. The success toast appears either way.
    if (showing != showings) co_return;
    if (isSaved) {
        _prevDes = text;
    } else {
        inputDescription->SetText(_prevDes);
    }
}

} // namespace game
