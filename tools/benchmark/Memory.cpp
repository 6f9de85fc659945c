/*
 * Plays one long game that asks for all templates and sounds, scrolls through the pages and wins a
 * level, twice over. After each round it prints VmHWM, the peak of the process as Linux keeps it.
 * That number can't fall, so what the second round adds to it is growth that the first had not
 * needed.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Navigation/MenuPages.h"
#include "common/Menu/MainMenuInputController.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"
#include "engine/Sound/AudioClip.h"
#include "engine/Sound/SoundOutput.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "engine/View/Drawing.h"
#include "tools/benchmark/Benchmark.h"
#include "tools/benchmark/Game.h"

#include <filesystem>

using namespace Snorb;

namespace {

// What stays once it has been asked for.
void LoadAllThatIsKept() {
    for (const std::string& name : Assets::Names("templates/")) {
        const std::filesystem::path path(name.substr(name.find('/') + 1));
        if (path.extension() == ".json") Assets::Template((path.parent_path() / path.stem()).string());
    }
    for (const std::string& name : Assets::Names("sounds/")) {
        // Sounds keep their folder and lose only the ending. The samples are asked for as well as
        // the clip.
        if (name.ends_with(".wav")) Assets::Load<AudioClip>(name.substr(0, name.rfind('.')))->GetSamples();
    }
}

void ScrollThroughPages(Driver& driver) {
    constexpr int Steps = 160;
    // Home comes last, as the tap on Play follows.
    for (const int page :
         {MenuPage::Shop, MenuPage::Crafting, MenuPage::TopPosts, MenuPage::Collection, MenuPage::Home}) {
        MainMenuInputController::Instance()->GoToPageImmediate(page);
        for (int step = 0; step <= Steps; step++) {
            // The lists are looked up anew at each step, since a step may add or remove some.
            for (ScrollView* list : World::FindAll<ScrollView>()) {
                if (list->IsVertical()) list->SetNormalizedPosition({0, 1 - float(step) / Steps});
            }
            driver.Steps(1);
        }
    }
}

// A showcase begins the game anew, so the group Screens can't tell what piles up. This is one long sitting, with sound.
// Without a graphics card its driver keeps all textures in our memory, too.
const Benchmark memory("Memory", [] {
    constexpr int DrawnEvery = 8;
    const bool isOld = !GivenOptions().profile.empty();
    Game game(Game::Run::WithWindow, isOld ? Game::Age::Old : Game::Age::New);
    SoundOutput::Open();
    // One step in eight is drawn. Both functions go by the same step number, so the wait at the
    // end falls on the drawn steps and keeps work from piling up for the card.
    World::AddWork(World::Phase::Layout, [] { Drawing::SetSkipped(World::StepNumber() % DrawnEvery != 0); });
    World::AddWork(World::Phase::End, [] {
        if (World::StepNumber() % DrawnEvery == 0) FinishDrawing();
    });
    isOld ? WaitForMenu(game.driver) : EnterMenu(game.driver);
    Print("most memory up to the home page", Megabytes("VmHWM"), "MB");
    game.OwnAllSnorbels();
    WaitForMenu(game.driver);
    LoadAllThatIsKept();
    for (int round = 0; round < 2; round++) {
        ScrollThroughPages(game.driver);
        game.driver.Tap("Play");
        WinLevel(game.driver);
        game.driver.Tap("LevelComplete/Continue");
        WaitForMenu(game.driver);
        Print(round == 0 ? "with all templates, sounds and pages, and a level (aim: below 300)"
                         : "  and after all of it once more",
              Megabytes("VmHWM"), "MB");
    }
});

}
