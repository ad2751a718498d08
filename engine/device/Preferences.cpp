#include "engine/device/Preferences.h"

#include "engine/core/Log.h"
#include "engine/device/Files.h"

#include <condition_variable>
#include <mutex>
#include <nlohmann/json.hpp>
#include <thread>

namespace engine {
namespace {

using Value = std::variant<std::string, int64_t, double>;
using Values = std::map<std::string, Value, std::less<>>;

std::string Write(const Values& values) {
    nlohmann::json json = nlohmann::json::object();
    for (const auto& [key, value] : values) {
        std::visit([&](const auto& plain) { json[key] = plain; }, value);
    }
    return json.dump(1, '\t', false, nlohmann::json::error_handler_t::replace);
}

Values Read(const std::string& text) {
    Values values;
    for (const auto& [key, value] : nlohmann::json::parse(text).get<nlohmann::json::object_t>()) {
        if (value.is_string()) {
            values[key] = value.get<std::string>();
        } else if (value.is_number_float()) {
            values[key] = value.get<double>();
        } else {
            values[key] = value.get<int64_t>();
        }
    }
    return values;
}

Values Load(const std::filesystem::path& path) {
    try {
        std::optional<std::string> text = ReadFile(path);
        return text ? Read(*text) : Values();
    } catch (const std::exception& error) {
        Log::Error("The preferences can't be read and are kept as {}: {}", KeepAside(path).string(), error.what());
        return {};
    }
}

} // namespace

/// The values and the thread that writes them. Only the main thread changes values, so it reads them without the lock.
class Preferences::File {
public:
    explicit File(const std::filesystem::path& folder) {
        if (folder.empty()) return;
        path = folder / "preferences.json";
        values = Load(path);
        thread = std::thread([this] { WriteChanges(); });
    }

    ~File() {
        if (!thread.joinable()) return;
        {
            std::lock_guard guard(lock);
            isStopping = true;
            changed.notify_all();
        }
        thread.join();
    }

    bool Has(std::string_view key) const { return values.contains(key); }

    template <class T>
    const T* Find(std::string_view key) const {
        auto found = values.find(key);
        return found == values.end() ? nullptr : std::get_if<T>(&found->second);
    }

    template <class Change>
    void Apply(Change&& change) {
        std::lock_guard guard(lock);
        change(values);
        ++version;
        changed.notify_all();
    }

    bool Flush() {
        if (!thread.joinable()) return true;
        std::unique_lock guard(lock);
        if (triedVersion == version && writtenVersion != version) ++version; // the disk may have room again
        changed.notify_all();
        changed.wait(guard, [this] { return triedVersion == version; });
        return writtenVersion == version;
    }

private:
    void WriteChanges() {
        std::unique_lock guard(lock);
        while (true) {
            changed.wait(guard, [this] { return isStopping || triedVersion != version; });
            if (triedVersion == version) return;
            uint64_t current = version;
            std::string text = Write(values);
            guard.unlock();
            bool isWritten = Replace(text);
            guard.lock();
            triedVersion = current;
            if (isWritten) writtenVersion = current;
            changed.notify_all();
        }
    }

    bool Replace(const std::string& text) {
        try {
            ReplaceFile(path, text);
            return true;
        } catch (const std::exception& error) {
            Log::Error("The preferences can't be written: {}", error.what());
            return false;
        }
    }

    std::filesystem::path path;
    Values values;

    std::mutex lock;
    std::condition_variable changed;
    uint64_t version = 0;
    uint64_t triedVersion = 0;
    uint64_t writtenVersion = 0;
    bool isStopping = false;
    std::thread thread;
};

Preferences::Preferences() : Preferences(App::Current().Profile()) {}

Preferences::Preferences(const std::filesystem::path& folder) : file(std::make_unique<File>(folder)) {}

Preferences::~Preferences() = default;

bool Preferences::Has(std::string_view key) const {
    return file->Has(key);
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback) const {
    const std::string* value = file->Find<std::string>(key);
    return value ? *value : std::string(fallback);
}

int64_t Preferences::GetInteger(std::string_view key, int64_t fallback) const {
    const int64_t* value = file->Find<int64_t>(key);
    return value ? *value : fallback;
}

double Preferences::GetNumber(std::string_view key, double fallback) const {
    const double* value = file->Find<double>(key);
    return value ? *value : fallback;
}

void Preferences::SetText(std::string_view key, std::string_view value) {
    file->Apply([&](Values& values) { values.insert_or_assign(std::string(key), std::string(value)); });
}

void Preferences::SetInteger(std::string_view key, int64_t value) {
    file->Apply([&](Values& values) { values.insert_or_assign(std::string(key), value); });
}

void Preferences::SetNumber(std::string_view key, double value) {
    if (!std::isfinite(value)) throw std::invalid_argument(fmt::format("The preference {} is no number", key));
    file->Apply([&](Values& values) { values.insert_or_assign(std::string(key), value); });
}

void Preferences::Remove(std::string_view key) {
    file->Apply([&](Values& values) {
        auto found = values.find(key);
        if (found != values.end()) values.erase(found);
    });
}

void Preferences::Clear() {
    file->Apply([](Values& values) { values.clear(); });
}

bool Preferences::Flush() {
    return file->Flush();
}

} // namespace engine
