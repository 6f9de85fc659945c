#pragma once
#include "engine/Core/Math.h"

#include <cstdint>
#include <unordered_map>
#include <vector>

namespace Engine {

class Canvas;
class Component;
class Graphic;
class Painter;

// Decides what may be seen of a canvas and of those inside it. What has come into sight in the same frame waits until all
// of its pictures and letters are there, unless that takes too long.
class Arrivals {
public:
    struct Sight {
        Graphic* graphic;
        const Canvas* canvas; // on which it lies
        Color color;          // with the opacity of the groups
        size_t mask;
        Rect window; // of the mask
    };

    // Of all that is in sight in this frame it takes out what has to wait.
    void HoldBack(std::vector<Sight>& sights, Painter& painter);

private:
    struct Arrival {
        uint64_t since = 0; // the frame in which it came; 0 when it waits no more
        uint64_t lastFrame = 0;
    };

    static void Note(Arrival& arrival, uint64_t frame, const Arrival& around);

    Arrival _whole;
    std::unordered_map<const Component*, Arrival> _parts; // graphics, and the canvases on which they lie
};

}
