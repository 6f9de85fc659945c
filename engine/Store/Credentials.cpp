#include "engine/Store/Credentials.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/Profile.h"
#include "engine/Text/Digest.h"

#include <unistd.h>

namespace Engine {

static AppStatic<std::string> deviceId;
// Where there is no profile, secrets last as long as the run.
static AppStatic<std::map<std::string, std::string, std::less<>>> unsaved;

static std::string ReadDeviceId() {
    if (Profile::Folder().empty()) return NewGuid();
    const std::string path = Profile::Folder() + "/device-id";
    if (const auto kept = PrivateFile::Read(path)) {
        if (IsGuid(*kept)) return *kept;
        Log::Error("The device's id is damaged; it gets a new one.");
        PrivateFile::SetAside(path);
    } else if (PrivateFile::Exists(path)) {
        // It is there and cannot be read just now: the next run may, so it is not replaced.
        return NewGuid();
    }
    std::string fresh = NewGuid();
    PrivateFile::Write(path, fresh);
    return fresh;
}

const std::string& DeviceId::Get() {
    if (deviceId->empty()) *deviceId = ReadDeviceId();
    return *deviceId;
}

std::string DeviceId::Alias() {
    char host[256] = {};
    gethostname(host, sizeof host - 1);
    const std::string machine = PrivateFile::Read("/etc/machine-id").value_or("");
    return HmacSha256(Get(), machine + host + Profile::Folder()).substr(0, 8);
}

// Names become file names, so that whatever they hold stays in the folder.
static std::string PathOf(std::string_view name) {
    return Profile::Folder() + "/credentials/" + HmacSha256("credential", name);
}

std::optional<std::string> Credentials::Get(std::string_view name) {
    if (!Profile::Folder().empty()) return PrivateFile::Read(PathOf(name));
    const auto found = unsaved->find(name);
    if (found == unsaved->end()) return {};
    return found->second;
}

bool Credentials::Set(std::string_view name, std::string_view secret) {
    if (!Profile::Folder().empty()) {
        return PrivateFile::MakeFolder(Profile::Folder() + "/credentials") &&
               PrivateFile::Write(PathOf(name), secret);
    }
    (*unsaved)[std::string(name)] = secret;
    return true;
}

bool Credentials::Delete(std::string_view name) {
    if (!Profile::Folder().empty()) return PrivateFile::Delete(PathOf(name));
    unsaved->erase(std::string(name));
    return true;
}

}
