#pragma once
#include <chrono>
#include <cstddef>

namespace Engine {

// Memory costs most when it is first touched: in a virtual machine several milliseconds for each megabyte. A driver
// without a graphics card takes each texture from our heap and clears it at once, on the game's thread. So the heap
// keeps what it has once had, and a worker touches what it gains.
class WarmMemory {
public:
    // Tells the C library so. Before the first picture.
    static void Start();
    // Whether a block of this size can be had cheaply, now or within that time. If not, it soon can.
    static bool Has(size_t bytes, std::chrono::steady_clock::duration patience = {});
    // Sees to it that some megabytes are ready for what can't wait, and that the heap's holes do not pile up.
    static void Tend();
};

}
