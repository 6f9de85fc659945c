#pragma once
#include "engine/App/Settings.h"
#include "engine/Core/Object.h"

namespace Engine {

// "local.device"
struct DeviceSettings {
    RECORD(DeviceSettings)
    bool offline = false; // as if the device had no network
};
extern SettingsSection<DeviceSettings> deviceSettings;

// What the game knows of the machine it runs on, and of its own build. The id by which a server knows the device is
// a secret: see DeviceId (engine/Store/Credentials.h).
class Device {
public:
    static constexpr const char* AppName = "Snorbels";
    static constexpr const char* AppVersion = "1.0.0";

    static std::string Platform();        // "Linux"
    static std::string Model();           // "x86_64"
    static std::string OperatingSystem(); // "Linux 6.1.0"
    // The first one that the system asks, or an empty text.
    static std::string NameServer();

    // Whether it is worth asking anybody. What is built in answers without a network, so only the settings say no.
    static bool IsInternetReachable() { return !deviceSettings->offline; }

    // The run has a window, and may use the desktop's browser and notifications.
    static bool IsOnDesktop() { return *_isOnDesktop; }
    static void SetOnDesktop() { *_isOnDesktop = true; }

private:
    static inline AppStatic<bool> _isOnDesktop;
};

}
