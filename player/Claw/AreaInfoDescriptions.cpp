#include "player/Claw/AreaInfoDescriptions.h"

#include "engine/Core/Describe.h"
#include "player/Claw/ThemeArt.h"

namespace Snorb {

namespace {

using enum AreaArtID;

constexpr std::pair<AreaArtID, const char*> Pictures[] = {
    {Background, "Backdrop"},
    {ClawMachineBackWindow, "Back"},
    {ClawMachineInside, "Heap"},
    {ClawMachineSilhouettes, "HeapFront"},
    {ClawMachineForeground, "Front"},
    {ClawCenter, "Hub"},
    {ClawRightHook, "Claw/FingerRight"},
    {ClawLeftHook, "Claw/FingerLeft"},
    {ClawMachineInsideTop, "Claw/Rail"},
    {CheckboxBackground, "Claw/Plate"},
    {ClawLine, "Claw/Cable"},
    {MagnetPanelBacking, "Claw/MagnetPanel"},
    {MagnetPanelStroke, "Claw/MagnetPanelStroke"},
    {ClawMachineFrontWindow, "Claw/Glass"},
};

}

const AreaDescription* AreaInfoDescriptions::GetAreaDescription(int key) const {
    return ThemeArt::Find(Descriptions, key, "area");
}

const AreaArtDescription* AreaInfoDescriptions::GetAreaArtDescription(int areaId, AreaArtID key) const {
    const AreaDescription* area = GetAreaDescription(areaId);
    if (area == nullptr) return nullptr;
    const AreaArtDescription* art = FindBy(area->AreaArtDescriptions, &AreaArtDescription::Id, key);
    if (art == nullptr) Log::Error("Cannot find area description: " + ToText(key));
    return art;
}

AreaArtMap AreaInfoDescriptions::GetAreaArtDescriptions(int areaId) const {
    const AreaDescription* area = GetAreaDescription(areaId);
    return area != nullptr ? ThemeArt::ByPart(area->AreaArtDescriptions) : AreaArtMap();
}

void AreaInfoDescriptions::OnLoaded() {
    Require(!Descriptions.empty(), "Descriptions", "there is none");
    for (int id = 0; id < int(Descriptions.size()); id++)
        Require(FindBy(Descriptions, &AreaDescription::Id, id) != nullptr, ToText(id), "no area has this id");
    for (AreaDescription& area : Descriptions) {
        ThemeArt::AddPictures(area.AreaArtDescriptions, area.Theme, Pictures);
        const std::string repeated = ThemeArt::Repeated(area.AreaArtDescriptions);
        Require(repeated.empty(), area.Name.Path(), repeated + " stands there twice");
    }
}

DESCRIBE(AreaArtDescription) {
    Field("Id", &Self::Id);
    Field("Sprite", &Self::Sprite);
    Field("OverrideColor", &Self::OverrideColor);
    Field("Color", &Self::Color);
    Field("ForceHide", &Self::ForceHide);
    Field("MagnetPanelBackingColor", &Self::MagnetPanelBackingColor);
    Field("MagnetPanelStrokeColor", &Self::MagnetPanelStrokeColor);
    Field("SilhouetteTint", &Self::SilhouetteTint);
    Field("Silhouettes", &Self::Silhouettes);
}

DESCRIBE(AreaDescription) {
    Field("Name", &Self::Name);
    Field("Id", &Self::Id);
    Field("Theme", &Self::Theme);
    Field("AreaArtDescriptions", &Self::AreaArtDescriptions);
}

DESCRIBE(AreaInfoDescriptions) {
    Field("Descriptions", &Self::Descriptions);
}

}
