#pragma once
#include "common/Namespaces.h"
#include "common/Posts/PlacementType.h"
#include "engine/Scene/Component.h"
#include "player/Inventory/CharacterSource.h"

// The small marks of cards and of the dialogs about Snorbels.

namespace Engine {
class Image;
struct Sprite;
class Text;
}

namespace Snorb {

struct MagnetsChangedArgs;

// Template: Collection/Size.
class CharacterSizeIndicator : public Component {
    DESCRIBED(CharacterSizeIndicator, Component)
public:
    void Setup(PlacementType type);

protected:
    void OnStarted() override;

private:
    Ref<SceneObject> _smallIndicator, _mediumIndicator, _largeIndicator, _extraLargeIndicator;
};

// How many of one size the player has. Template: Collection/OwnedAmount.
class OwnedAmountComponent : public Component {
    DESCRIBED(OwnedAmountComponent, Component)
public:
    void Setup(int amount);

protected:
    void OnStarted() override;

private:
    Ref<Sprite> _activeSprite, _inactiveSprite;
    Ref<Image> _sizeBackground;
    Ref<Text> _characterOwnedAmountText;
};

// Shows its locks on a Snorbel whose claw machine is not open to the player yet.
class CharacterSourceFeatureLockedComponent : public Component {
    DESCRIBED(CharacterSourceFeatureLockedComponent, Component)
public:
    void Setup(CharacterSource source);
    int UnlockLevel() const; // 0 for a source that is always open

protected:
    void OnCreated() override { Setup(_source); }

private:
    std::vector<Ref<SceneObject>> _seasonElements, _goldenClawElements;
    CharacterSource _source = CharacterSource::All;
};

// Counts the player's magnets, and tells about them when pressed.
class ShowMagnetInfoButton : public Component {
    DESCRIBED(ShowMagnetInfoButton, Component)
public:
    void Setup(int currentMagnetCount, int maxMagnets);
    void OpenMagnetInfo();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnMagnetsChanged(const MagnetsChangedArgs& args);

    Ref<SceneObject> _badge;
    Ref<Text> _magnetsCountText;
};

}
