/*
 * Finds the art of an area by area id and art id, in a table that is completed and checked as it
 * loads. OnLoaded fills gaps from the area's theme and enforces the rules on ids that the getters
 * rely on. Two of the getters return pointers into the vectors, which hold only while those stay
 * unchanged.
 */
#include "app/Claw/AreaInfoDescriptions.h"

#include "app/Claw/ThemePictures.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"

namespace Snorb {

namespace {

using enum AreaArtID;

// Ties each art id to a part of a theme. An id that is not listed here gets no picture from the
// theme.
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

// What the description sets itself wins: an existing sprite stays, and an entry without one gains
// only the sprite and keeps its colours. The entry is looked up anew in each round because
// emplace_back can move the others.
void AddThemePictures(AreaDescription& area) {
    for (const auto& [id, part] : Pictures) {
        AreaArtDescription* art = FindBy(area.AreaArtDescriptions, &AreaArtDescription::Id, id);
        if (art == nullptr) art = &area.AreaArtDescriptions.emplace_back(AreaArtDescription{.Id = id});
        if (!art->Sprite) art->Sprite = ThemePicture(area.Theme, part);
    }
}

}

const AreaDescription* AreaInfoDescriptions::GetAreaDescription(int key) const {
    // Areas beyond the table share the entry that stands last in the list. With five descriptions,
    // key 7 gives the fifth, while a negative key goes on to the search and is logged as not
    // found.
    if (!Descriptions.empty() && key >= int(Descriptions.size())) return &Descriptions.back();
    const AreaDescription* area = FindBy(Descriptions, &AreaDescription::Id, key);
    if (area == nullptr) Log::Error("Cannot find area description: " + ToText(key));
    return area;
}

const AreaArtDescription* AreaInfoDescriptions::GetAreaArtDescription(int areaId, AreaArtID key) const {
    const AreaDescription* area = GetAreaDescription(areaId);
    if (area == nullptr) return nullptr;
    const AreaArtDescription* art = FindBy(area->AreaArtDescriptions, &AreaArtDescription::Id, key);
    if (art == nullptr) Log::Error("Cannot find area description: " + ToText(key));
    return art;
}

AreaArtMap AreaInfoDescriptions::GetAreaArtDescriptions(int areaId) const {
    AreaArtMap map;
    if (const AreaDescription* area = GetAreaDescription(areaId)) {
        for (const AreaArtDescription& art : area->AreaArtDescriptions) map.emplace(art.Id, art);
    }
    return map;
}

void AreaInfoDescriptions::OnLoaded() {
    Require(!Descriptions.empty(), "Descriptions", "there is none");
    // With as many entries as ids asked for, this also rules out doubled and stray ids. Three
    // areas numbered 0, 1 and 3 fail at 2.
    for (int id = 0; id < int(Descriptions.size()); id++)
        Require(FindBy(Descriptions, &AreaDescription::Id, id) != nullptr, ToText(id), "no area has this id");
    for (AreaDescription& area : Descriptions) {
        // Comes before the check for doubles, so that the entries added here are checked too.
        if (!area.Theme.empty()) AddThemePictures(area);
        std::set<AreaArtID> ids;
        for (const AreaArtDescription& art : area.AreaArtDescriptions)
            Require(ids.insert(art.Id).second, area.Name.Path(), ToText(art.Id) + " stands there twice");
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
