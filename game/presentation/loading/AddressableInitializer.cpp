#include "game/presentation/loading/AddressableInitializer.h"

#include "engine/core/Log.h"

using namespace engine;

namespace game {

Task<std::vector<std::string>> AddressableInitializer::CheckForCatalogUpdate() {
    Log::Info("Get catalog update");
    Log::Info("Catalog updated 0: ");
    co_return std::vector<std::string>();
}

Task<> AddressableInitializer::UpdateCatalog(std::optional<std::vector<std::string>> catalogs,
                                             Progress progressReport) {
    if (catalogs && !catalogs->empty()) throw MissingAsset("there is no update of the catalogue " + catalogs->front());
    co_return;
}

Task<bool> AddressableInitializer::CheckingForAssetUpdate() {
    Log::Info("Get download size");
    Log::Info("Download size: 0");
    co_return false;
}

Task<> AddressableInitializer::PreloadAssets(Progress progressReport) {
    std::shared_ptr<LabelLoad> operation = Catalogue::LoadAll(label);
    Start(ReportDownloadProgress(operation, std::move(progressReport)));
    co_await operation->Finished();
}

Task<> AddressableInitializer::DownloadInitAssets(Progress progressReport) {
    if (co_await CheckingForAssetUpdate()) co_await PreloadAssets(std::move(progressReport));
}

Task<> AddressableInitializer::ReportDownloadProgress(std::shared_ptr<LabelLoad> operation, Progress progressReport) {
    while (operation->Finished().IsRunning()) {
        if (progressReport) progressReport(operation->Progress());
        co_await NextFrame();
    }
}

} // namespace game
