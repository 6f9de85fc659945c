/*
 * Times a step of the world while it holds one effect of 2,000 particles, built from a template
 * that is given as text.
 */
#include "tools/benchmark/Benchmark.h"

#include "engine/Assets/Assets.h"
#include "engine/Effects/ParticleEffect.h"
#include "engine/Scene/World.h"

using namespace Engine;

namespace {

const Benchmark effects("Effects", [] {
    Assets::AddFile(
        "templates/Bench.json",
        R"({ "name": "Rain", "components": { "ParticleEffect": { "bursts": [{ "count": 2000 }], "limit": 2000,
        "life": 1000, "speed": [1, 5], "gravity": [0, -1], "drag": 1, "spin": [1, 90], "tumble": [1, 90], "sway": 1 } } })");
    Instantiate(*Assets::Template("Bench"));
    // Untimed, so that what is done only at the start does not count.
    World::Step();
    Print("a step of 2,000 particles", BestMicroseconds(200, [] { World::Step(); }), "us");
    World::Shutdown();
});

}
