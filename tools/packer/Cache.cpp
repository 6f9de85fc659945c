/*
 * Reads and writes whole files, and keeps the results of slow work in a folder between runs. Get
 * turns a key into a file name and answers that file's bytes if the checksum at its end fits them;
 * otherwise it calls the maker and stores what came out. A hit and a new write both renew the
 * file's time, which is what Tidy goes by.
 */
#include "tools/packer/Cache.h"

#include "engine/Content/Pack.h"

#include <atomic>
#include <fstream>
#include <sstream>
#include <unistd.h>

namespace Packing {

namespace fs = std::filesystem;
using Engine::Pack;

std::string ReadFile(const fs::path& path) {
    return (std::ostringstream() << std::ifstream(path, std::ios::binary).rdbuf()).str();
}

bool WriteFile(const fs::path& path, const std::string& bytes) {
    static std::atomic<int> count;
    // The process id and the counter give two writers of the same path different files, so neither
    // cuts into the other's bytes.
    const fs::path fresh = path.string() + "." + std::to_string(getpid()) + "-" + std::to_string(count++);
    std::error_code error;
    fs::create_directories(path.parent_path(), error);
    std::ofstream file(fresh, std::ios::binary);
    file.write(bytes.data(), std::streamsize(bytes.size()));
    file.close();
    // After close, the state of the stream tells whether the bytes went out; only then may they
    // replace the old file.
    if (file) fs::rename(fresh, path, error);
    if (file && !error) return true;
    fs::remove(fresh, error);
    return false;
}

Cache::Cache() {
    if (const char* caches = std::getenv("XDG_CACHE_HOME"); caches != nullptr && *caches != 0) {
        _folder = fs::path(caches) / "snorbels-packer";
    } else if (const char* home = std::getenv("HOME")) {
        _folder = fs::path(home) / ".cache/snorbels-packer";
    }
}

uint64_t Cache::Program() {
    return Pack::Checksum(PACKER_SUM);
}

// A file holds the bytes and then their checksum.
std::optional<std::string> Cache::Get(uint64_t key,
                                      const std::function<std::optional<std::string>()>& make) const {
    if (_folder.empty()) return make();
    const fs::path path = _folder / std::to_string(Pack::Checksum(PACKER_SUM, key));
    const auto sealOf = [](std::string_view bytes) {
        const uint64_t sum = Pack::Checksum(bytes);
        return std::string(reinterpret_cast<const char*>(&sum), sizeof sum);
    };
    // A file must be longer than its checksum, so an empty result counts as missing and is made
    // again.
    if (std::string kept = ReadFile(path); kept.size() > sizeof(uint64_t)) {
        const size_t size = kept.size() - sizeof(uint64_t);
        if (kept.ends_with(sealOf({kept.data(), size}))) {
            std::error_code ignored;
            fs::last_write_time(path, fs::file_time_type::clock::now(), ignored);
            kept.resize(size);
            return kept;
        }
    }
    std::optional<std::string> made = make();
    if (made) WriteFile(path, *made + sealOf(*made));
    return made;
}

void Cache::Tidy() const {
    const auto limit = fs::file_time_type::clock::now() - std::chrono::days(30);
    std::error_code error;
    for (const fs::directory_entry& entry : fs::directory_iterator(_folder, error)) {
        if (entry.last_write_time(error) < limit && !error) fs::remove(entry.path(), error);
    }
}

}
