/*
 * Cuts a member's bare name from the end of a signature.
 */
#include "engine/Core/Describe.h"

namespace Engine::Detail {

std::string_view NameAtEnd(std::string_view signature) {
    signature.remove_suffix(1);
    return signature.substr(signature.rfind(':') + 1);
}

}
