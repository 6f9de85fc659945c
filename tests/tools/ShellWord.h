#pragma once
#include <string>

// The text as one word of a shell's command, whatever characters it has.
inline std::string ShellWord(const std::string& text) {
    std::string word = "'";
    for (const char c : text) word += c == '\'' ? "'\\''" : std::string(1, c);
    return word + "'";
}
