/*
 * Binds each service to its counterpart in `localServices`; these are references, so that object
 * must outlive this one.
 */
#include "engine/services/Services.h"

#include "engine/services/local/LocalServices.h"

namespace engine {

Services::Services()
    : remoteConfig(localServices->remoteConfig), cloud(localServices->cloud), store(localServices->store),
      ads(localServices->ads), attribution(localServices->attribution), reviews(localServices->reviews) {}

} // namespace engine
