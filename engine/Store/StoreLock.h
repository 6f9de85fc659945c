#pragma once
#include <cstdint>
#include <string>

namespace Engine {

// Keeps other runs of the game away from a profile for as long as it lives, whatever becomes of the store's own
// files. Its file also says how often the store was written, which gives away a store that has lost its end.
class StoreLock {
public:
    explicit StoreLock(const std::string& path);
    ~StoreLock();
    StoreLock(const StoreLock&) = delete;

    // The system's reason why it is not held: EWOULDBLOCK for another run. 0 while it is held.
    int Error() const { return _error; }
    int64_t Writes() const;
    void SetWrites(int64_t writes);

private:
    int _file, _error = 0;
};

}
