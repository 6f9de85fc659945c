/*
 * Answers how a part of a season's screens looks. On loading, the list of each season is filled up
 * with pictures from its theme's folder and then checked for repeats, so that later lookups read a
 * finished list. They go from the season's id to the season and from there to the part, and the
 * pointers they return lead into Descriptions, so they hold only while that list stays unchanged.
 */
#include "player/Seasons/SeasonInfoDescriptions.h"

#include "engine/Core/Describe.h"
#include "player/Claw/ThemeArt.h"

namespace Snorb {

namespace {

using enum SeasonArtID;

// Which picture of a theme's folder a part takes. Parts may share one: Background,
// BackgroundClawMachineSky and BackgroundPromoSky are all cut from Backdrop. Colour parts such as
// ColorDark1 have no row, so they must come from the season's own list.
constexpr std::pair<SeasonArtID, const char*> Pictures[] = {
    {Background, "Backdrop"},
    {BackgroundClawMachineSky, "Backdrop"},
    {BackgroundPromoSky, "Backdrop"},
    {HeaderBackground, "Banner"},
    {BackgroundHeaderSky, "Banner"},
    {BackgroundClawMachineGround, "Ground"},
    {BackgroundPromoGround, "Ground"},
    {BackgroundHeaderGround, "Ground"},
    {HeaderLogo, "Badge"},
    {TokenIcon, "Token"},
    {Pattern, "Pattern"},
    {Podium, "Podium"},
    {ClawMachineIcon, "Icon"},
    {ForegroundDecoration, "Drift1"},
    {ClawMachineBackWindow, "Back"},
    {ClawMachineInside, "Heap"},
    {ClawMachineSilhouettes, "HeapFront"},
    {ClawMachineForeground, "Front"},
    {ClawCenter, "Hub"},
    {ClawRightHook, "Claw/FingerRight"},
    {ClawLeftHook, "Claw/FingerLeft"},
    {ClawMachineInsideTop, "Claw/Rail"},
    {ClawLine, "Claw/Cable"},
    {ClawMachineShadow, "Claw/Shadow"},
    {MagnetPanelBacking, "Claw/MagnetPanel"},
    {MagnetPanelStroke, "Claw/MagnetPanelStroke"},
    {ClawMachineFrontWindow, "Claw/Glass"},
};

}

const SeasonDescription* SeasonInfoDescriptions::GetSeasonDescription(int key) const {
    return ThemeArt::Find(Descriptions, key, "season");
}

const SeasonArtDescription* SeasonInfoDescriptions::GetSeasonArtDescription(int seasonId,
                                                                            SeasonArtID key) const {
    const SeasonDescription* season = GetSeasonDescription(seasonId);
    // The error below blames the art key, so it is kept for a season that exists but lacks the
    // part.
    if (season == nullptr) return nullptr;
    const SeasonArtDescription* art = FindBy(season->SeasonArtDescriptions, &SeasonArtDescription::Id, key);
    if (art == nullptr)
        Log::Error(Format("Cannot find season description season id '{0}' art key '{1}'", seasonId, key));
    return art;
}

SeasonArtMap SeasonInfoDescriptions::GetSeasonArtDescriptions(int seasonId) const {
    const SeasonDescription* season = GetSeasonDescription(seasonId);
    return season != nullptr ? ThemeArt::ByPart(season->SeasonArtDescriptions) : SeasonArtMap();
}

void SeasonInfoDescriptions::OnLoaded() {
    for (SeasonDescription& season : Descriptions) {
        // Pictures go in before the check for repeats, so that it covers them too. A part's
        // default colour is all zeros; those added here get ones instead.
        ThemeArt::AddPictures(season.SeasonArtDescriptions, season.Theme, Pictures, {.Color = {1, 1, 1}});
        const std::string repeated = ThemeArt::Repeated(season.SeasonArtDescriptions);
        Require(repeated.empty(), season.Name.Path(), repeated + " stands there twice");
    }
}

const SeasonArtDescription* LastChanceInfoDescriptions::GetLastChanceArtDescription(SeasonArtID key) const {
    // Descriptions[0] needs an entry. An empty list answers null, and nothing is logged here.
    if (Descriptions.empty()) return nullptr;
    const SeasonArtDescription* art =
        FindBy(Descriptions[0].SeasonArtDescriptions, &SeasonArtDescription::Id, key);
    if (art == nullptr) Log::Error("Cannot find art description: " + ToText(key));
    return art;
}

DESCRIBE(SeasonArtDescription) {
    Field<&Self::Id>();
    Field<&Self::Sprite>();
    Field<&Self::Color>();
    Field<&Self::TopColor>();
    Field<&Self::BottomColor>();
    Field<&Self::OverrideWidth>();
    Field<&Self::Width>();
    Field<&Self::OverrideHeight>();
    Field<&Self::Height>();
    Field<&Self::OverrideOffset>();
    Field<&Self::Offset>();
}

DESCRIBE(SeasonDescription) {
    Field<&Self::Name>();
    Field<&Self::Id>();
    Field<&Self::Theme>();
    Field<&Self::SeasonArtDescriptions>();
}

DESCRIBE(SeasonInfoDescriptions) {
    Field<&Self::Descriptions>();
}

// No fields of its own: the list that it reads is described by the base class.
DESCRIBE(LastChanceInfoDescriptions) {}

}
