#pragma once
#include <cerrno>
#include <sqlite3.h>
#include <unistd.h>

// While it lives, the system fails SQLite's reads and writes as a bad or a full disk would.
class BadDisk {
public:
    struct Faults {
        int goodReads = 0, badReads = 0; // first the ones, then the others
        int writeError = 0;
    };

    explicit BadDisk(const Faults& faults) {
        _faults = faults;
        Replace(reinterpret_cast<sqlite3_syscall_ptr>(&Read), reinterpret_cast<sqlite3_syscall_ptr>(&Write));
    }
    ~BadDisk() { Replace(nullptr, nullptr); }

private:
    static void Replace(sqlite3_syscall_ptr read, sqlite3_syscall_ptr write) {
        sqlite3_vfs* system = sqlite3_vfs_find(nullptr);
        for (const char* name : {"pread", "pread64"}) system->xSetSystemCall(system, name, read);
        for (const char* name : {"pwrite", "pwrite64"}) system->xSetSystemCall(system, name, write);
    }
    static ssize_t Read(int file, void* bytes, size_t count, off_t at) {
        if (_faults.goodReads-- > 0 || _faults.badReads-- <= 0) return pread(file, bytes, count, at);
        errno = EIO;
        return -1;
    }
    static ssize_t Write(int file, const void* bytes, size_t count, off_t at) {
        if (_faults.writeError == 0) return pwrite(file, bytes, count, at);
        errno = _faults.writeError;
        return -1;
    }

    static Faults _faults;
};

inline BadDisk::Faults BadDisk::_faults;
