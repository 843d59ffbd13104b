/*
 * Reads, replaces and removes files below a root folder. Names pass through path(), which turns
 * them into full paths or refuses them. The write methods differ only in their options and end in
 * replace(), which fills a temporary file and renames it over the target. A missing file is no
 * error for reading: the result is just empty, and nothing is logged.
 */
#include "runtime/files/Folder.h"

#include "runtime/base/Contains.h"
#include "runtime/base/Log.h"

#ifdef __unix__
#include <fcntl.h>
#include <unistd.h>
#endif

#include <SDL.h>
#include <fmt/format.h>

#include <fstream>
#include <memory>
#include <mutex>
#include <random>
#include <set>
#include <stdexcept>
#include <system_error>

namespace rt {
namespace fs = std::filesystem;

namespace {

// Logs each error only once, because on a full disk every write fails.
bool failed(std::string_view what, const fs::path& path, std::string_view why) {
    // The set is shared by all threads and folders. Its limit bounds the memory; after 1000
    // different errors nothing more is logged. The result is always false, so that callers can
    // return it directly.
    static std::mutex mutex;
    static std::set<std::string> logged;
    const std::string error = fmt::format("can't {} {} {}", what, path.string(), why);
    const std::lock_guard lock(mutex);
    if (logged.size() < 1000 && logged.insert(error).second) logWarning("{}", error);
    return false;
}

// A random suffix for the temporary file, because another thread or process may be writing the same file.
std::string temporarySuffix() {
    return fmt::format(".{:08x}.new", std::random_device()());
}

bool writeWhole(const fs::path& path, std::span<const std::uint8_t> data) {
    std::error_code ignored;
    // An error here needs no handling, because opening the file then fails too and good() reports
    // it.
    fs::create_directories(path.parent_path(), ignored);
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(data.data()), std::streamsize(data.size()));
    // Closing writes out the buffered rest, so a full disk may show only now. The state must be
    // read after it.
    file.close();
    return file.good();
}

// Waits until the file is on the disk.
void syncToDisk([[maybe_unused]] const fs::path& path) {
#ifdef __unix__
    // The stream is already closed, so the file is opened again just to get a descriptor for
    // fsync.
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return;
    ::fsync(file);
    ::close(file);
#endif
}

}  // namespace

std::optional<Data> readFile(const fs::path& path) {
    std::error_code e;
    // On some platforms a folder can be opened like a file, so this is checked first.
    if (!fs::is_regular_file(path, e)) return {};
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return {};
    // The stream was opened at its end, so the position is the size. An empty file gives empty
    // data, not an empty optional; a file that has become shorter since then fails the read.
    Data data(std::size_t(file.tellg()));
    file.seekg(0).read(reinterpret_cast<char*>(data.data()), std::streamsize(data.size()));
    if (!file) return {};
    return data;
}

std::optional<fs::path> Folder::path(std::string_view name) const {
    // Names are UTF-8 on each platform, whatever the system's own encoding for paths is.
    const fs::path relative(std::u8string(name.begin(), name.end()));
    // A rooted name would replace root_ in the join below instead of extending it, and system
    // calls would cut the name at a zero byte. A ".." is refused even where it would stay inside,
    // as in "a/../b".
    const bool inside = !name.empty() && name.find('\0') == name.npos && !relative.has_root_path() &&
                        !rt::contains(relative, fs::path(".."));
    if (!inside) {
        failed("use", relative, "outside its folder");
        return {};
    }
    return root_ / relative;
}

bool Folder::has(std::string_view name) const {
    std::error_code e;
    const auto at = path(name);
    return at && fs::is_regular_file(*at, e);
}

std::optional<Data> Folder::read(std::string_view name) const {
    const auto at = path(name);
    return at ? readFile(*at) : std::nullopt;
}

bool Folder::write(std::string_view name, std::span<const std::uint8_t> data) const {
    return replace(name, data, {});
}

bool Folder::writePrivate(std::string_view name, std::span<const std::uint8_t> data) const {
    // `synced` keeps its default, so private files wait for the disk too.
    return replace(name, data, {.onlyUser = true});
}

bool Folder::writeUnsynced(std::string_view name, std::span<const std::uint8_t> data) const {
    return replace(name, data, {.synced = false});
}

bool Folder::replace(std::string_view name, std::span<const std::uint8_t> data, WriteOptions options) const {
    const auto at = path(name);
    if (!at) return false;
    // The temporary file lies beside the target, because a rename is only atomic within one file
    // system. "a.txt" becomes something like "a.txt.0012ab34.new".
    fs::path temporary = *at;
    temporary += temporarySuffix();
    // Logs the target's path, not the temporary one: with the random suffix each message would be
    // new, and failed() would log them all.
    const auto giveUp = [&](std::string_view what, std::string_view why = "") {
        std::error_code ignored;
        fs::remove(temporary, ignored);
        return failed(what, *at, why);
    };
    std::error_code e;
    if (options.onlyUser) {  // restrict the permissions before there is content
        // If the file can't be created, the change of permissions fails and reports it. The second
        // writeWhole() empties the file but keeps its permissions, and the rename carries them to
        // the final name.
        writeWhole(temporary, {});
        fs::permissions(temporary, fs::perms::owner_read | fs::perms::owner_write, e);
        if (e) return giveUp("protect", e.message());
    }
    if (!writeWhole(temporary, data)) return giveUp("write");
    if (options.synced) syncToDisk(temporary);  // otherwise a power failure may leave an empty file under the new name
    fs::rename(temporary, *at, e);
    return !e || giveUp("replace", e.message());
}

// Also returns false, without logging, if there was nothing to remove. An empty folder is removed
// like a file.
bool Folder::remove(std::string_view name) const {
    std::error_code e;
    const auto at = path(name);
    return at && fs::remove(*at, e);
}

Folder applicationStorage(const std::string& application) {
    // SDL allocates the text, so SDL_free must release it. It is UTF-8, hence the u8string below.
    const std::unique_ptr<char, void (*)(void*)> path(SDL_GetPrefPath("", application.c_str()), SDL_free);
    if (!path) throw std::runtime_error("this device offers no folder for the application's files");
    return Folder(std::u8string(path.get(), path.get() + std::string_view(path.get()).size()));
}

}  // namespace rt
