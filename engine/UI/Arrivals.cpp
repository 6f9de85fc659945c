#include "engine/UI/Arrivals.h"

#include "engine/Graphics/Painter.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/UnderFinger.h"

namespace Engine {

static constexpr uint64_t LongestWait = 120; // frames
static constexpr float Nothing = 1e-6f;      // from which panels grow

// What comes on something that still waits has come with it.
void Arrivals::Note(Arrival& arrival, uint64_t frame, const Arrival& around) {
    if (std::exchange(arrival.lastFrame, frame) + 1 < frame)
        arrival.since = around.since > 0 ? around.since : frame;
}

void Arrivals::HoldBack(std::vector<Sight>& sights, Painter& painter) {
    const uint64_t frame = painter.Frame();
    std::vector<uint64_t> lacking; // frames in which something has come that is not there yet
    for (const Sight& sight : sights) {
        Arrival &canvas = _parts[sight.canvas], &arrival = _parts[sight.graphic];
        Note(_whole, frame, {});
        Note(canvas, frame, _whole);
        Note(arrival, frame, canvas);
        if (arrival.since == 0) continue;
        if (painter.Loading().left && frame - arrival.since < LongestWait &&
            !painter.Has(sight.window, [&] { sight.graphic->Draw(painter, sight.color); }))
            lacking.push_back(arrival.since);
        // It comes anew when it has grown.
        if (sight.graphic->Owner().World().right.Length() < Nothing) arrival.lastFrame = 0;
    }
    std::erase_if(sights, [&](const Sight& sight) {
        uint64_t& since = _parts[sight.graphic].since;
        if (since == 0) return false;
        uint64_t& canvasSince = _parts[sight.canvas].since;
        if (std::ranges::find(lacking, since) != lacking.end()) {
            UnderFinger::LeaveOut(canvasSince > 0 ? sight.canvas->Owner() : sight.graphic->Owner());
            return true;
        }
        since = canvasSince = _whole.since = 0;
        return false;
    });
    std::erase_if(_parts, [frame](const auto& part) { return part.second.lastFrame < frame; });
}

}
