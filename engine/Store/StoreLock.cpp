#include "engine/Store/StoreLock.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace Engine {

StoreLock::StoreLock(const std::string& path)
    : _file(::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    if (_file < 0 || ::flock(_file, LOCK_EX | LOCK_NB) != 0) _error = errno;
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
