#include "engine/Graphics/WarmMemory.h"

#include <fstream>
#include <future>
#include <sys/mman.h>
#include <unistd.h>

#if defined(__GLIBC__) && defined(MADV_POPULATE_WRITE)
#define CAN_WARM_MEMORY
#include <malloc.h>
#endif

namespace Engine {

#ifdef CAN_WARM_MEMORY

namespace {

constexpr size_t Megabyte = 1 << 20, Trifle = Megabyte / 8;
// So much is kept ready in the heap's holes and at its end together, and so much of it at the end.
constexpr size_t Room = 20 * Megabyte, LeastBlock = 9 * Megabyte / 2;
// Beyond both of these the holes are given back. The frames after that are slow, since the driver works in them.
constexpr size_t MostResident = 172 * Megabyte, MostInHoles = 36 * Megabyte;

std::atomic<bool> isInUse = false;
std::future<void> worker;

size_t PageSize() {
    return size_t(getpagesize());
}

// Without code and other files.
size_t Resident() {
    size_t all = 0, resident = 0, files = 0;
    std::ifstream("/proc/self/statm") >> all >> resident >> files;
    return (resident - files) * PageSize();
}

bool IsWorkerFree(std::chrono::steady_clock::duration within = {}) {
    return !worker.valid() || worker.wait_for(within) == std::future_status::ready;
}

// The first page of the block that the heap would offer to the next who asks for so much.
uintptr_t NextBlock(size_t bytes) {
    void* block = std::malloc(bytes);
    const uintptr_t place = reinterpret_cast<uintptr_t>(block) / PageSize() * PageSize();
    std::free(block);
    return place;
}

bool IsWarm(uintptr_t place, size_t bytes) {
    std::vector<unsigned char> pages(bytes / PageSize());
    if (mincore(reinterpret_cast<void*>(place), pages.size() * PageSize(), pages.data()) != 0) return true;
    const auto cold = std::ranges::count_if(pages, [](unsigned char page) { return (page & 1) == 0; });
    return size_t(cold) * PageSize() <= Trifle;
}

// It changes no byte, so the block may be in use by now. In small parts, since the heap can't grow during one.
void Warm(uintptr_t place, size_t bytes) {
    for (size_t at = 0; at < bytes; at += Trifle) {
        if (madvise(reinterpret_cast<void*>(place + at), std::min(Trifle, bytes - at), MADV_POPULATE_WRITE) ==
            0)
            continue;
        if (errno == EINVAL) isInUse = false; // an older system
        return;
    }
}

}

void WarmMemory::Start() {
    isInUse = mallopt(M_MMAP_THRESHOLD, 32 * Megabyte) == 1; // not under a sanitizer, whose heap is another
    mallopt(M_TOP_PAD, 256 * Megabyte); // only addresses: the heap's end can be warmed before it is needed
    mallopt(M_TRIM_THRESHOLD, 512 * Megabyte);
    mallopt(M_ARENA_MAX, 1);
}

bool WarmMemory::Has(size_t bytes, std::chrono::steady_clock::duration patience) {
    if (!isInUse || bytes <= Trifle) return true;
    const uintptr_t place = NextBlock(bytes);
    if (IsWarm(place, bytes)) return true;
    if (!IsWorkerFree()) return false;
    worker = std::async(std::launch::async, Warm, place, bytes);
    return IsWorkerFree(patience);
}

void WarmMemory::Tend() {
    if (!isInUse || !IsWorkerFree()) return;
    const struct mallinfo2 heap = mallinfo2();
    const size_t holes = heap.fordblks - heap.keepcost;
    if (holes > MostInHoles && Resident() > std::max(MostResident, heap.uordblks + MostInHoles)) {
        malloc_trim(2 * Room);
        return;
    }
    // Asking the heap for so large a block would touch the cold page behind it.
    const uintptr_t end = (reinterpret_cast<uintptr_t>(sbrk(0)) - heap.keepcost) / PageSize() * PageSize();
    const size_t bytes = std::min(std::max(Room - std::min(holes, Room), LeastBlock), heap.keepcost);
    if (!IsWarm(end, bytes)) worker = std::async(std::launch::async, Warm, end, bytes);
}

#else

void WarmMemory::Start() {}
void WarmMemory::Tend() {}

bool WarmMemory::Has(size_t, std::chrono::steady_clock::duration) {
    return true;
}

#endif

}
