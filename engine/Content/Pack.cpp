#include "engine/Content/Pack.h"

#include "engine/Core/Log.h"

#include <SDL.h>
#include <charconv>
#include <fcntl.h>
#include <unistd.h>

namespace Engine {

// The pack file: a line "pack1 LENGTH CHECKSUM" about the index, the index with a line "CHECKSUM SIZE OFFSET
// NAME" for each entry (the offset "-" means a file of its own), then the bytes of all entries. Anyone can
// look at it with "head".
namespace {

constexpr std::string_view Magic = "pack1";
constexpr uint64_t MostBytes = 1 << 30; // no entry is larger; a damaged size must not ask for memory

// Takes the next word off the text, up to a space or the end of the line.
std::string_view Word(std::string_view& text) {
    const size_t end = std::min(text.find_first_of(" \n"), text.size());
    const std::string_view word = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return word;
}

bool Number(std::string_view word, uint64_t& value, int base = 10) {
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value, base);
    return error == std::errc() && end == word.data() + word.size();
}

std::string Hexadecimal(uint64_t value) {
    char digits[20];
    return {digits, std::to_chars(digits, digits + sizeof digits, value, 16).ptr};
}

bool ReadAt(int file, uint64_t offset, std::string& bytes) {
    for (size_t done = 0; done < bytes.size();) {
        const ssize_t count = pread(file, bytes.data() + done, bytes.size() - done, off_t(offset + done));
        if (count <= 0) return false;
        done += size_t(count);
    }
    return true;
}

}

// Stays open when the app begins anew: a newer game may have been built meanwhile, whose content this one does not know.
Pack& Pack::Game() {
    static Pack* game = nullptr;
    if (game == nullptr) {
        char* base = SDL_GetBasePath();
        game = new Pack(std::string(base != nullptr ? base : "./") + "content");
        SDL_free(base);
    }
    return *game;
}

Pack::Pack(std::string folder) : _folder(std::move(folder)) {
    const std::string path = _folder + "/" + FileName;
    _file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (_file < 0) {
        Log::Error("There is no packed content at " + path);
    } else if (!ReadIndex()) {
        Log::Error("The packed content is damaged: " + path);
        _entries.clear();
    }
}

Pack::~Pack() {
    if (_file >= 0) close(_file);
}

bool Pack::ReadIndex() {
    std::string head(64, ' ');
    const ssize_t count = pread(_file, head.data(), head.size(), 0);
    const size_t lineEnd = head.find('\n');
    if (count <= 0 || lineEnd == head.npos) return false;
    std::string_view line(head.data(), lineEnd);
    uint64_t length = 0, checksum = 0;
    if (Word(line) != Magic || !Number(Word(line), length) || !Number(Word(line), checksum, 16)) return false;
    const off_t fileSize = lseek(_file, 0, SEEK_END);
    if (fileSize < 0 || length > uint64_t(fileSize)) return false;

    std::string index(length, '\0');
    if (!ReadAt(_file, lineEnd + 1, index) || Checksum(index) != checksum) return false;
    const uint64_t start = lineEnd + 1 + length;
    for (std::string_view rest = index; !rest.empty();) {
        Entry entry;
        if (!Number(Word(rest), entry.checksum, 16) || !Number(Word(rest), entry.size)) return false;
        const std::string_view offset = Word(rest);
        entry.ownFile = offset == "-";
        if (!entry.ownFile && !Number(offset, entry.offset)) return false;
        entry.offset += start;
        const size_t end = std::min(rest.find('\n'), rest.size()); // names may hold spaces
        _entries.emplace_hint(_entries.end(), rest.substr(0, end), entry);
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return true;
}

std::vector<std::string> Pack::Names(std::string_view prefix) const {
    std::vector<std::string> names;
    for (auto it = _entries.lower_bound(prefix); it != _entries.end() && it->first.starts_with(prefix);
         ++it) {
        names.push_back(it->first);
    }
    return names;
}

std::optional<std::string> Pack::Read(std::string_view name) const {
    const auto found = _entries.find(name);
    if (found == _entries.end()) {
        Log::Error("There is no packed content named " + std::string(name));
        return {};
    }
    const Entry& entry = found->second;
    std::string bytes;
    bool complete = entry.size <= MostBytes;
    if (complete && entry.ownFile) {
        const int file = open((_folder + "/" + found->first).c_str(), O_RDONLY | O_CLOEXEC);
        complete = file >= 0 && lseek(file, 0, SEEK_END) == off_t(entry.size);
        if (complete) bytes.resize(entry.size);
        complete = complete && ReadAt(file, 0, bytes);
        if (file >= 0) close(file);
    } else if (complete) {
        bytes.resize(entry.size);
        complete = ReadAt(_file, entry.offset, bytes);
    }
    if (complete && Checksum(bytes) == entry.checksum) return bytes;
    Log::Error("Packed content is damaged: " + found->first + " in " + _folder);
    return {};
}

std::string Pack::Join(const std::vector<Content>& contents) {
    std::map<std::string_view, const Content*> sorted;
    for (const Content& content : contents) sorted.emplace(content.name, &content);
    std::string index, bytes;
    for (const auto& [name, content] : sorted) {
        const uint64_t checksum = content->ownFile ? content->checksum : Checksum(content->bytes);
        const uint64_t size = content->ownFile ? content->size : content->bytes.size();
        index += Hexadecimal(checksum) + " " + std::to_string(size) + " ";
        index += (content->ownFile ? "-" : std::to_string(bytes.size())) + " ";
        index.append(name).append("\n");
        bytes += content->bytes;
    }
    return std::string(Magic) + " " + std::to_string(index.size()) + " " + Hexadecimal(Checksum(index)) +
           "\n" + index + bytes;
}

// Not for secrets: it finds damage, eight bytes at a time, so that a page is checked in a few milliseconds.
uint64_t Pack::Checksum(std::string_view bytes, uint64_t seed) {
    constexpr uint64_t Prime = 0x9E3779B97F4A7C15;
    const auto mix = [](uint64_t hash, uint64_t word) {
        hash = (hash ^ word) * Prime;
        return hash ^ (hash >> 32);
    };
    uint64_t hash = mix(seed, bytes.size() + 1), word = 0;
    size_t at = 0;
    for (; at + 8 <= bytes.size(); at += 8) {
        std::memcpy(&word, bytes.data() + at, 8);
        hash = mix(hash, word);
    }
    word = 0;
    if (at < bytes.size()) std::memcpy(&word, bytes.data() + at, bytes.size() - at);
    return mix(hash, word);
}

}
