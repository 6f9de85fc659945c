#pragma once
#include "engine/Core/Math.h"
#include "engine/Localisation/LocalisedText.h"
#include "player/Inventory/BaseSheetDataContainer.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

enum class AreaArtID {
    Background,
    ClawMachineBackWindow,
    ClawMachineInside,
    ClawRightHook,
    ClawLeftHook,
    ClawCenter,
    ClawMachineInsideTop,
    ClawMachineForeground,
    ClawMachineSilhouettes,
    CheckboxBackground,
    ClawLine,
    MagnetPanelBacking,
    MagnetPanelStroke,
    ClawMachineFrontWindow,
};

// How one part of the claw machine looks in one area.
struct AreaArtDescription {
    RECORD(AreaArtDescription)

    AreaArtID Id = AreaArtID::Background;
    Ref<Engine::Sprite> Sprite;
    bool OverrideColor = false;
    Engine::Color Color;
    bool ForceHide = false;
    Engine::Color MagnetPanelBackingColor{1, 0, 0}, MagnetPanelStrokeColor{0, 0, 0};
    Engine::Color SilhouetteTint;
    std::vector<Ref<Engine::Sprite>> Silhouettes;
};

using AreaArtMap = std::map<AreaArtID, AreaArtDescription>;

struct AreaDescription {
    RECORD(AreaDescription)

    LocalisedText Name;
    int Id = 0;
    // Its folder in Themes, from which each part has its picture unless the list names another.
    std::string Theme;
    std::vector<AreaArtDescription> AreaArtDescriptions;
};

// How the areas are dressed. What is asked for and missing is logged and answered with none.
class AreaInfoDescriptions : public BaseSheetDataContainer {
    DESCRIBED(AreaInfoDescriptions, BaseSheetDataContainer)
public:
    std::vector<AreaDescription> Descriptions;

    // A key beyond the list means its last.
    const AreaDescription* GetAreaDescription(int key) const;
    const AreaArtDescription* GetAreaArtDescription(int areaId, AreaArtID key) const;
    AreaArtMap GetAreaArtDescriptions(int areaId) const;

protected:
    void OnLoaded() override;
};

}
