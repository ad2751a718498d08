/*
 * Shows a guild season as coming, running or over, and opens the season's window on a press.
 * CheckSeason compares the current time with the season's start and end, and ShowState turns the
 * result into the lock, the timer's label and the visible holder. When the timer runs out, the
 * seasons are fetched anew. _isEndSeason keeps the result of the last check, for OpenSeason to
 * pass on to the window.
 */
#include "game/meta/menu/hub/ButtonGuildSeason.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/GuildModels.h"
#include "game/core/UINameType.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/time/ExtensionTime.h"
#include "game/core/time/ServiceTime.h"
#include "game/guild/seasons/GuildSeasonWindowProperties.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

namespace game {

void ButtonGuildSeason::CheckSeason(const GuildSeasonDataModel& season) {
    txtGuildSeason->text = ExtensionString::ToUpper("Guild " + season.name);
    // Comes first because a season that is over returns before SetEnd, and must not keep an
    // earlier countdown.
    ClearSeason();
    const engine::DateTime now = ServiceTime::CurrentTime();
    const bool isComing = now < season.time_start;
    // The start belongs to the season, the end does not: from 10:00 to 12:00, it is on at 10:00
    // and over at 12:00. A season that is over still counts as on, which keeps the button
    // unlocked.
    ShowState(!isComing, now >= season.time_end);
    if (_isEndSeason) return;

    // The list that is fetched then brings the season here again.
    const engine::DateTime change = isComing ? season.time_start : season.time_end;
    timer->SetEnd(ExtensionTime::ToUnixTimeSeconds(change), [this] { refresher.Request(); });
}

void ButtonGuildSeason::ClearSeason() {
    ShowState(false, false);
    timer->Clear();
}

void ButtonGuildSeason::ShowState(bool isOn, bool isEnded) {
    _isEndSeason = isEnded;
    timer->format = isOn ? "End in {0}" : "Open in {0}";
    objLock->SetActive(!isOn);
    btnClick->interactable = isOn;
    objHolderNormal->SetActive(!isEnded);
    objHolderEndSeason->SetActive(isEnded);
}

engine::Task<> ButtonGuildSeason::FetchSeasons() {
    co_await APIManager::Data().VmListGuildSeason->Fetch();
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
