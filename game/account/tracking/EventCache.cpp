/*
 * Keeps a queue of events that outlives the process when there is a folder. `order` holds the
 * names by age and `texts` the same names for lookup, so the two must change together. Both are
 * touched only outside the background jobs, which work on copies of the folder and names. `Add`
 * writes at once, while listing, reading and deleting run on the thread and report back through
 * the app's inbox.
 */
#include "game/account/tracking/EventCache.h"

#include "engine/core/App.h"
#include "engine/core/Inbox.h"
#include "engine/device/Files.h"
#include "game/backend/models/TrackingModels.h"

#include <algorithm>
#include <fstream>
#include <future>

using namespace engine;
namespace fs = std::filesystem;

namespace game {
namespace {

// Sorts by time of writing, then by name where times are equal. A folder that doesn't exist yet
// gives an empty list, because the error code keeps the iterator from throwing.
EventCache::Names FileNamesByAge(const fs::path& folder) {
    std::vector<std::pair<fs::file_time_type, std::string>> files;
    std::error_code missing;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder, missing)) {
        if (entry.is_regular_file()) files.emplace_back(entry.last_write_time(), entry.path().filename());
    }
    std::ranges::sort(files);
    EventCache::Names names;
    for (auto& [time, name] : files) names.push_back(std::move(name));
    return names;
}

/// Unlike `ReplaceFile` it doesn't wait for the disk. Half a file is skipped when it is read.
void WriteEventFile(const fs::path& file, const std::string& text) {
    // What players do is nobody else's business.
    if (fs::create_directories(file.parent_path())) fs::permissions(file.parent_path(), fs::perms::owner_all);
    std::ofstream stream(file, std::ios::binary);
    std::error_code missing; // the write tells
    // Narrowed before the text goes in, so the content is never in a file with wider permissions.
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write, missing);
    if (!(stream << text << std::flush)) throw std::runtime_error("can't write " + file.string());
}

void AppendIfEvent(std::vector<MobileEventDto>& events, const std::string& text) {
    try {
        events.push_back(FromJson<MobileEventDto>(text));
    } catch (const JsonError&) {
        return; // it is deleted with its batch
    }
}

} // namespace

// The packaged task keeps the result or the exception of `work`, and `result.get()` returns or
// rethrows it in the awaiting coroutine. That call doesn't block, since `done` is posted only
// after the job has run.
template <class Work>
Task<std::invoke_result_t<Work>> EventCache::InBackground(Work work) {
    auto job = std::make_shared<std::packaged_task<std::invoke_result_t<Work>()>>(std::move(work));
    auto result = job->get_future();
    Completion<> done;
    Inbox& inbox = App::Current().GetInbox();
    thread.Add([job, done, &inbox, pending = std::make_shared<Inbox::Pending>(inbox)] {
        (*job)();
        inbox.Post([done] { done.Set(); });
    });
    co_await done.Result();
    co_return result.get();
}

Task<> EventCache::List() {
    if (folder.empty()) co_return;
    auto listing = InBackground([folder = folder] { return FileNamesByAge(folder); });
    Names found = co_await listing;
    // An event added while the listing ran may be found on the disk too; its name is already in
    // `texts`, so it is dropped here. With c added meanwhile and a, b, c found, a and b go in
    // front of c.
    std::erase_if(found, [this](const std::string& name) { return !texts.try_emplace(name).second; });
    order.insert(order.begin(), found.begin(), found.end());
}

void EventCache::Add(const MobileEventDto& event) {
    std::string text = ToJson(event);
    // Written before it is entered, so an event whose file fails isn't counted. The exchange
    // leaves `text` empty for the map.
    if (!folder.empty()) WriteEventFile(folder / event.hash, std::exchange(text, {}));
    // A known hash replaces its entry but keeps its place in the queue.
    if (texts.insert_or_assign(event.hash, std::move(text)).second) order.push_back(event.hash);
}

EventCache::Names EventCache::Oldest(std::size_t count) const {
    return {order.begin(), order.begin() + static_cast<std::ptrdiff_t>(std::min(count, order.size()))};
}

Task<std::vector<MobileEventDto>> EventCache::Read(Names names) {
    // Copied here because the job must not touch the map. A name that isn't waiting makes `at`
    // throw.
    std::vector<std::string> inMemory;
    for (const std::string& name : names) inMemory.push_back(texts.at(name));
    return InBackground([folder = folder, names = std::move(names), inMemory = std::move(inMemory)] {
        std::vector<MobileEventDto> events;
        for (std::size_t i = 0; i < names.size(); ++i) {
            AppendIfEvent(events, folder.empty() ? inMemory[i] : ReadFile(folder / names[i]).value_or(""));
        }
        return events;
    });
}

Task<> EventCache::RemoveOldest(std::size_t count) {
    const Names names = Oldest(count);
    if (!folder.empty()) {
        auto deleting = InBackground([folder = folder, names] {
            for (const std::string& name : names) fs::remove(folder / name);
        });
        co_await deleting;
    }
    // Entries go only after the files, so a failed deletion leaves the queue as it was. Popping
    // the front is right only while nothing else is put in or taken out there; events added
    // meanwhile join at the back.
    for (const std::string& name : names) {
        texts.erase(name);
        order.pop_front();
    }
}

} // namespace game
