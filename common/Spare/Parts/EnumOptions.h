#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Enumeration.h"
#include "engine/Core/JsonForm.h"

namespace Engine {
template <class T>
struct CustomValue;
template <class T>
struct ValueOf;
}

namespace Common {

// A field of a table that holds one value for each value of an enumeration. When the enumeration has changed
// since the table was written, reading and writing bring it into shape: entries go by their place, not by
// their key.
template <class T, class U>
class EnumOptions {
public:
    struct Option {
        T Key{};
        U Value{};
    };

    const std::vector<Option>& Options() const { return _options; }
    // The default of its type for a key that has no entry.
    U GetOption(T key) const {
        for (const Option& option : _options) {
            if (option.Key == key) return option.Value;
        }
        return {};
    }

private:
    friend CustomValue<EnumOptions>;

    static std::vector<Option> Shaped(std::vector<Option> options) {
        const std::vector<T> keys = ValuesOf<T>();
        options.resize(keys.size());
        for (size_t i = 0; i < keys.size(); i++) options[i].Key = keys[i];
        return options;
    }

    std::vector<Option> _options;
};

}

template <class T, class U>
struct Engine::CustomValue<Common::EnumOptions<T, U>> {
    using Options = Common::EnumOptions<T, U>;

    static Json ToJson(const Options& options) {
        Json list = Json::Array();
        for (const auto& option : Options::Shaped(options._options)) {
            Json entry = Json::Object();
            entry.Set("Key", std::string(NameOf(option.Key)));
            entry.Set("Value", WriteValue(ValueOf<U>::value, &option.Value));
            list.Add(std::move(entry));
        }
        return list;
    }
    static void FromJson(Options& options, const Json& json) {
        std::vector<typename Options::Option> read;
        for (const Json& entry : json.Items()) {
            if (const Json* value = entry.Find("Value")) {
                ReadValue(ValueOf<U>::value, &read.emplace_back().Value, *value);
            } else {
                read.emplace_back();
            }
        }
        options._options = Options::Shaped(std::move(read));
    }
};
