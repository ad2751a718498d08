#pragma once
#include "engine/core/BackgroundThread.h"
#include "engine/core/Task.h"
#include "engine/core/Watched.h"

#include <deque>
#include <filesystem>
#include <string>
#include <unordered_map>
#include <vector>

namespace game {

struct MobileEventDto;

/// The analytics events that wait for their upload, oldest first: one file for each, named by its hash. The folder is
/// listed once. Listing, reading and deleting happen in the background, so a long backlog slows no frame.
class EventCache : public engine::Watched {
public:
    using Names = std::vector<std::string>;

    /// Without a folder the events stay in memory.
    explicit EventCache(std::filesystem::path folder) : folder(std::move(folder)) {}

    /// Finds what earlier starts have left; it comes before all that was added.
    engine::Task<> List();
    /// The file is written when this returns. Throws when it can't be.
    void Add(const MobileEventDto& event);

    std::size_t Count() const { return order.size(); }
    Names Oldest(std::size_t count) const;
    /// Leaves out the files that are gone or hold no event.
    engine::Task<std::vector<MobileEventDto>> Read(Names names);
    engine::Task<> RemoveOldest(std::size_t count);

private:
    template <class Work>
    engine::Task<std::invoke_result_t<Work>> InBackground(Work work);

    std::filesystem::path folder;
    std::deque<std::string> order;
    std::unordered_map<std::string, std::string> texts; // by name; empty for those that are files
    engine::BackgroundThread thread;
};

} // namespace game
