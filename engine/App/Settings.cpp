/*
 * Sections chain themselves into one list as they are constructed, and reading a JSON text walks
 * the file against that list. Keys are joined with dots into paths: a path equal to a section's is
 * read straight into that section's value, a shorter one leads a level down. The first mistake
 * stops the reading and comes back as text, while sections read before it keep their new values.
 */
#include "engine/App/Settings.h"

#include "engine/App/SettingsFile.h"
#include "engine/Core/JsonForm.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/Profile.h"

#include <filesystem>
#include <fstream>

namespace Engine {

namespace {

// Null before the constructors of globals run, so sections in different source files can link
// themselves in whatever order they are constructed.
constinit Settings* firstSection = nullptr;
AppStatic<std::filesystem::path> folder; // of the file

std::string Joined(const std::set<std::string_view>& names) {
    std::string text;
    for (std::string_view name : names) text.append(text.empty() ? "" : ", ").append(name);
    return text;
}

}

Settings::Settings(std::string_view path, const ValueType& type, void* value)
    : _path(path), _type(type), _value(value), _next(std::exchange(firstSection, this)) {}

std::string Settings::Load(const std::string& file) {
    const std::string path = file.empty() ? Profile::Folder() + "/settings.json" : file;
    if (file.empty() && !PrivateFile::Exists(path)) return {};

    std::ifstream stream(path, std::ios::binary);
    std::string text;
    for (std::string line; std::getline(stream, line);) text += line + '\n';
    // A file that didn't open never reaches its end, so this catches a missing named file as well
    // as a read that broke off.
    if (!stream.eof()) return "Can't read the settings file " + path + ".";

    *folder = std::filesystem::absolute(path).parent_path();
    const std::string mistake = Read(text);
    return mistake.empty() ? mistake : "The settings file " + path + " can't be used: " + mistake;
}

std::string FileOfSettings(const std::string& path) {
    return (*folder / path).string();
}

std::string Settings::Read(std::string_view text) {
    try {
        ReadGroup("", Json::Parse(text));
        return {};
    } catch (const JsonError& error) {
        return error.line == 0 ? error.what() : "line " + std::to_string(error.line) + ": " + error.what();
    }
}

void Settings::ReadGroup(const std::string& prefix, const Json& group) {
    std::set<std::string_view> known;
    for (const Settings* section = firstSection; section != nullptr; section = section->_next) {
        if (!section->_path.starts_with(prefix)) continue;
        // With the prefix "local." the section "local.store" yields "store", with an empty prefix
        // "local". The dot in the prefix keeps a path such as "locals.x" out.
        const std::string_view rest = section->_path.substr(prefix.size());
        known.insert(rest.substr(0, rest.find('.')));
    }

    for (const auto& [name, member] : group.Members()) {
        const std::string path = prefix + name;
        if (!known.contains(name))
            throw JsonError("unknown key \"" + path + "\", expected one of: " + Joined(known), member.Line());

        const Settings* section = firstSection;
        while (section != nullptr && section->_path != path) section = section->_next;
        // No section has this path, so it is a step on the way to one: "local" goes on with the
        // prefix "local.".
        if (section == nullptr) {
            ReadGroup(path + ".", member);
            continue;
        }
        try {
            ReadValue(section->_type, section->_value, member, {.strict = true});
        } catch (const JsonError& error) {
            throw JsonError(path + ": " + error.what(), error.line != 0 ? error.line : member.Line());
        }
    }
}

}
