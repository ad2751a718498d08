#pragma once
#include "game/content/ContentDataProvider.h"

namespace game {

/// Reads the tables from the data assets in their folders, all at once.
class ScriptableDataProvider : public ContentDataProvider {
public:
    using ContentDataProvider::ContentDataProvider;
    engine::Task<> Initialize() override;
};

} // namespace game
