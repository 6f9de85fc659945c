#pragma once
#include <mutex>
#include <set>
#include <string>

namespace Packing {

// What is wrong with the content, by file and line. All workers add to it; the packer prints it at the end,
// sorted, so that an editor can jump to each place.
class Mistakes {
public:
    // Line 0: the whole file.
    void Add(const std::string& path, int line, const std::string& text) {
        std::lock_guard lock(_mutex);
        _all.insert({path, line, text});
    }
    size_t Count() const { return _all.size(); }
    void Print() const {
        for (const auto& [path, line, text] : _all) {
            std::fprintf(stderr, "%s:%s %s\n", path.c_str(),
                         line > 0 ? (std::to_string(line) + ":").c_str() : "", text.c_str());
        }
    }

private:
    std::mutex _mutex;
    std::set<std::tuple<std::string, int, std::string>> _all;
};

}
