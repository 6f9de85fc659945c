#pragma once
#include "engine/Core/Math.h"
#include "engine/Localisation/LocalisedText.h"
#include "player/Inventory/BaseSheetDataContainer.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

enum class SeasonArtID {
    HeaderBackground,
    CollectionBackground,
    HorizontalLine,
    ProgressBar,
    HeaderLogo,
    TokenIcon,
    TabActive,
    TabInactive,
    Background,
    ClawMachineBackWindow,
    ClawMachineInside,
    ClawRightHook,
    ClawLeftHook,
    ClawCenter,
    ClawMachineInsideTop,
    ClawMachineForeground,
    ClawMachineSilhouettes,
    CharacterIcon,
    BackgroundIcon,
    ModalBackground,
    ModalEnd,
    ModalContentBackground,
    Pattern,
    VerticalGradient,
    Stroke,
    RoundProgressBar,
    RoundProgressBackground,
    ClawMachineShadow,
    ClawLine,
    ForegroundDecoration,
    MagnetPanelBacking,
    MagnetPanelStroke,
    ClawMachineFrontWindow,
    Podium,
    ColorGradientTop = 38,
    ColorGradientBottom,
    ColorGradient,
    ColorDark1,
    ColorDark2,
    ColorMedium,
    ColorLight,
    ClawMachineIcon,
    BackgroundClawMachineSky,
    BackgroundClawMachineGround,
    BackgroundPromoSky,
    BackgroundPromoGround,
    BackgroundHeaderSky,
    BackgroundHeaderGround,
    StickerIcon,
    PromoPanel,
};

// How one part of a season's screens looks in one theme.
struct SeasonArtDescription {
    RECORD(SeasonArtDescription)

    SeasonArtID Id = SeasonArtID::HeaderBackground;
    Ref<Engine::Sprite> Sprite;
    Engine::Color Color{0, 0, 0, 0};
    Engine::Color TopColor{0, 0, 0, 0}, BottomColor{0, 0, 0, 0}; // a gradient
    bool OverrideWidth = false, OverrideHeight = false, OverrideOffset = false;
    float Width = 0, Height = 0;
    Vector2 Offset;
};

using SeasonArtMap = std::map<SeasonArtID, SeasonArtDescription>;

struct SeasonDescription {
    RECORD(SeasonDescription)

    LocalisedText Name;
    int Id = 0;
    // Its folder in Themes, from which each part has its picture unless the list names another.
    std::string Theme;
    std::vector<SeasonArtDescription> SeasonArtDescriptions;
};

// How the seasons are dressed. What is asked for and missing is logged and answered with none.
class SeasonInfoDescriptions : public BaseSheetDataContainer {
    DESCRIBED(SeasonInfoDescriptions, BaseSheetDataContainer)
public:
    std::vector<SeasonDescription> Descriptions;

    // Seasons beyond the list look like its last.
    const SeasonDescription* GetSeasonDescription(int key) const;
    const SeasonArtDescription* GetSeasonArtDescription(int seasonId, SeasonArtID key) const;
    SeasonArtMap GetSeasonArtDescriptions(int seasonId) const;

protected:
    void OnLoaded() override;
};

// The last-chance machine has one look: the first of its list.
class LastChanceInfoDescriptions : public SeasonInfoDescriptions {
    DESCRIBED(LastChanceInfoDescriptions, SeasonInfoDescriptions)
public:
    const SeasonArtDescription* GetLastChanceArtDescription(SeasonArtID key) const;
};

}
