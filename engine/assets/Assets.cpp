/*
 * Passes the untyped calls of `Assets` on to the app's `AssetStore`, so that the header's
 * templates need not know the store. Those templates turn a type into a `FileKind` or a cast, and
 * what arrives here is a plain path. The readers for pictures and texts are here too.
 */
#include "engine/assets/Assets.h"

#include "engine/assets/AssetStore.h"
#include "engine/core/Faults.h"
#include "engine/core/Log.h"
#include "engine/device/Files.h"
#include "engine/draw/Picture.h"

namespace engine {

std::shared_ptr<Picture> AssetFile<Picture>::Read(const std::filesystem::path& file) {
    return Picture::Load(file);
}

std::shared_ptr<std::string> AssetFile<std::string>::Read(const std::filesystem::path& file) {
    auto text = ReadFile(file);
    // `Read` has no empty result, so a file that vanished after it was found has to surface as an
    // exception.
    if (!text) throw std::runtime_error("the file is gone");
    return std::make_shared<std::string>(std::move(*text));
}

bool Assets::Has(std::string_view path) {
    AssetStore& store = *assetStore;
    // Texts are not among the kinds tried: a path with just a `.txt` file gives false.
    return store.FindFile(path, templateFile) || store.FindFile(path, KindOfFile<Picture>()) ||
           store.GetData().Has(path);
}
void Assets::AddFolder(std::filesystem::path folder) {
    assetStore->AddFolder(folder);
}
void Assets::UseOnly(std::filesystem::path folder) {
    assetStore->UseOnly(folder);
}

void Assets::ReportMissing(std::string_view path) {
    // Not logged as an error: most callers log one in their own words.
    const std::string fault = fmt::format("The asset '{}' is missing", path);
    Log::Info("{}", fault);
    Faults::Tell(fault);
}

SceneObject* Assets::LoadTemplate(std::string_view path) {
    return assetStore->LoadTemplate(path);
}
DataAsset* Assets::LoadData(std::string_view path) {
    return assetStore->LoadData(path);
}
std::vector<DataAsset*> Assets::LoadDataFolder(std::string_view folder) {
    return assetStore->GetData().LoadFolder(folder);
}

std::shared_ptr<void> Assets::LoadFile(const FileKind& kind, std::string_view path) {
    return assetStore->LoadFile(kind, path);
}

Task<std::shared_ptr<void>> Assets::FetchFile(const FileKind& kind, std::string path) {
    return assetStore->FetchFile(kind, std::move(path));
}

std::vector<std::string> Assets::ListFiles(std::string_view folder, const FileKind& kind) {
    return assetStore->ListFiles(folder, kind);
}

std::vector<std::string> Assets::ListTemplates(std::string_view folder) {
    // `templateFile` has extensions but a null `read`, which is enough for finding and listing.
    return ListFiles(folder, templateFile);
}

} // namespace engine
