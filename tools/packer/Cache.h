#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>

namespace Packing {

std::string ReadFile(const std::filesystem::path& path);
// At once or not at all: a running game may be reading, and the build may be stopped. False when it fails.
bool WriteFile(const std::filesystem::path& path, const std::string& bytes);

// Pictures and sounds that were rendered before, by the checksum of all that went into them. It lies in the
// user's cache folder (snorbels-packer), so that all checkouts and build folders share it. It may be deleted at
// any time; what is missing or damaged is rendered anew.
class Cache {
public:
    Cache();

    // Differs between packers of different sources.
    static uint64_t Program();
    // What `make` answers for this key; nothing is kept of a failure. Safe on every thread.
    std::optional<std::string> Get(uint64_t key,
                                   const std::function<std::optional<std::string>()>& make) const;
    // Deletes what nobody has asked for in a month.
    void Tidy() const;

private:
    std::filesystem::path _folder; // empty: the user has none
};

}
