/*
 * Makes 600 pictures, times how long the packer takes over them, and then scrolls a list of cards
 * that shows them all, watching time and memory. Packing has to come first, as the scrolling reads
 * the pack that it leaves in the folder. The folder carries the process id, so that runs side by
 * side don't meet, and is removed at the end.
 */
#include "tools/benchmark/Benchmark.h"

#include "engine/Assets/Assets.h"
#include "engine/Content/Pack.h"
#include "engine/Content/Pictures.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/View/Drawing.h"

#include <filesystem>
#include <fstream>
#include <malloc.h>
#include <unistd.h>

using namespace Engine;
namespace fs = std::filesystem;

namespace {

constexpr int Cards = 600, Columns = 4;
constexpr float RowHeight = 290, WayInAStep = 60; // a quick swipe that never ends
// 600 cards in 4 columns are 150 rows. Without the six that fill the list, 144 rows of 290 are
// 41760 units, or 696 steps of 60.
constexpr int ScrollSteps = int((Cards / Columns - 6) * RowHeight / WayInAStep);

void WritePicture(const fs::path& content, int number, int variant) {
    std::ofstream file(content / "pictures/Cards" / (std::to_string(number) + ".svg"));
    file << R"(<svg xmlns="http://www.w3.org/2000/svg" width="512" height="512">)";
    // Centres lie between 130 and 379 and the largest radius is 120, so the circles stay between
    // 10 and 499 of the 512 pixels. The variant shifts only the colours, which is enough to change
    // the file.
    for (int i = 0; i < 24; i++) {
        file << "<circle cx=\"" << 130 + (number * 7 + i * 53) % 250 << "\" cy=\""
             << 130 + (number + i * 97) % 250 << "\" r=\"" << 120 - i * 4 << "\" fill=\"hsl("
             << (number + i * 31 + variant) % 360 << ",70%,60%)\"/>";
    }
    file << "</svg>";
}

double SecondsToPack(const fs::path& folder) {
    // The link leads to the running program, and the packer is expected beside it.
    const fs::path packer = fs::read_symlink("/proc/self/exe").parent_path() / "packer";
    // The cache is relative to the folder after cd, so it starts empty and is kept from one
    // packing to the next.
    const std::string command = "cd '" + folder.string() + "' && XDG_CACHE_HOME=cache '" + packer.string() +
                                "' content out >/dev/null";
    return BestMicroseconds(1, [&] { std::system(command.c_str()); }) / 1e6;
}

void MeasurePacking(const fs::path& folder) {
    fs::create_directories(folder / "content/pictures/Cards");
    for (int i = 0; i < Cards; i++) WritePicture(folder / "content", i, 0);
    Print("packing 600 pictures of 512 pixels", SecondsToPack(folder), "s");
    // Only the output goes. The cache stays, as it would for a second build folder.
    fs::remove_all(folder / "out");
    Print("the same in another build folder", SecondsToPack(folder), "s");
    WritePicture(folder / "content", 7, 1);
    Print("after one of them was changed", SecondsToPack(folder), "s");
}

// Answers what scrolls.
SceneObject& MakeList() {
    SceneObject* canvas = &SceneObject::Create("Canvas")->AddComponent<Canvas>()->Owner();
    SceneObject* list = Instantiate(Assets::RequireTemplate("Buttons/ScrollList"), {.parent = canvas});
    list->GetRect()->SetSizeDelta({1040, 1800});
    SceneObject* rows = SceneObject::Create("Rows", list->FindChild("Viewport"));
    rows->MakeRect();
    for (int i = 0; i < Cards; i++) {
        SceneObject* card = Instantiate(Assets::RequireTemplate("Widgets/Card"), {.parent = rows});
        // Columns stand at -375, -125, 125 and 375, and rows go down from 740. Card 5 is in the
        // second of both, at -125, 450.
        card->GetRect()->SetAnchoredPosition(
            {float(i % Columns) * 250 - 375, 740 - float(i / Columns) * RowHeight});
        card->FindChild("Picture")->GetComponent<Image>()->SetSprite("Cards/" + std::to_string(i));
    }
    return *rows;
}

void ScrollTo(SceneObject& rows, int step) {
    rows.GetRect()->SetAnchoredPosition({0, float(step) * WayInAStep});
    World::Step();
}

void Close(SceneObject& rows) {
    rows.SetActive(false);
    // Goes on past the idle time of the pages, so that unused ones can be dropped before memory is
    // read.
    World::Steps(SpritePage::IdleFrames + 10);
}

// Without what was freed and is only kept by the allocator.
double MegabytesAllocated() {
    const auto heap = mallinfo2();
    // Blocks in use on the heap, and those that were mapped on their own because of their size.
    return double(heap.uordblks + heap.hblkhd) / (1 << 20);
}

void MeasureScrolling(const fs::path& folder) {
    const Pack pack((folder / "out").string());
    Drawing::Start({.width = 540, .height = 960, .surface = Window::Surface::Offscreen});
    // The list names its pictures as Cards/0 and so on, so they have to be added before it is
    // made.
    Sprites::Game().Add(Pictures(pack), pack);
    SceneObject& rows = MakeList();
    World::Steps(30);
    const double before = Megabytes("VmRSS"), allocatedBefore = MegabytesAllocated();
    const size_t pagesBefore = SpritePage::BytesInUse();
    const double resting = BestMicroseconds(30, [] { World::Step(); });

    double most = before, longest = 0, sum = 0;
    for (int i = 0; i < ScrollSteps; i++) {
        // Each step is timed once, since the cost of a picture that comes into view would be gone
        // in a repeat. Memory is read outside the timing.
        const double took = BestMicroseconds(1, [&] { ScrollTo(rows, i); });
        longest = std::max(longest, took);
        sum += took;
        most = std::max(most, Megabytes("VmRSS"));
    }
    Print("a step of a list of them at rest", resting / 1000, "ms");
    Print("a step while it scrolls through all", sum / ScrollSteps / 1000, "ms");
    Print("the longest of those (aim: below 33)", longest / 1000, "ms");
    Print("most memory more than before (aim: below 100)", most - before, "MB");
    Close(rows);
    Print("memory more than before, ten seconds after it is closed", Megabytes("VmRSS") - before, "MB");
    // Subtracted as doubles, because the difference of the unsigned sizes would wrap if fewer
    // pages were left than before.
    Print("of which pages", (double(SpritePage::BytesInUse()) - double(pagesBefore)) / (1 << 20), "MB");
    Print("of which still allocated", MegabytesAllocated() - allocatedBefore, "MB");

    // What stays is only kept for the next time if it does not grow.
    for (const char* round : {"after a second visit", "after a third", "after a fourth"}) {
        rows.SetActive(true);
        for (int i = 0; i < ScrollSteps; i++) ScrollTo(rows, i);
        Close(rows);
        // Compared with the same start as the first visit, so growth from visit to visit shows.
        Print(round, Megabytes("VmRSS") - before, "MB");
        Print("  of which still allocated", MegabytesAllocated() - allocatedBefore, "MB");
    }
    // The world goes before the pack, which is destroyed when this function returns.
    World::Shutdown();
}

const Benchmark pictures("Pictures", [] {
    const fs::path folder = fs::temp_directory_path() / ("benchmark-" + std::to_string(getpid()));
    MeasurePacking(folder);
    MeasureScrolling(folder);
    fs::remove_all(folder);
});

}
