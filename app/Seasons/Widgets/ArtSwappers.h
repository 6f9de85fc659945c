#pragma once
#include "engine/Core/AppStatic.h"
#include "engine/Scene/Component.h"
#include "player/Seasons/SeasonInfoDescriptions.h"

namespace Snorb {

class LastChanceDescriptionService;
class SeasonDescriptionService;
class SeasonProgressService;

// Dresses the image of its own object from an art entry: picture, colour, size and place.
class ArtSwapper : public Component {
    DESCRIBED(ArtSwapper, Component)
public:
    virtual void Initialize() = 0;

protected:
    void OnCreated() override;
    void Dress(const SeasonArtDescription& art, bool keepsAlpha);

private:
    Vector3 _originalPosition;
};

// Follows the current season. One that was given no services shows the season that another has found last.
class SeasonImageByIdSwapper : public ArtSwapper {
    DESCRIBED(SeasonImageByIdSwapper, ArtSwapper)
public:
    void Initialize() override;
    void SetImage(const SeasonArtDescription* art);

protected:
    void OnCreated() override;

private:
    static inline AppStatic<int> _cachedSeasonId{[] { return -1; }};
    static inline AppStatic<Ref<const SeasonInfoDescriptions>> _cachedSeasonInfoDescriptions;

    SeasonArtID _seasonArtID = SeasonArtID::HeaderBackground;
    bool _doNotOverrideColorAlpha = false;
    SeasonProgressService* _seasonProgressService = nullptr;
    SeasonDescriptionService* _seasonDescriptionService = nullptr;
};

class LastChanceImageByIdSwapper : public ArtSwapper {
    DESCRIBED(LastChanceImageByIdSwapper, ArtSwapper)
public:
    void Initialize() override;
    void SetImage(const SeasonArtDescription* art);

private:
    SeasonArtID _artID = SeasonArtID::HeaderBackground;
    LastChanceDescriptionService* _lastChanceDescriptionService = nullptr;
};

}
