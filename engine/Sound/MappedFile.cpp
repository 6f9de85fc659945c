/*
 * Maps a whole file read-only and lets its pages be dropped on request; when opening or mapping
 * fails, the object stays empty.
 */
#include "engine/Sound/MappedFile.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

namespace Engine {

MappedFile::MappedFile(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return;
    const off_t size = lseek(file, 0, SEEK_END);
    // mmap takes no length of 0, so an empty file ends here too.
    void* begin = size > 0 ? mmap(nullptr, size_t(size), PROT_READ, MAP_PRIVATE, file, 0) : MAP_FAILED;
    close(file);
    if (begin == MAP_FAILED) return;
    _begin = begin;
    _size = size_t(size);
}

MappedFile::~MappedFile() {
    if (_begin != nullptr) munmap(_begin, _size);
}

void MappedFile::Release() const {
    if (_begin != nullptr) madvise(_begin, _size, MADV_DONTNEED);
}

}
