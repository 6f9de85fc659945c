#include "engine/Store/StoreLock.h"

#include <cerrno>
#include <chrono>
#include <fcntl.h>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace Engine {

StoreLock::StoreLock(const std::string& path)
    : _file(::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    constexpr int MostTries = 160; // eight seconds, for a run that is just ending and still saves
    for (int tries = 1; _file < 0 || ::flock(_file, LOCK_EX | LOCK_NB) != 0; tries++) {
        _error = errno;
        if (_error != EWOULDBLOCK || tries == MostTries) return;
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    _error = 0;
}

StoreLock::~StoreLock() {
    if (_file >= 0) ::close(_file);
}

// The number stands there twice, once inverted: a damaged one counts as none.
int64_t StoreLock::Writes() const {
    int64_t both[2] = {};
    return ::pread(_file, both, sizeof both, 0) == sizeof both && both[0] == ~both[1] ? both[0] : 0;
}

void StoreLock::SetWrites(int64_t writes) {
    const int64_t both[2] = {writes, ~writes};
    (void)!::pwrite(_file, both, sizeof both, 0);
}

}
