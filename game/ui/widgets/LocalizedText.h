#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <string>

namespace game {

/// Fills the `Text` beside it from `assets/content/Texts`, in the player's language.
///
///     "txtTitle": {"LocalizedText": {"key": "AIRDROP/TITLE"}}
class LocalizedText final : public engine::Component {
public:
    std::string key;
    REFLECT(LocalizedText, key)

    void OnCreated() override;
};

} // namespace game
