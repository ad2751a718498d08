/*
 * Finds assets by path in a list of root folders, reads them and remembers the results. Each root
 * has shelves, its direct subfolders, and a path is looked up below each shelf, with later roots
 * going before earlier ones. Templates without a file can be made from a class, and pictures
 * without a file can be painted from a description in the data assets. Files and painted pictures
 * are remembered only while someone holds them, whereas sprites are held here until
 * ForgetOldSprites drops them to save memory.
 */
#include "engine/assets/AssetStore.h"

#include "engine/assets/Classes.h"
#include "engine/assets/DrawnPicture.h"
#include "engine/assets/TemplateReader.h"
#include "engine/core/App.h"
#include "engine/core/BackgroundThread.h"
#include "engine/core/Faults.h"
#include "engine/core/Inbox.h"
#include "engine/core/Paths.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/data/Json.h"
#include "engine/draw/ColorNames.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Theme.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view dataShelf = "content";
constexpr std::string_view foldersOfLayouts[]{"UI/", "Panels/", "Popups/", "Parts/"};

/// Parts of a path can come from a server: they must not lead out of the assets.
bool IsWithinAssets(std::string_view path) {
    // A leading slash would make the path replace the shelf it is joined to, and a zero byte would
    // end it early in calls to the system. Two dots are refused anywhere, so "a..b" is not
    // accepted either.
    return !path.empty() && path.front() != '/' && path.find("..") == std::string_view::npos &&
           path.find('\0') == std::string_view::npos;
}

std::vector<fs::path> SortedFilesBelow(const fs::path& folder) {
    std::vector<fs::path> files;
    std::error_code missing;
    for (fs::recursive_directory_iterator entry(folder, missing), end; !missing && entry != end; ++entry) {
        if (entry->is_regular_file()) files.push_back(entry->path());
    }
    // The system lists folders in no particular order; sorting gives the same order everywhere. A
    // folder that doesn't exist gives an empty list.
    std::sort(files.begin(), files.end());
    return files;
}

const PerApp<BackgroundThread> fileThread;

// Failure becomes a report and a null result, so callers must check for null. It also keeps
// exceptions from leaving the job in ReadInBackground.
std::shared_ptr<void> ReadFile(const FileKind& kind, const fs::path& file) {
    try {
        return kind.read(file);
    } catch (const std::exception& error) {
        Faults::Report("{}: {}", file.string(), error.what());
        return nullptr;
    }
}

Task<std::shared_ptr<void>> ReadInBackground(const FileKind& kind, fs::path file) {
    Completion<std::shared_ptr<void>> completion;
    Inbox& inbox = App::Current().GetInbox();
    auto pending = std::make_shared<Inbox::Pending>(inbox);
    // The job keeps only a reference to the kind, which must therefore outlive it. The file is
    // read in the job, but the result is set by the function posted to the inbox, so whoever waits
    // goes on from there and not from the job.
    fileThread->Add([&kind, file = std::move(file), &inbox, pending, completion] {
        inbox.Post([completion, read = ReadFile(kind, file)] { completion.Set(read); });
    });
    return completion.Result();
}

} // namespace

AssetStore::AssetStore() {
    engine::sprites->find = [this](std::string_view name) { return FindSprite(name); };
    colorNames->find = [](std::string_view name) { return theme->FindColor(name); };
    AddFolder(Paths::Assets());
    const fs::path& profile = App::Current().Profile();
    // Added last, so that files in the profile go before those of the same path in the assets.
    if (!profile.empty()) AddFolder(profile / "assets");
}

// A folder that doesn't exist still becomes a root, only without shelves.
void AssetStore::AddFolder(const fs::path& folder) {
    Root root{folder, {}};
    std::error_code missing;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder, missing)) {
        if (entry.is_directory()) root.shelves.push_back(entry.path());
    }
    std::sort(root.shelves.begin(), root.shelves.end());
    roots.push_back(std::move(root));
}

void AssetStore::UseOnly(const fs::path& folder) {
    roots.clear();
    AddFolder(folder);
}

DataAssets& AssetStore::GetData() {
    // Reads only the roots that were not read before, so data of a folder added later comes in
    // with the next call.
    while (rootsWithKnownData < roots.size()) {
        for (const fs::path& file : SortedFilesBelow(roots[rootsWithKnownData++].folder / dataShelf)) {
            if (file.extension() != templateExtension[0]) continue;
            // The cast relies on the kind's reader producing a string. The text may be moved away
            // because ReadFile bypasses `files`, so nobody else shares it.
            auto text = std::static_pointer_cast<std::string>(ReadFile(KindOfFile<std::string>(), file));
            if (text) data.AddFile(file.string(), std::move(*text));
        }
    }
    return data;
}

std::optional<fs::path> AssetStore::FindFile(std::string_view path, const FileKind& kind) const {
    if (!IsWithinAssets(path)) return std::nullopt;
    // The last root wins; within a root, the first shelf in sorted order and then the first
    // extension of the kind.
    for (auto root = roots.rbegin(); root != roots.rend(); ++root) {
        for (const fs::path& shelf : root->shelves) {
            for (const char* extension : kind.extensions) {
                // Appends the extension instead of replacing one, so a name with a dot in it stays
                // whole.
                fs::path file = (shelf / path).concat(extension);
                std::error_code missing;
                if (fs::is_regular_file(file, missing)) return file;
            }
        }
    }
    return std::nullopt;
}

std::vector<std::string> AssetStore::ListFiles(std::string_view folder, const FileKind& kind) const {
    // The set drops paths that occur in several roots or shelves and sorts the rest. The results
    // have no shelf and no extension, which is the form that FindFile takes.
    std::set<std::string> paths;
    if (!IsWithinAssets(folder)) return {};
    for (const Root& root : roots) {
        for (const fs::path& shelf : root.shelves) {
            for (const fs::path& file : SortedFilesBelow(shelf / folder)) {
                bool fits = std::find(kind.extensions.begin(), kind.extensions.end(), file.extension()) !=
                            kind.extensions.end();
                if (fits) paths.insert(file.lexically_relative(shelf).replace_extension().generic_string());
            }
        }
    }
    return {paths.begin(), paths.end()};
}

SceneObject* AssetStore::LoadTemplate(std::string_view path) {
    std::string key(path);
    auto known = templates.find(key);
    // The object behind a remembered template may be gone; then it is loaded again.
    if (known != templates.end() && known->second) return known->second.Get();

    std::optional<fs::path> file = FindFile(path, templateFile);
    if (!file) return MakeFromClass(key);
    // Reading the objects of a template can ask for other templates. A path that is still on this
    // list has come back to itself and would never end.
    if (IsUnderWay(key)) {
        Faults::Report("{}: the template contains itself", file->string());
        return nullptr;
    }
    templatesUnderWay.push_back(key);
    try {
        TemplateReader reader(file->string(), std::move(*AssetFile<std::string>::Read(*file)));
        // The top object is named after the last part of the path: "Popups/Shop" gives "Shop".
        // Without a slash, rfind gives npos, and adding 1 wraps to 0, so the whole path is the
        // name.
        templates[key] = &reader.ReadObjects(key.substr(key.rfind('/') + 1));
        templatesUnderWay.pop_back();
        // Fields are filled only after the template is remembered and off the list. A field may
        // thus refer to its own template, or to one that refers back, and finds the object instead
        // of being reported as a loop.
        reader.FillFields();
        return templates[key].Get();
    } catch (const std::exception& error) {
        Faults::Report("{}: {}", file->string(), error.what());
        templatesUnderWay.pop_back();
        return nullptr;
    }
}

bool AssetStore::IsUnderWay(const std::string& path) const {
    return std::find(templatesUnderWay.begin(), templatesUnderWay.end(), path) != templatesUnderWay.end();
}

SceneObject* AssetStore::MakeFromClass(const std::string& path) {
    const std::size_t folderEnd = path.rfind('/');
    const auto isIn = [&](std::string_view folder) { return path.starts_with(folder); };
    // A missing layout must stay missing, even if a class happens to have its name. Elsewhere the
    // part after the last slash is the class name, so "Units/Archer" looks for "Archer".
    if (folderEnd == path.npos || std::ranges::any_of(foldersOfLayouts, isIn)) return nullptr;
    const Class* found = classes->Find(std::string_view(path).substr(folderEnd + 1));
    if (!found || !found->makeComponent || classes->IsToolkitType(*found->type)) return nullptr;
    SceneObject& made =
        SceneObject::Create(std::string(found->name), {.scene = &App::Current().GetScenes().Templates()});
    made.Attach(*found->makeComponent(), found->hooks);
    templates[path] = &made;
    return &made;
}

std::shared_ptr<void> AssetStore::LoadFile(const FileKind& kind, std::string_view path) {
    std::optional<fs::path> file = FindFile(path, kind);
    // Kinds are compared by address, so this works only with the one object that KindOfFile
    // returns. Other kinds have no substitute for a missing file.
    if (!file) return &kind == &KindOfFile<Picture>() ? DrawPicture(std::string(path)) : nullptr;
    // Keyed by the file found and not by the path asked for, so another root's file of the same
    // path gets its own entry. A failed read leaves null here and is tried again next time.
    if (auto known = files[file->string()].lock()) return known;
    auto read = ReadFile(kind, *file);
    files[file->string()] = read;
    return read;
}

std::shared_ptr<const Sprite> AssetStore::FindSprite(std::string_view name) {
    bool isIcon = name.find('/') == std::string_view::npos;
    if (isIcon) return nullptr;
    const std::string key(name);
    if (auto known = sprites.find(key); known != sprites.end()) {
        known->second.lastAsked = Time::UnscaledNow();
        return known->second.sprite;
    }
    // The entry is made before loading, so a name without a picture is remembered as well and not
    // searched for again.
    KeptSprite& kept = sprites[key];
    kept.lastAsked = Time::UnscaledNow();
    if (auto picture = Assets::Load<Picture>(name)) {
        kept.sprite = std::make_shared<Sprite>(Sprite{.picture = std::move(picture)});
    }
    return kept.sprite;
}

void AssetStore::ForgetOldSprites() {
    constexpr std::size_t mostBytes = 27'000'000; // all pictures of the game take several times as much
    constexpr std::size_t leftBytes = 20'000'000; // so that this happens seldom
    constexpr double longestFrame = 1;            // second; what is on screen is asked for in every frame
    std::size_t bytes = 0;
    for (const auto& [path, picture] : drawnPictures) {
        // Only pictures that are still alive count.
        if (const auto held = picture.lock()) bytes += held->Pixels().size_bytes();
    }
    if (bytes < mostBytes) return;

    std::vector<std::pair<double, std::string>> unused;
    for (const auto& [name, kept] : sprites) {
        const bool isShown = kept.lastAsked >= Time::UnscaledNow() - longestFrame;
        // When someone besides the sprite holds the picture, dropping the sprite would free no
        // pixels.
        const bool isHeldElsewhere = kept.sprite && kept.sprite->picture.use_count() > 1;
        // Entries without a sprite are passed over; one of them may be the entry that FindSprite
        // is filling just now and holds a reference to.
        if (kept.sprite && !isShown && !isHeldElsewhere) unused.emplace_back(kept.lastAsked, name);
    }
    if (unused.empty()) return;
    // Longest unasked first. With 28 million bytes and old pictures of 5 and 4 million, both go,
    // leaving 19 million, and the loop stops below the lower limit.
    std::ranges::sort(unused);
    for (const auto& [lastAsked, name] : unused) {
        if (bytes < leftBytes) break;
        bytes -= sprites[name].sprite->picture->Pixels().size_bytes();
        sprites.erase(name);
    }
}

std::shared_ptr<void> AssetStore::DrawPicture(const std::string& path) {
    if (auto known = drawnPictures[path].lock()) return known;
    auto* description = dynamic_cast<DrawnPicture*>(LoadData(path));
    if (!description) return nullptr;
    // Makes room before painting, so the new picture is neither counted nor dropped in this round.
    ForgetOldSprites();
    std::shared_ptr<Picture> drawn = description->Paint();
    drawnPictures[path] = drawn;
    return drawn;
}

// NOLINTNEXTLINE(*-coroutine-parameters): every FileKind is a static constant
Task<std::shared_ptr<void>> AssetStore::FetchFile(const FileKind& kind, std::string path) {
    std::optional<fs::path> file = FindFile(path, kind);
    // Without a file there is nothing to read in the background; LoadFile paints the picture or
    // gives null at once.
    if (!file) co_return LoadFile(kind, path);
    std::string name = file->string();
    if (auto known = files[name].lock()) co_return known;
    // Whoever asks while the file is being read waits for the same task, so it isn't read twice.
    if (auto begun = filesUnderWay.find(name); begun != filesUnderWay.end()) co_return co_await Task(begun->second);

    Task<std::shared_ptr<void>> reading = ReadInBackground(kind, *file);
    filesUnderWay.emplace(name, reading);
    auto read = co_await reading;
    // Erased by name, since other requests may have changed the map during the wait.
    filesUnderWay.erase(name);
    files[name] = read;
    co_return read;
}

} // namespace engine
