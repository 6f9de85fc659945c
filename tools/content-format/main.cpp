// Lays out the JSON files of the content in one way (Writer.h), or names those that are not laid out so:
//   content-format [--check] [--pictures] FILE_OR_FOLDER...
// With --pictures it also breaks the long lines of SVG files (Pictures.h).
#include "tools/content-format/Pictures.h"
#include "tools/content-format/Writer.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

namespace fs = std::filesystem;

namespace {

struct Options {
    bool onlyChecks = false, takesPictures = false;
};

// Answers false only after naming the file and the reason. A file of another kind counts as well
// formatted, so that a folder can be walked without sorting its files first.
bool Format(const fs::path& path, Options options) {
    const bool isPicture = options.takesPictures && path.extension() == ".svg";
    if (!isPicture && path.extension() != ".json" && path.extension() != ".qoconfig") return true;
    // Binary keeps the line ends as they are on disk, so the comparison below sees the file's own
    // bytes.
    const std::ifstream file(path, std::ios::binary);
    if (!file) {
        std::cerr << path.string() << ": can't be read\n";
        return false;
    }
    const std::string text = (std::ostringstream() << file.rdbuf()).str();
    std::string formatted;
    try {
        formatted = isPicture ? WrapPicture(text) : Write(Document::Read(text));
    } catch (const SyntaxError& error) {
        std::cerr << path.string() << ":" << error.line << ": " << error.what() << "\n";
        return false;
    }
    if (formatted == text) return true;
    // With --check the stream is never made, as opening it would already empty the file. The flush
    // brings a failed write to light before the stream is tested.
    if (!options.onlyChecks && std::ofstream(path, std::ios::binary) << formatted << std::flush) return true;
    std::cerr << path.string() << (options.onlyChecks ? ": is not formatted\n" : ": can't be written\n");
    return false;
}

}

int main(int argc, char** argv) {
    int first = 1;
    // Moves past the argument if it is the wanted option. The braces below evaluate from left to
    // right, so --check has to come before --pictures.
    const auto takes = [&](std::string_view option) {
        return first < argc && argv[first] == option && ++first;
    };
    const Options options{takes("--check"), takes("--pictures")};
    if (first == argc) {
        std::cerr << "Usage: content-format [--check] [--pictures] FILE_OR_FOLDER...\n";
        return 2;
    }
    bool isWell = true;
    for (int i = first; i < argc; i++) {
        if (!fs::is_directory(argv[i])) {
            // &= still calls Format after a failure, so one run names every file that is wrong.
            isWell &= Format(argv[i], options);
            continue;
        }
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(argv[i]))
            isWell &= Format(entry.path(), options);
    }
    return isWell ? 0 : 1;
}
