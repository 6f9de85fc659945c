/*
 * Gives types a readable name for messages, from the type description or else from the compiler's
 * function signature.
 */
#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Type.h"

namespace Common {

// How messages name a type: "Common.CoinsReward", "int".
template <class T>
std::string TypeName() {
    if constexpr (Described<T>) {
        return T::StaticType.FullName();
    } else if constexpr (std::is_same_v<T, std::string>) {
        return "text";
    } else {
        std::string_view signature = __PRETTY_FUNCTION__;
        // From a signature ending in "[T = int]", this skips through "T = " and then drops the
        // closing bracket.
        signature.remove_prefix(signature.find("T = ") + 4);
        std::string name(signature.substr(0, signature.size() - 1));
        for (size_t at; (at = name.find("::")) != std::string::npos;) name.replace(at, 2, ".");
        return name;
    }
}

}
