#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <string>

namespace game {

struct DataMyInfo;

/// The guest of this device, whom the game server in use knows by nothing but an identifier.
///
/// A guest who links an account of the maker gives the identifier away: the server then asks for that account. The next
/// guest has an identifier that follows from the device's, so that even a device without its preferences finds them
/// all.
struct DeviceGuest {
    std::int32_t formerGuests = 0; // who have linked an account
    std::string name;              // as last shown; empty while nobody plays as guest
    REFLECT(DeviceGuest, formerGuests, name)

    static DeviceGuest Get();
    std::string Id() const;

    /// Keeps the name, if it is this guest's profile.
    static void Follow(const DataMyInfo& profile);
    /// The same when the account has been deleted.
    static void Forget(const DataMyInfo& profile);
    /// Leaves the game to the account that it was linked to.
    static void BeginAnew();

private:
    void Save() const;
};

} // namespace game
