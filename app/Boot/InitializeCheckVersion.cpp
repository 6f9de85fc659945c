/*
 * Compares the app's version with the minimum that the remote configuration sets for its platform,
 * and either lets the boot go on or puts up an update screen and blocks it. Versions are split at
 * their dots and compared as lists of numbers. A version that can't be read does not block, nor
 * does a missing screen template.
 */
#include "app/Boot/InitializeCheckVersion.h"

#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Values/TextUtility.h"
#include "engine/App/Device.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"

namespace Snorb {

// Without the zeros at its end, which make no difference.
static std::optional<std::vector<int>> PiecesOf(const std::string& version) {
    // "1.4.0" becomes {1, 4}, the same as "1.4". With its zero it would count as greater, since a
    // list that is only the beginning of another is the lesser one.
    std::vector<int> pieces;
    for (const std::string& text : TextUtility::Split(version, '.')) {
        const std::optional<int> piece = ParseNumber<int>(text);
        // One bad piece spoils the whole version: "1.4.b" gives nothing, not {1, 4}.
        if (!piece) return std::nullopt;
        pieces.push_back(*piece);
    }
    while (!pieces.empty() && pieces.back() == 0) pieces.pop_back();
    return pieces;
}

bool InitializeCheckVersion::IsVersionLessThan(const std::string& current, const std::string& minimum) {
    const auto own = PiecesOf(current), least = PiecesOf(minimum);
    // The lists are compared from the left and by number, so 1.9 is less than 1.10, where a
    // comparison of the texts would say the opposite. Equal versions are not less.
    return own && least && *own < *least;
}

static const RemoteRecord<InitializeCheckVersion::ForcedUpdateMinVersion> minimumVersions{
    InitializeCheckVersion::FORCED_UPDATE_MIN_VERSION_KEY};

static const RemoteCheck<InitializeCheckVersion::ForcedUpdateMinVersion> versions{
    [](const InitializeCheckVersion::ForcedUpdateMinVersion& least) -> std::string {
        // An empty text is accepted, for a platform that needs no minimum.
        const auto isFine = [](const std::string& text) { return text.empty() || PiecesOf(text); };
        if (!isFine(least.IOS)) return "IOS: expected a version such as 1.4.2";
        return isFine(least.Android) ? "" : "Android: expected a version such as 1.4.2";
    }};

Task<InitializationModule::Result> InitializeCheckVersion::InitializeInternal() {
    // This is the record itself; within this method it hides the check of the same name above.
    const ForcedUpdateMinVersion versions = minimumVersions.Get();
    const std::string& minimum = Device::Platform() == "Android" ? versions.Android : versions.IOS;
    if (!IsVersionLessThan(Device::AppVersion, minimum)) {
        Log::Info(Format("InitializeCheckVersion: Current version {0} meets the minimum required version "
                         "{1}. Continuing initialization.",
                         Device::AppVersion, minimum));
        co_return Result::Initialized;
    }
    Log::Info(Format("InitializeCheckVersion: Current version {0} is less than required minimum version {1}. "
                     "Showing update required UI.",
                     Device::AppVersion, minimum));
    // Without a screen to show, a blocked boot would leave the player with no word of why, so it
    // goes on.
    if (_updateRequiredTemplate == nullptr) {
        Log::Error("InitializeCheckVersion: The update screen's template is missing.");
        co_return Result::Initialized;
    }
    // Kept across scenes so that a change of scene can't take the screen away while the boot
    // stands still.
    Instantiate(*_updateRequiredTemplate)->KeepAcrossScenes();
    co_return Result::Blocking;
}

DESCRIBE(InitializeCheckVersion::ForcedUpdateMinVersion) {
    Field<&Self::Android>();
    Field<&Self::IOS>();
}

DESCRIBE(InitializeCheckVersion) {
    Field<&Self::_updateRequiredTemplate>();
}

}
