/*
 * Parses the command line and runs the app from "Boot", or returns the exit code that parsing has
 * set.
 */
#include "engine/App/App.h"

int main(int argc, char** argv) {
    int exitCode = 0;
    const std::optional<Engine::AppOptions> options = Engine::AppOptions::Parse(argc, argv, exitCode);
    return options ? Engine::App::Run(*options, "Boot") : exitCode;
}
