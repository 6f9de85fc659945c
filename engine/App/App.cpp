/*
 * Turns the options into a run, and its outcome into an exit code. Play settles dialog, journey
 * and profile before it makes the Session, which takes its own copy of the options. Drive then
 * plays what was asked for, more steps follow where the run has no end of its own, and the picture
 * comes last. Failures travel as exceptions up to Run.
 */
#include "engine/App/App.h"

#include "engine/App/Session.h"
#include "engine/Assets/ContentError.h"
#include "engine/Core/Log.h"
#include "engine/Journeys/Driver.h"
#include "engine/Journeys/Journey.h"
#include "engine/Journeys/Showcase.h"
#include "engine/Scene/World.h"
#include "engine/Store/ScratchProfile.h"

namespace Engine {

namespace {

// Answers whether it has waited for anything, and so is a story with an end.
bool Drive(Session& session, const Showcase* showcase, const std::optional<Journey>& journey) {
    Driver driver(session);
    if (showcase != nullptr) showcase->Open(driver);
    if (journey) journey->Play(driver);
    return showcase != nullptr || (journey && journey->HasOrders());
}

void Play(AppOptions options, const std::string& firstScene) {
    const Showcase* showcase = Showcase::Find(options.dialog);
    if (showcase == nullptr && !options.dialog.empty())
        throw Refused("There is no dialog called " + options.dialog +
                      "; --dialog list prints those there are.");
    std::optional<Journey> journey;
    if (!options.input.empty()) journey = Journey::Load(options.input);

    // What is only tried must not get into the user's own game.
    const bool isTrial = journey || options.now || options.seed || options.cheats;
    // Stands before the session, so it is destroyed after it: the session still writes to the
    // profile while it ends.
    std::optional<ScratchProfile> scratch;
    if (showcase != nullptr || (isTrial && options.profile.empty()))
        options.profile = scratch.emplace().Folder();
    // Only a new player gets the fixed seed; with --profile a journey runs unseeded unless --seed
    // is given.
    if (journey && scratch && !options.seed) options.seed = Journey::Seed;
    options.takesPictures = journey && journey->TakesPictures();

    Session session(options, firstScene);
    bool isCutShort = false;
    try {
        const bool isStory = Drive(session, showcase, journey);
        // With --headless and --shot alone nothing would end the run, so it stops after the steps
        // a screen needs to settle.
        if (!isStory && options.headless && !options.steps && !options.shot.empty()) {
            for (int i = 0; i < Showcase::StepsToSettle && session.Step(); i++) {
            }
        } else if (!options.headless || options.steps || !isStory) {
            // A headless story without --steps skips this loop and ends where its orders end.
            while (session.Step()) {
            }
        }
    } catch (const Driver::AppEnded&) {
        isCutShort = journey && options.headless; // a window may be closed at any time
    } catch (const Driver::Failure&) {
        // The picture shows the moment of the failure, which then goes on to Run.
        if (!options.shot.empty()) session.Shoot(options.shot);
        throw;
    }
    if (!options.shot.empty()) session.Shoot(options.shot);
    if (options.steps)
        std::printf("Ended after step %llu, state %016llx.\n", (unsigned long long)World::StepNumber(),
                    (unsigned long long)World::Fingerprint());
    // Thrown only now, so that the picture and the fingerprint are there for a journey cut short
    // too.
    if (isCutShort)
        throw Driver::Failure(options.input + " was cut short: " +
                              (options.steps ? "it needs more steps." : "the game has ended."));
}

int End(const std::exception& reason, int exitCode) {
    std::fprintf(stderr, "%s\n", reason.what());
    return exitCode;
}

}

int App::Run(const AppOptions& options, const std::string& firstScene) {
    if (options.dialog == "list") {
        for (const std::string& name : Showcase::Names()) std::puts(name.c_str());
        return 0;
    }
    // A player's terminal stays quiet while all is well.
    if (std::getenv("SNORBELS_LOG") == nullptr) Log::SetPrinted(LogLevel::Error);
    try {
        Play(options, firstScene);
        return 0;
    } catch (const Driver::Failure& failure) {
        return End(failure, 1);
    } catch (const Refused& refused) {
        return End(refused, 2);
    } catch (const ContentError& mistake) {
        return End(mistake, 2);
    }
}

}
