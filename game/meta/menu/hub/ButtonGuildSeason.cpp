#include "game/meta/menu/hub/ButtonGuildSeason.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/GuildModels.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/time/ExtensionTime.h"
#include "game/core/time/ServiceTime.h"
#include "game/guild/season/GuildSeasonWindowProperties.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

namespace game {

void ButtonGuildSeason::CheckSeason(const GuildSeasonDataModel& season) {
    const engine::DateTime now = ServiceTime::CurrentTime();
    const bool isComing = now < season.time_start;
    _isEndSeason = now >= season.time_end;

    txtGuildSeason->text = ExtensionString::ToUpper("Guild " + season.name);
    txtStatus->text = isComing ? "Open in" : "End in";
    objLock->SetActive(isComing);
    btnClick->interactable = !isComing;
    objHolderNormal->SetActive(!_isEndSeason);
    objHolderEndSeason->SetActive(_isEndSeason);
    if (_isEndSeason) return;

    // The list that is fetched then brings the season here again.
    auto fetchSeasons = [] { Start(APIManager::Data().VmListGuildSeason->Fetch()); };
    timer->SetEnd(ExtensionTime::ToUnixTimeSeconds(isComing ? season.time_start : season.time_end), fetchSeasons);
}

void ButtonGuildSeason::OpenSeason() {
    const auto player = APIManager::Data().VmMyInfo->MyInfo();
    if (!player || player->kovex_id.empty()) {
        return ToastNew::Show("You need to connect to Kovex ID first to be able to use this feature");
    }
    auto properties = std::make_shared<GuildSeasonWindowProperties>();
    properties->isEndSeason = _isEndSeason;
    SpecialExtensionUI::ShowAfPopup(UINameType::GuildSeasonWindow, properties);
}

} // namespace game
