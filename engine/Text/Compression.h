#pragma once
#include <string>
#include <string_view>

namespace Engine {

std::string Compress(std::string_view data);
// Empty for what is no compressed data, and for more than a text of ours can be.
std::string Uncompress(std::string_view data);

}
