/*
 * Looks up how an area and its parts are dressed, and completes and checks the table when it is
 * loaded. Loading first makes sure that the ids have no gaps, then fills in the pictures from the
 * area's theme folder. The lookups read the completed lists, either one part at a time or as a map
 * by part.
 */
#include "player/Claw/AreaInfoDescriptions.h"

#include "engine/Core/Describe.h"
#include "player/Claw/ThemeArt.h"

namespace Snorb {

namespace {

using enum AreaArtID;

// The picture of each part, relative to the theme's folder. OnLoaded passes this table on together
// with the area's Theme.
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
    // The failed search for the area has been logged already, so no second message follows.
    if (area == nullptr) return nullptr;
    const AreaArtDescription* art = FindBy(area->AreaArtDescriptions, &AreaArtDescription::Id, key);
    if (art == nullptr) Log::Error("Cannot find area description: " + ToText(key));
    return art;
}

AreaArtMap AreaInfoDescriptions::GetAreaArtDescriptions(int areaId) const {
    const AreaDescription* area = GetAreaDescription(areaId);
    // An area that is not found gives an empty map, so callers need no null check here.
    return area != nullptr ? ThemeArt::ByPart(area->AreaArtDescriptions) : AreaArtMap();
}

void AreaInfoDescriptions::OnLoaded() {
    Require(!Descriptions.empty(), "Descriptions", "there is none");
    // Three descriptions need the ids 0, 1 and 2. As there are as many entries as ids, this also
    // rules out duplicates. AreaService counts through the ids in this way and dereferences the
    // result.
    for (int id = 0; id < int(Descriptions.size()); id++)
        Require(FindBy(Descriptions, &AreaDescription::Id, id) != nullptr, ToText(id), "no area has this id");
    for (AreaDescription& area : Descriptions) {
        ThemeArt::AddPictures(area.AreaArtDescriptions, area.Theme, Pictures);
        // Checked after the pictures are added, so that the finished list is what gets tested. A
        // map by part has room for one entry per id.
        const std::string repeated = ThemeArt::Repeated(area.AreaArtDescriptions);
        Require(repeated.empty(), area.Name.Path(), repeated + " stands there twice");
    }
}

DESCRIBE(AreaArtDescription) {
    Field<&Self::Id>();
    Field<&Self::Sprite>();
    Field<&Self::OverrideColor>();
    Field<&Self::Color>();
    Field<&Self::ForceHide>();
    Field<&Self::MagnetPanelBackingColor>();
    Field<&Self::MagnetPanelStrokeColor>();
    Field<&Self::SilhouetteTint>();
    Field<&Self::Silhouettes>();
}

DESCRIBE(AreaDescription) {
    Field<&Self::Name>();
    Field<&Self::Id>();
    Field<&Self::Theme>();
    Field<&Self::AreaArtDescriptions>();
}

DESCRIBE(AreaInfoDescriptions) {
    Field<&Self::Descriptions>();
}

}
