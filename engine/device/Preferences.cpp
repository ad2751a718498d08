#include "engine/device/Preferences.h"

#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/device/Files.h"

#include <condition_variable>
#include <mutex>
#include <thread>

namespace engine {
namespace {

template <class T>
using ByKey = OrderedMap<std::string, T>;

/// The content of the file. A key stands in one of the maps only.
struct Values {
    ByKey<std::string> texts;
    ByKey<std::int64_t> integers;
    ByKey<double> numbers;
    REFLECT(Values, texts, integers, numbers)

    void Remove(std::string_view key) {
        texts.erase(key);
        integers.erase(key);
        numbers.erase(key);
    }
};

template <class T>
T Find(const ByKey<T>& values, std::string_view key, T fallback) {
    auto found = values.find(key);
    return found == values.end() ? fallback : found->second;
}

Values Load(const std::filesystem::path& path) {
    try {
        std::optional<std::string> text = ReadFile(path);
        return text ? FromJson<Values>(*text) : Values();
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

    const Values& Get() const { return values; }

    template <class Change>
    void Apply(Change&& change) {
        std::lock_guard guard(lock);
        change(values);
        ++version;
        changed.notify_all();
    }

    template <class T>
    void Set(ByKey<T> Values::* kind, std::string_view key, T value) {
        Apply([&](Values& values) {
            if (!(values.*kind).contains(key)) values.Remove(key);
            (values.*kind)[key] = std::move(value);
        });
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
            std::uint64_t current = version;
            std::string text = ToJson(values, {.indent = 1});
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
    std::uint64_t version = 0;
    std::uint64_t triedVersion = 0;
    std::uint64_t writtenVersion = 0;
    bool isStopping = false;
    std::thread thread;
};

Preferences::Preferences() : Preferences(App::Current().Profile()) {}

Preferences::Preferences(const std::filesystem::path& folder) : file(std::make_unique<File>(folder)) {}

Preferences::~Preferences() = default;

bool Preferences::Has(std::string_view key) const {
    const Values& values = file->Get();
    return values.texts.contains(key) || values.integers.contains(key) || values.numbers.contains(key);
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback) const {
    return Find(file->Get().texts, key, std::string(fallback));
}

std::int64_t Preferences::GetInteger(std::string_view key, std::int64_t fallback) const {
    return Find(file->Get().integers, key, fallback);
}

double Preferences::GetNumber(std::string_view key, double fallback) const {
    return Find(file->Get().numbers, key, fallback);
}

void Preferences::SetText(std::string_view key, std::string_view value) {
    file->Set(&Values::texts, key, std::string(value));
}

void Preferences::SetInteger(std::string_view key, std::int64_t value) {
    file->Set(&Values::integers, key, value);
}

void Preferences::SetNumber(std::string_view key, double value) {
    file->Set(&Values::numbers, key, value);
}

void Preferences::Remove(std::string_view key) {
    file->Apply([&](Values& values) { values.Remove(key); });
}

void Preferences::Clear() {
    file->Apply([](Values& values) { values = {}; });
}

bool Preferences::Flush() {
    return file->Flush();
}

} // namespace engine
