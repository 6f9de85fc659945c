#pragma once
#include "engine/Core/AppStatic.h"

#include <string>
#include <string_view>

// The settings name the outside world and say how its stand-ins behave. They are one JSON file in which every key is
// optional. Each feature declares the section that it reads:
//
//   struct StoreSettings { RECORD(StoreSettings)  float delay = 1; };     // in the header,
//   extern SettingsSection<StoreSettings> storeSettings;
//   SETTINGS_SECTION(StoreSettings, storeSettings, "local.store");        // and beside its DESCRIBE
//
//   co_await Seconds(storeSettings->delay);                               // a test simply assigns it
//
// Secrets stand in this file, so no value of it is ever logged.

namespace Engine {

class Json;
struct ValueType;

class Settings {
public:
    // Fills the sections from this file; without a name from settings.json in the profile, if there is one.
    // Answers what is wrong with it in one line, or an empty text.
    [[nodiscard]] static std::string Load(const std::string& file);
    // The same for a text. What it does not name stays as it is.
    [[nodiscard]] static std::string Read(std::string_view text);

protected:
    Settings(std::string_view path, const ValueType& type, void* value);
    Settings(const Settings&) = delete;

private:
    static void ReadGroup(const std::string& prefix, const Json& group);

    std::string_view _path;
    const ValueType& _type;
    void* _value;
    Settings* _next;
};

template <class T>
class SettingsSection {
public:
    SettingsSection(std::string_view path, const ValueType& type) : _entry(path, type, &*_value) {}

    T& operator*() { return *_value; }
    T* operator->() { return &*_value; }

private:
    struct Entry : Settings {
        Entry(std::string_view path, const ValueType& type, void* value) : Settings(path, type, value) {}
    };

    AppStatic<T> _value;
    Entry _entry;
};

}

// The type is a described record or anything else that can be a field. Needs engine/Core/Describe.h.
#define SETTINGS_SECTION(Type, name, path)                                                                   \
    ::Engine::SettingsSection<Type> name(path, ::Engine::ValueOf<Type>::value)
