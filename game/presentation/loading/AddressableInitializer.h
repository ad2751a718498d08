#pragma once
#include "engine/assets/Catalogue.h"

#include <optional>

namespace game {

/// The catalogue's upkeep, for a loading screen. The whole catalogue ships with the app, so it never has an update or
/// anything to download.
class AddressableInitializer final : public engine::Component {
public:
    /// Gets the fraction that is done; may be empty.
    using Progress = std::function<void(float)>;

    std::string label = "preload";
    REFLECT(AddressableInitializer, label)

    /// The ids of the catalogues that have a newer version.
    engine::Task<std::vector<std::string>> CheckForCatalogUpdate();
    /// Without a list it updates all that have a newer version.
    engine::Task<> UpdateCatalog(std::optional<std::vector<std::string>> catalogs, Progress progressReport = {});
    /// Whether content of the label is still to be downloaded.
    engine::Task<bool> CheckingForAssetUpdate();
    /// Reads the content of the label from the device once; fails when some of it is missing.
    engine::Task<> PreloadAssets(Progress progressReport = {});
    engine::Task<> DownloadInitAssets(Progress progressReport = {});
    /// Reports once a frame while the operation runs, so never the final 1.
    engine::Task<> ReportDownloadProgress(std::shared_ptr<engine::LabelLoad> operation, Progress progressReport);
};

} // namespace game
