/*
 * Reads, replaces, appends to and deletes files by plain system calls, and gives what it creates
 * rights for the user alone. A replacement is written to a neighbour with the ending .new and
 * renamed over the old file, so that a reader meets one whole text or the other. The failures
 * reach the log through LogFailure, which takes the reason from errno.
 */
#include "engine/Store/PrivateFile.h"

#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

namespace Engine {

// Has to follow the failed call before another one can change errno.
static void LogFailure(std::string_view what, const std::string& path) {
    Log::Error(Format("Cannot {0} {1}: {2}", what, path, std::strerror(errno)));
}

bool PrivateFile::MakeFolder(const std::string& path) {
    // Only the folders made here are closed to others: one that stood already may be shared on purpose. A refusal may
    // concern one that is there all the same; where it is not, the next ones only say that it is missing.
    int refusal = 0;
    // The search starts behind the first character, so a leading slash makes no empty name: "/a/b"
    // gives "/a", then "/a/b" as the search runs out, which also ends the loop.
    for (size_t end = 0; end != path.npos;) {
        end = path.find('/', end + 1);
        if (::mkdir(path.substr(0, end).c_str(), 0700) == 0 || errno == EEXIST) continue;
        if (refusal == 0 || errno != ENOENT) refusal = errno;
    }
    struct stat info{};
    if (::stat(path.c_str(), &info) != 0) {
        errno = refusal != 0 ? refusal : errno;
    } else if (!S_ISDIR(info.st_mode)) {
        errno = ENOTDIR;
    } else if (::access(path.c_str(), W_OK | X_OK) == 0) {
        return true;
    }
    LogFailure("use the folder", path);
    return false;
}

std::optional<std::string> PrivateFile::Read(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) {
        if (errno != ENOENT) LogFailure("read", path);
        return {};
    }
    std::string text;
    char buffer[16384];
    ssize_t size = 0;
    while ((size = ::read(file, buffer, sizeof buffer)) > 0) text.append(buffer, size);
    // Logged before the file is closed, since closing may change errno. What was read up to the
    // error is dropped, so that half a text does not pass for the whole.
    if (size < 0) LogFailure("read", path);
    ::close(file);
    if (size < 0) return {};
    return text;
}

static bool WriteAll(int file, std::string_view text) {
    // A write may take less than it was given; the loop goes on with the rest. An answer of 0
    // counts as a failure, or the loop might not end.
    while (!text.empty()) {
        const ssize_t size = ::write(file, text.data(), text.size());
        if (size < 0 && errno == EINTR) continue;
        if (size <= 0) return false;
        text.remove_prefix(size);
    }
    return true;
}

bool PrivateFile::Write(const std::string& path, std::string_view text) {
    // A killed run may have left such a file. It goes first, because O_EXCL insists on making a
    // new one, with the rights given here.
    const std::string fresh = path + ".new";
    ::unlink(fresh.c_str());
    const int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    // The sync comes before the rename: otherwise a power cut could leave the new name with
    // contents that had not reached the disk.
    bool written = file >= 0 && WriteAll(file, text) && ::fsync(file) == 0;
    // The close stands first in the condition, so that it also happens after a failed write.
    if (file >= 0) written = ::close(file) == 0 && written;
    if (written && ::rename(fresh.c_str(), path.c_str()) == 0) return true;
    LogFailure("write", path);
    ::unlink(fresh.c_str());
    return false;
}

bool PrivateFile::Append(const std::string& path, std::string_view text) {
    const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    // The rights given to open count for a new file alone; fchmod narrows those of one that
    // existed.
    const bool written = file >= 0 && ::fchmod(file, 0600) == 0 && WriteAll(file, text);
    if (!written) LogFailure("write", path);
    if (file >= 0) ::close(file);
    return written;
}

bool PrivateFile::Exists(const std::string& path) {
    struct stat info{};
    return ::stat(path.c_str(), &info) == 0 && S_ISREG(info.st_mode);
}

bool PrivateFile::Delete(const std::string& path) {
    if (::unlink(path.c_str()) == 0 || errno == ENOENT) return true;
    LogFailure("delete", path);
    return false;
}

std::string PrivateFile::SetAside(const std::string& path) {
    for (int i = 1; i < 1000; i++) {
        const std::string aside = Format("{0}.damaged-{1}", path, i);
        // The link itself is looked at, not its target: one that leads nowhere still occupies the
        // name. With damaged-1 taken, damaged-2 is next.
        if (std::filesystem::exists(std::filesystem::symlink_status(aside))) continue;
        if (::rename(path.c_str(), aside.c_str()) == 0) return aside;
        break;
    }
    LogFailure("set aside", path);
    return "";
}

}
