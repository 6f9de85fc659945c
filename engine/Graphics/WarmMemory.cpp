#include "engine/Graphics/WarmMemory.h"

#include <fstream>
#include <future>

#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>
#endif

namespace Engine {

#ifdef __GLIBC__

namespace {

constexpr size_t Trifle = 128 << 10, Headroom = 5 << 20, MostInHoles = 72 << 20, GrowthBetweenLooks = 4 << 20;

bool isStarted = false;
std::future<void> warming;
size_t residentAtLook = 0; // the worker's while it works

size_t PageSize() {
    return size_t(getpagesize());
}

bool IsWarm(const void* block, size_t bytes) {
    const uintptr_t begin = reinterpret_cast<uintptr_t>(block) / PageSize() * PageSize();
    std::vector<unsigned char> pages(bytes / PageSize());
    if (mincore(reinterpret_cast<void*>(begin), pages.size() * PageSize(), pages.data()) != 0) return true;
    const auto cold = std::ranges::count_if(pages, [](unsigned char page) { return (page & 1) == 0; });
    return size_t(cold) * PageSize() <= Trifle;
}

// Without code and other files.
size_t Resident() {
    size_t all = 0, resident = 0, files = 0;
    std::ifstream("/proc/self/statm") >> all >> resident >> files;
    return (resident - files) * PageSize();
}

bool IsWorkerFree(std::chrono::steady_clock::duration within = {}) {
    return !warming.valid() || warming.wait_for(within) == std::future_status::ready;
}

void TouchAndFree(void* block, size_t bytes) {
    for (size_t at = 0; at < bytes; at += PageSize()) static_cast<volatile char*>(block)[at] = 0;
    std::free(block);
}

// A last resort: the frames after it are slow, since the driver works in those holes.
void GiveBackHolesIfMany() {
    if (Resident() > mallinfo2().uordblks + MostInHoles) malloc_trim(0);
    residentAtLook = Resident();
}

}

void WarmMemory::Start() {
    // Under a sanitizer the heap is another one, which never hands out the same block twice.
    isStarted = mallopt(M_MMAP_THRESHOLD, 32 << 20) == 1;
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    mallopt(M_ARENA_MAX, 1);
}

// The block that the heap offers now is the one that it will offer to the next who asks for as much.
bool WarmMemory::Has(size_t bytes, std::chrono::steady_clock::duration patience) {
    if (!isStarted || bytes <= Trifle) return true;
    void* block = std::malloc(bytes);
    const bool isWarm = block == nullptr || IsWarm(block, bytes);
    if (isWarm || !IsWorkerFree()) {
        std::free(block);
        return isWarm;
    }
    warming = std::async(std::launch::async, TouchAndFree, block, bytes);
    return IsWorkerFree(patience);
}

void WarmMemory::Tend() {
    if (!isStarted || !IsWorkerFree()) return;
    if (Has(Headroom) && Resident() > residentAtLook + GrowthBetweenLooks)
        warming = std::async(std::launch::async, GiveBackHolesIfMany);
}

#else

void WarmMemory::Start() {}
void WarmMemory::Tend() {}

bool WarmMemory::Has(size_t, std::chrono::steady_clock::duration) {
    return true;
}

#endif

}
