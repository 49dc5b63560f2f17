#include "engine/storage/preferences.h"

#include "engine/core/frame.h"
#include "engine/data/log.h"
#include "engine/storage/replace_file.h"

#include <condition_variable>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <optional>
#include <set>
#include <thread>
#include <unordered_map>
#include <variant>

namespace engine {

namespace {

struct Hash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>{}(text); }
};
using Value = std::variant<int, float, std::string>;
using Values = std::unordered_map<std::string, Value, Hash, std::equal_to<>>;

// The file: a heading with the checksum of the rest, then key and value as type, length and bytes. What cannot be read
// was damaged outside the game or written by a newer one; the copy of the save before takes its place.
constexpr std::string_view Heading = "VPREFS1\n";

uint64_t Checksum(std::string_view bytes)
{
    uint64_t sum = 14695981039346656037ull;
    for (const char c : bytes) sum = (sum ^ uint8_t(c)) * 1099511628211ull;
    return sum;
}

void PutBytes(std::string& to, const void* from, size_t count) { to.append(static_cast<const char*>(from), count); }

void PutText(std::string& to, std::string_view text)
{
    const auto length = uint32_t(text.size());
    PutBytes(to, &length, sizeof length);
    to += text;
}

std::string Pack(const Values& values)
{
    std::string body;
    for (const auto& [key, value] : values) {
        body += char('0' + value.index());
        PutText(body, key);
        if (const auto* number = std::get_if<int>(&value))
            PutBytes(body, number, sizeof *number);
        else if (const auto* real = std::get_if<float>(&value))
            PutBytes(body, real, sizeof *real);
        else
            PutText(body, std::get<std::string>(value));
    }
    const uint64_t sum = Checksum(body);
    std::string file(Heading);
    PutBytes(file, &sum, sizeof sum);
    return file + body;
}

struct Reader {
    std::string_view rest;
    bool Take(void* to, size_t count)
    {
        if (rest.size() < count) return false;
        std::memcpy(to, rest.data(), count);
        rest.remove_prefix(count);
        return true;
    }
    bool Take(std::string& to)
    {
        uint32_t length = 0;
        if (!Take(&length, sizeof length) || rest.size() < length) return false;
        to = rest.substr(0, length);
        rest.remove_prefix(length);
        return true;
    }
};

bool Unpack(std::string_view file, Values& values)
{
    uint64_t sum = 0;
    Reader reader{file};
    if (!file.starts_with(Heading)) return false;
    reader.rest.remove_prefix(Heading.size());
    if (!reader.Take(&sum, sizeof sum) || Checksum(reader.rest) != sum) return false;
    while (!reader.rest.empty()) {
        char type = 0;
        std::string key, text;
        if (!reader.Take(&type, 1) || !reader.Take(key)) return false;
        int number = 0;
        float real = 0;
        if (type == '0' && reader.Take(&number, sizeof number))
            values[key] = number;
        else if (type == '1' && reader.Take(&real, sizeof real))
            values[key] = real;
        else if (type == '2' && reader.Take(text))
            values[key] = text;
        else
            return false;
    }
    return true;
}

// Writes on a thread of its own, so that no frame waits for the disk. Of several waiting states only the last counts.
class Writer {
public:
    ~Writer()
    {
        {
            const std::lock_guard lock(guard);
            ends = true;
        }
        wake.notify_all();
        if (thread.joinable()) thread.join();
    }

    void Write(std::string path, std::string content, std::function<void(bool)> done)
    {
        const std::lock_guard lock(guard);
        waiting = Job{std::move(path), std::move(content), std::move(done)};
        if (!thread.joinable()) thread = std::thread([this] { Run(); });
        wake.notify_all();
    }

    void Finish() // until nothing is waiting or being written
    {
        std::unique_lock lock(guard);
        wake.wait(lock, [this] { return !waiting && !busy; });
    }

private:
    struct Job {
        std::string path, content;
        std::function<void(bool)> done;
    };

    void Run()
    {
        std::unique_lock lock(guard);
        while (true) {
            wake.wait(lock, [this] { return waiting || ends; });
            if (!waiting) return;
            const Job job = std::move(*std::exchange(waiting, {}));
            busy = true;
            lock.unlock();
            const bool good = ReplaceFile(job.path, job.content, job.path + ".old");
            if (job.done) RunOnMainThread([done = job.done, good] { done(good); });
            lock.lock();
            busy = false;
            wake.notify_all();
        }
    }

    std::mutex guard;
    std::condition_variable wake;
    std::optional<Job> waiting;
    bool busy = false, ends = false;
    std::thread thread;
} writer;

struct Store {
    std::string path;
    Values values;
    unsigned version = 0;
} store;

template <class T>
T Read(std::string_view key, T otherwise)
{
    const auto found = store.values.find(key);
    if (found == store.values.end()) return otherwise;
    if (const T* value = std::get_if<T>(&found->second)) return *value;
    static std::set<std::string> told;
    if (told.emplace(key).second)
        LogWarning("The setting " + found->first + " is of another kind than the game expects: its default counts.");
    return otherwise;
}

void Write(std::string_view key, Value value)
{
    const auto found = store.values.find(key);
    if (found != store.values.end()) {
        if (found->second == value) return;
        found->second = std::move(value);
    } else {
        store.values.emplace(key, std::move(value));
    }
    ++store.version;
}

} // namespace

void Preferences::Open(const std::string& path)
{
    store = {path, {}, store.version + 1};
    if (path.empty()) return;
    for (const std::string& candidate : {path, path + ".old"}) {
        std::error_code error;
        if (!std::filesystem::exists(candidate, error)) continue;
        if (std::filesystem::is_regular_file(candidate, error)) {
            std::ifstream file(candidate, std::ios::binary);
            const std::string content(std::istreambuf_iterator<char>(file), {});
            if (Unpack(content, store.values)) return;
            store.values.clear();
        }
        std::string aside = candidate + ".unread";
        while (std::filesystem::exists(aside, error)) aside += "+";
        std::filesystem::rename(candidate, aside, error);
        LogError("The saved settings in " + candidate + " cannot be read, and lie in " + aside + " now.");
    }
}

bool Preferences::Has(std::string_view key) { return store.values.contains(key); }

Preferences::Kind Preferences::KindOf(std::string_view key)
{
    const auto found = store.values.find(key);
    return found == store.values.end() ? Kind::None : Kind(found->second.index() + 1); // in the order of `Value`
}

int Preferences::GetInt(std::string_view key, int otherwise) { return Read(key, otherwise); }
float Preferences::GetFloat(std::string_view key, float otherwise) { return Read(key, otherwise); }

std::string Preferences::GetString(std::string_view key, std::string_view otherwise)
{
    return Read(key, std::string(otherwise));
}

void Preferences::SetInt(std::string_view key, int value) { Write(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Write(key, value); }
void Preferences::SetString(std::string_view key, std::string_view value) { Write(key, std::string(value)); }

void Preferences::Delete(std::string_view key)
{
    const auto found = store.values.find(key);
    if (found == store.values.end()) return;
    store.values.erase(found);
    ++store.version;
}

void Preferences::DeleteAll()
{
    store.values.clear();
    ++store.version;
}

bool Preferences::Save()
{
    if (store.path.empty()) return true;
    writer.Finish();
    return ReplaceFile(store.path, Pack(store.values), store.path + ".old");
}

void Preferences::SaveInBackground(std::function<void(bool)> done)
{
    if (!store.path.empty()) writer.Write(store.path, Pack(store.values), std::move(done));
}

std::vector<std::string> Preferences::KeysFrom(std::string_view beginning)
{
    std::vector<std::string> keys;
    for (const auto& [key, value] : store.values)
        if (key.starts_with(beginning)) keys.push_back(key);
    return keys;
}

unsigned Preferences::Version() { return store.version; }

} // namespace engine
