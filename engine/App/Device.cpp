/*
 * Answers questions about the machine from uname, asked anew at each call, and finds the name
 * server in the system's resolver file.
 */
#include "engine/App/Device.h"

#include "engine/Core/Describe.h"

#include <fstream>
#include <sstream>
#include <sys/utsname.h>

namespace Engine {

DESCRIBE(DeviceSettings) {
    Field<&Self::offline>();
}
SETTINGS_SECTION(DeviceSettings, deviceSettings, "local.device");

namespace {

utsname SystemNames() {
    // Zeroed first, so the texts are empty if uname fails.
    utsname names{};
    uname(&names);
    return names;
}

}

std::string Device::Platform() {
    return SystemNames().sysname;
}

std::string Device::Model() {
    return SystemNames().machine;
}

std::string Device::OperatingSystem() {
    return Platform() + " " + SystemNames().release;
}

std::string Device::NameServer() {
    std::ifstream file("/etc/resolv.conf");
    for (std::string line; std::getline(file, line);) {
        std::string keyword, address;
        // Lines with another keyword or no address are passed over; a missing file has no lines
        // and ends in the empty text.
        if (std::istringstream(line) >> keyword >> address && keyword == "nameserver") return address;
    }
    return {};
}

}
