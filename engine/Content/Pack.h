#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// The folder of packed content that the program reads, written by the packer. Names are the paths in the
// content folder ("scenes/Menu.json"), for rendered content those of its results ("sounds/swap.wav"). Small
// texts stand together in one file, pages and sounds are files of their own; each entry is checked when it is
// read, and a damaged one is logged and answered with none. Reading is safe on every thread.
class Pack {
public:
    // The pack of the running app: the folder "content" beside the program.
    static Pack& Game();

    explicit Pack(std::string folder);
    ~Pack();
    Pack(const Pack&) = delete;
    Pack& operator=(const Pack&) = delete;

    const std::string& Folder() const { return _folder; }
    bool Exists(std::string_view name) const { return _entries.find(name) != _entries.end(); }
    // All names that begin so, in alphabetical order.
    std::vector<std::string> Names(std::string_view prefix = {}) const;
    // The text or bytes of an entry. None, with a line in the log, when it is missing or damaged.
    std::optional<std::string> Read(std::string_view name) const;

    // What the packer writes: one entry of its own file, or one whose bytes stand in the pack file.
    struct Content {
        std::string name;
        std::string bytes; // empty for an entry with a file of its own
        bool ownFile = false;
        uint64_t size = 0, checksum = 0; // of the own file
    };
    static constexpr const char* FileName = "content.pack";
    static std::string Join(const std::vector<Content>& contents);
    static uint64_t Checksum(std::string_view bytes, uint64_t seed = 0);

private:
    struct Entry {
        uint64_t size = 0, checksum = 0, offset = 0;
        bool ownFile = false;
    };

    bool ReadIndex();

    std::string _folder;
    int _file = -1;
    std::map<std::string, Entry, std::less<>> _entries;
};

}
