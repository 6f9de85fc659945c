#pragma once
#include "common/Namespaces.h"

#include <string>
#include <string_view>

namespace Engine {
class LocalisedText;
}

// For checks of remote records (RemoteRecord.h): what is wrong with a member, or an empty text.
namespace Common::Mistakes {

struct Member {
    std::string_view name;
    const std::string& text;
};

// Of two times in that form, the first comes before the second. Either may be left out.
std::string InTimes(const Member& start, const Member& end, std::string_view format);
std::string InText(std::string_view name, const LocalisedText& text);
// It may be left out.
std::string InProduct(const Member& product);

}
