/*
 * Puts functions of its own in place of the positioned read and write calls of SQLite's default
 * VFS, and brings the built-in ones back when the object goes. Each replacement either passes the
 * call on to the system or sets errno and returns -1. Settings and counters are static because the
 * replacements are plain C functions without an object, so one BadDisk at a time may live.
 */
#pragma once
#include <cerrno>
#include <filesystem>
#include <sqlite3.h>
#include <string>
#include <sys/stat.h>
#include <unistd.h>

// While it lives, the system fails SQLite's reads and writes as a bad or a full disk would.
class BadDisk {
public:
    struct Faults {
        int goodReads = 0, badReads = 0; // first the ones, then the others
        int writeError = 0;
        std::string fullFolder; // what lies in it can take no more room than it does now
    };

    explicit BadDisk(const Faults& faults) {
        // Faults come first, as BytesInFolder and the swapped calls read them.
        _faults = faults;
        _room = BytesInFolder();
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
        // With goodReads 2 and badReads 1, two reads pass, the third fails with EIO and later ones
        // pass again.
        if (_faults.goodReads-- > 0 || _faults.badReads-- <= 0) return pread(file, bytes, count, at);
        errno = EIO;
        return -1;
    }
    static ssize_t Write(int file, const void* bytes, size_t count, off_t at) {
        if (_faults.writeError == 0 && HasRoom(file, at + off_t(count)))
            return pwrite(file, bytes, count, at);
        errno = _faults.writeError != 0 ? _faults.writeError : ENOSPC;
        return -1;
    }
    static off_t BytesInFolder() {
        off_t bytes = 0;
        if (_faults.fullFolder.empty()) return bytes;
        for (const auto& entry : std::filesystem::directory_iterator(_faults.fullFolder))
            if (entry.is_regular_file()) bytes += off_t(entry.file_size());
        return bytes;
    }
    static bool HasRoom(int file, off_t end) {
        struct stat info{};
        // Overwriting needs no room. Growing a file from 4096 to 8192 bytes asks for 4096 more,
        // which must fit under the size measured at the start.
        return _faults.fullFolder.empty() || fstat(file, &info) != 0 || end <= info.st_size ||
               BytesInFolder() + end - info.st_size <= _room;
    }

    static Faults _faults;
    static off_t _room;
};

inline BadDisk::Faults BadDisk::_faults;
inline off_t BadDisk::_room = 0;
