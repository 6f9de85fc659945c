// Lays out the JSON files of the content in one way (Writer.h), or names those that are not laid out so:
//   content-format [--check] FILE_OR_FOLDER...
#include "tools/content-format/Writer.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

namespace fs = std::filesystem;

namespace {

bool Format(const fs::path& path, bool onlyChecks) {
    if (path.extension() != ".json" && path.extension() != ".qoconfig") return true;
    const std::ifstream file(path, std::ios::binary);
    if (!file) {
        std::cerr << path.string() << ": can't be read\n";
        return false;
    }
    const std::string text = (std::ostringstream() << file.rdbuf()).str();
    std::string formatted;
    try {
        formatted = Write(Document::Read(text));
    } catch (const SyntaxError& error) {
        std::cerr << path.string() << ":" << error.line << ": " << error.what() << "\n";
        return false;
    }
    if (formatted == text) return true;
    if (!onlyChecks && std::ofstream(path, std::ios::binary) << formatted << std::flush) return true;
    std::cerr << path.string() << (onlyChecks ? ": is not formatted\n" : ": can't be written\n");
    return false;
}

}

int main(int argc, char** argv) {
    const bool onlyChecks = argc > 1 && std::string_view(argv[1]) == "--check";
    if (argc < 2 + onlyChecks) {
        std::cerr << "Usage: content-format [--check] FILE_OR_FOLDER...\n";
        return 2;
    }
    bool isWell = true;
    for (int i = 1 + onlyChecks; i < argc; i++) {
        if (!fs::is_directory(argv[i])) {
            isWell &= Format(argv[i], onlyChecks);
            continue;
        }
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(argv[i]))
            isWell &= Format(entry.path(), onlyChecks);
    }
    return isWell ? 0 : 1;
}
