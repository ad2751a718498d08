#pragma once
#include "game/backend/core/API.h"

namespace game {

/// The client of the maker's hub, which lists what players sell. Asks for nobody in particular.
class APIKovexHub : public API {
public:
    std::string BaseUrl() const override;
};

} // namespace game
