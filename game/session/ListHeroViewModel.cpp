#include "game/session/ListHeroViewModel.h"

#include "engine/core/Loop.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Droppable.h"
#include "game/backend/core/ExplainedFailure.h"
#include "game/backend/core/ExtensionException.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/ReadCurrent.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/core/storage/FactoryStorage.h"
#include "game/core/storage/Storages.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/MyInfoViewModel.h"

#include <stdexcept>

namespace game {

using engine::Task;

static constexpr std::int32_t pageSize = 50;

static std::int32_t& SavedHeroId() {
    return FactoryStorage::Get<StorageUserInfo>()->Get().SelectedHeroId;
}

static std::shared_ptr<DataMyInfo> Profile() {
    return APIManager::Data().VmMyInfo->MyInfo();
}

/// Heroes come with what they wear.
template <class Read>
static auto ReadHeroes(Read read) {
    return ReadCurrent({"v1/hero", "v1/equipment"}, std::move(read));
}

static bool IsOwn(const HeroDataModel& hero) {
    return Profile() && Profile()->id == hero.owner_id;
}

// The selected one

ListHeroViewModel::Hero ListHeroViewModel::SelectedHero() {
    if (selected) return selected;
    if (cached.contains(SavedHeroId())) {
        SetSelectedHero(cached[SavedHeroId()]); // an earlier call's task may still be waiting
    } else if (!selecting.IsRunning()) {
        selecting = Droppable(TrySetSelectedHero());
    }
    if (!selected && !DictCachedHero().empty()) Select(cached.begin()->second);
    return selected;
}

void ListHeroViewModel::SetSelectedHero(Hero hero) {
    const std::int32_t id = hero && hero->HeroData ? hero->HeroData->id : 0;
    if (std::exchange(SavedHeroId(), id) != id) FactoryStorage::Get<StorageUserInfo>()->Save();
    if (hero == selected) return;
    Select(std::move(hero));
    OnPropertyChanged(Property::SelectedHero);
}

/// Announces nothing and isn't remembered.
void ListHeroViewModel::Select(Hero hero) {
    if (selected) selected->PropertyChanged.Remove(this, &ListHeroViewModel::ForwardChange);
    selected = std::move(hero);
    if (selected) selected->PropertyChanged.Add(this, &ListHeroViewModel::ForwardChange);
}

/// The hero that the server has as the chosen one, if it is known.
ListHeroViewModel::Hero ListHeroViewModel::SelectShown() {
    Hero shown;
    for (auto& [id, hero] : cached) {
        if (hero->HeroData->shown) shown = hero;
    }
    if (shown) Select(shown);
    return shown;
}

Task<> ListHeroViewModel::TrySetSelectedHero() {
    std::int32_t savedId = SavedHeroId();
    if (cached.contains(savedId)) {
        SetSelectedHero(cached[savedId]);
        co_return;
    }
    co_await engine::Until([this] { return Profile() && !firstPage.IsRunning(); });
    if (savedId > 0 && !cached.contains(savedId)) {
        auto hero = co_await ReadHeroes([savedId] { return API::APIGame->GetHero(savedId); });
        if (hero && IsOwn(*hero)) AddHeroes({hero});
    } else if (savedId == SavedHeroId() && cached.contains(savedId)) {
        Select(cached[savedId]);
        co_return;
    }
    if (savedId == SavedHeroId()) SelectShown(); // else the player has chosen one meanwhile
}

Task<> ListHeroViewModel::FetchSelectedHero() {
    if (SavedHeroId() == 0) co_await LoadHeroes(Listing::Replaces);
    co_await SelectSavedHero();
}

Task<> ListHeroViewModel::SelectSavedHero() {
    std::int32_t savedId = SavedHeroId();
    if (savedId == 0) {
        if (Hero shown = SelectShown()) SavedHeroId() = shown->HeroData->id;
        co_return;
    }
    try {
        auto hero = co_await ReadHeroes([savedId] { return API::APIGame->GetHero(savedId); });
        bool isOwn = hero && IsOwn(*hero);
        if (isOwn) AddHeroes({hero});
        if (savedId != SavedHeroId()) co_return; // the player has chosen another one meanwhile
        if (isOwn) {
            Select(cached[hero->id]);
        } else {
            SelectShown();
        }
    } catch (const engine::Cancelled&) {
        throw;
    } catch (const std::exception& failure) {
        ExtensionException::ShowException(failure, {.customMessage = "Can not get hero information", .title = ""});
    }
}

void ListHeroViewModel::ClearSelectedHero() {
    SavedHeroId() = 0;
    FactoryStorage::Get<StorageUserInfo>()->Save();
    cached.clear();
    wasAskedFor = false;
}

// All of them

const ListHeroViewModel::Heroes& ListHeroViewModel::DictCachedHero() {
    if (!wasAskedFor) Start(Logged(InitCacheHeroes()));
    return cached;
}

std::shared_ptr<HeroDataModel> ListHeroViewModel::GetHero(std::int32_t characterId) {
    for (auto& [id, hero] : DictCachedHero()) {
        if (hero->HeroData->ingame_id == characterId) return hero->HeroData;
    }
    return nullptr;
}

Task<> ListHeroViewModel::InitCacheHeroes() {
    return LoadHeroes(Listing::Adds);
}

Task<> ListHeroViewModel::ReloadHeroList() {
    co_await LoadHeroes(Listing::Replaces);
    co_await SelectSavedHero();
    OnPropertyChanged(Property::ReloadHeroList);
}

Task<> ListHeroViewModel::CheckRent() {
    const Hero chosen = IsAnyHeroKnown() ? SelectedHero() : nullptr;
    if (!chosen || chosen->HeroData->state != TypeHeroStatus::rented) co_return;
    const auto current = co_await API::APIGame->GetHero(chosen->HeroData->id);
    if (current && current->state == TypeHeroStatus::rented) co_return;
    co_await ReloadHeroList();
    throw ExplainedFailure("The time of your rented hero is over. Please choose who fights now.");
}

Task<> ListHeroViewModel::LoadHeroes(Listing listing) {
    wasAskedFor = true;
    firstPage = Droppable(LoadFirstPage(listing));
    return firstPage;
}

Task<> ListHeroViewModel::LoadFirstPage(Listing listing) {
    const int asked = ++lastAsked;
    auto page = co_await ReadHeroes([] { return API::APIGame->GetUserListHeroes(0, pageSize); });
    if (!page) throw std::runtime_error("The server sent no heroes");
    if (asked < lastAnswered) co_return; // a later load knows heroes that have been won since
    lastAnswered = asked;
    totalHero = page->total;
    if (listing == Listing::Replaces) {
        Heroes listed;
        for (auto& hero : page->data) listed[hero->id] = cached[hero->id];
        cached = std::move(listed);
    }
    AddHeroes(page->data);
}

void ListHeroViewModel::AddHeroes(const std::vector<std::shared_ptr<HeroDataModel>>& heroes) {
    for (auto& hero : heroes) ChangeValueDictCachedHero(hero);
    OnPropertyChanged(Property::AddHeroes);
}

void ListHeroViewModel::ChangeValueDictCachedHero(std::shared_ptr<HeroDataModel> hero) {
    Hero& known = cached[hero->id];
    if (!known) known = std::make_shared<HeroInfoViewModel>();
    known->HeroData = std::move(hero);
}

void ListHeroViewModel::Clear() {
    SetSelectedHero(nullptr);
    cached.clear();
    OnPropertyChanged(Property::Clear);
}

void ListHeroViewModel::EndSession() {
    for (auto& [id, hero] : cached) hero->EndSession();
    if (selected) selected->EndSession();
    EndTasks();
}

} // namespace game
