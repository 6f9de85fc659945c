#pragma once
#include <stdexcept>
#include <string>

namespace Engine {

// A mistake in a content file. Its text names the file, the line, the place in it and what was expected:
// "scenes/Menu.json:12: Canvas/Title: Text.size: expected a number, found a text".
class ContentError : public std::runtime_error {
public:
    ContentError(const std::string& file, int line, const std::string& message)
        : std::runtime_error(file + (line > 0 ? ":" + std::to_string(line) : "") + ": " + message) {}
};

}
