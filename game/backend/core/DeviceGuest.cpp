#include "game/backend/core/DeviceGuest.h"

#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/extensions/ExtensionGameUtils.h"
#include "game/core/storage/LocalSaveManager.h"
#include "game/core/storage/ServerScope.h"

namespace game {

static std::string GuestKey() {
    return serverScope->Key("Guest");
}

DeviceGuest DeviceGuest::Get() {
    return LocalSaveManager::LoadData<DeviceGuest>(GuestKey()).value_or(DeviceGuest());
}

void DeviceGuest::Save() const {
    LocalSaveManager::Save(GuestKey(), *this);
}

std::string DeviceGuest::Id() const {
    const std::string& first = ExtensionGameUtils::DeviceID();
    if (formerGuests == 0) return first;
    return engine::ToHex(engine::HmacSha256(first, fmt::format("guest {}", formerGuests))).substr(0, first.size());
}

void DeviceGuest::Follow(const DataMyInfo& profile) {
    DeviceGuest guest = Get();
    if (profile.guest_id != guest.Id()) return;
    const std::string name = profile.kovex_id.empty() ? profile.GetName() : "";
    if (std::exchange(guest.name, name) != name) guest.Save();
}

void DeviceGuest::Forget(const DataMyInfo& profile) {
    DeviceGuest guest = Get();
    if (profile.guest_id != guest.Id()) return;
    guest.name.clear();
    guest.Save();
}

void DeviceGuest::BeginAnew() {
    DeviceGuest{.formerGuests = Get().formerGuests + 1}.Save();
}

} // namespace game
