#pragma once
#include <string>
#include <string_view>

namespace Engine {

// A large file that is read a piece at a time: only what was looked at since the last Release takes memory.
class MappedFile {
public:
    explicit MappedFile(const std::string& path);
    ~MappedFile();
    MappedFile(const MappedFile&) = delete;
    MappedFile& operator=(const MappedFile&) = delete;

    // Empty when the file cannot be read.
    std::string_view Bytes() const { return {static_cast<const char*>(_begin), _size}; }
    // The bytes stay good, also for another thread that is reading them: the system fetches them again.
    void Release() const;

private:
    void* _begin = nullptr;
    size_t _size = 0;
};

}
