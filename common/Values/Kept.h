#pragma once
#include "common/Cloud/FollowsPlayer.h"
#include "common/Json/TypeName.h"
#include "common/Values/Sums.h"
#include "engine/Core/JsonForm.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "engine/Time/DateTime.h"

namespace Common {

// For a value that is the same for whoever plays on this computer.
inline constexpr struct OfThisComputerTag {
} OfThisComputer;

// A value that outlives the run. It says where it lies in the device store, and how far it goes with the player:
//   static const Kept<int> Score{"COLLECTION_SCORE", MergeRule::Amount};   to his other computers
//   static const Kept<std::set<std::string>> Asked{"ASKED_NAMES"};         he finds it again on this one only
//   static const Kept<bool> IsMusicOn{"MUSIC_MUTED", OfThisComputer, true};
//   Score.Add(5);
// It may be a whole number, a float (which does not travel), a flag, an enumeration, a text, a date, a described record,
// or a list of such. What can't be read is logged, kept aside and reads as the value given last, which is also that of a
// player who has none.
template <class T>
class Kept {
public:
    Kept(std::string_view key, T otherwise = {}) : _key(key), _otherwise(std::move(otherwise)) {}
    Kept(std::string_view key, MergeRule rule, T otherwise = {}) : Kept(key, std::move(otherwise)) {
        static_assert(!std::same_as<T, float>, "a float does not travel");
        FollowsPlayer{rule, {key}};
    }
    Kept(std::string_view key, OfThisComputerTag, T otherwise = {}) : Kept(key, std::move(otherwise)) {
        ComputersOwn{key};
    }

    const std::string& Key() const { return _key; }

    T Get() const { return Get(_otherwise); }
    T Get(const T& otherwise) const {
        if constexpr (std::same_as<T, bool>) {
            return DeviceStore::GetInt(_key, otherwise) == 1;
        } else if constexpr (std::same_as<T, int>) {
            // Below 0 a number is damaged, unless it says that there is none.
            const int stored = DeviceStore::GetInt(_key, otherwise);
            return stored == otherwise ? stored : DeviceStore::GetCount(_key, otherwise);
        } else if constexpr (std::is_enum_v<T>) {
            return T(DeviceStore::GetInt(_key, int(otherwise)));
        } else if constexpr (std::same_as<T, float>) {
            return DeviceStore::GetFloat(_key, otherwise);
        } else if constexpr (std::same_as<T, std::string>) {
            return DeviceStore::GetText(_key, otherwise);
        } else {
            const std::string text = DeviceStore::GetText(_key);
            if (text.empty()) return otherwise;
            try {
                return Read(text);
            } catch (const JsonError& error) {
                Log::Error(Format("{0} holds no {1}: {2}", _key, TypeName<T>(), error.what()));
                DeviceStore::SetAside(_key);
                return otherwise;
            }
        }
    }
    // None where nothing is stored, or something that can't be read.
    std::optional<T> Find() const {
        T value = Get();
        return Has() ? std::optional(std::move(value)) : std::nullopt;
    }
    bool Has() const { return DeviceStore::Has(_key); }

    using Given = std::conditional_t<std::same_as<T, std::string>, std::string_view, const T&>;
    void Set(Given value) const {
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            DeviceStore::SetInt(_key, int(value));
        else if constexpr (std::same_as<T, float>)
            DeviceStore::SetFloat(_key, value);
        else if constexpr (std::same_as<T, std::string>)
            DeviceStore::SetText(_key, value);
        else if constexpr (std::same_as<T, DateTime>)
            DeviceStore::SetText(_key, ToText(value));
        else
            DeviceStore::SetText(_key, ToJson(value, Form()));
    }
    void Add(int amount) const { Set(SaturatedSum(Get(), amount)); }
    void Delete() const { DeviceStore::Delete(_key); }
    // The value, which is gone then.
    T Take() const {
        T value = Get();
        Delete();
        return value;
    }

private:
    static T Read(const std::string& text) {
        if constexpr (std::same_as<T, DateTime>) {
            if (const std::optional<DateTime> date = DateTime::Parse(text)) return *date;
            // In the form of devices that are set to US English.
            if (const std::optional<DateTime> date = DateTime::Parse(text, "M/d/yyyy h:mm:ss tt"))
                return *date;
            throw JsonError(text);
        } else {
            T value{};
            FromJson(value, text, Form());
            return value;
        }
    }
    // A record may name a form of its own.
    static JsonOptions Form() {
        if constexpr (requires { T::KeptForm(); })
            return T::KeptForm();
        else
            return {};
    }

    std::string _key;
    T _otherwise;
};

// One for each of many things, whose ids stand in the key:
//   static const KeptEach<bool> IsDone{"TutorialCompleted_{0}", MergeRule::Higher};
//   IsDone(lesson).Set(true);
template <class T>
class KeptEach {
public:
    KeptEach(std::string_view key) : _key(key) {}
    KeptEach(std::string_view key, MergeRule rule) : KeptEach(key) {
        static_assert(!std::same_as<T, float>, "a float does not travel");
        FollowsPlayer{rule, {_key.substr(0, _key.find('{')) + "*"}};
    }
    template <class... Ids>
    Kept<T> operator()(const Ids&... ids) const {
        return Kept<T>(Format(_key, ids...));
    }

private:
    std::string _key;
};

}
