#pragma once
#include "engine/Graphics/Bitmap.h"

#include <chrono>
#include <functional>
#include <memory>

namespace Engine {

// A page that is read in the background. A screen asks for dozens at once: they wait in line for a few workers, since
// a thread for each would cost the frame more than the pages do.
class PageReading {
public:
    explicit PageReading(std::function<std::optional<Bitmap>()> reader);
    // The reader is not running after this, and never will.
    ~PageReading();
    PageReading(const PageReading&) = delete;
    PageReading& operator=(const PageReading&) = delete;

    bool IsDoneWithin(std::chrono::steady_clock::duration time) const;
    // Once. Reads it here and now unless a worker has begun. Empty when the page is missing or damaged.
    Bitmap Take();

private:
    struct Job;
    struct Line;

    std::shared_ptr<Job> _job;
};

}
