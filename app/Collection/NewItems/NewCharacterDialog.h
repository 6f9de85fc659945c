#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Posts/PlacementType.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "player/Inventory/CharacterSource.h"

namespace Engine {
class Animator;
class Image;
class Text;
}

namespace Common {
class FlyToTargetUI;
}

namespace Snorb {

struct CharacterResource;
class CharacterSizeIndicator;
struct CharacterSourceDescription;
class InfoPanel;
class InventoryService;
struct NewSnorbel;
class SingleSnorbelView;
class SnorbelsRewardItemUI;

// Presents a Snorbel that the player has just got, in the colours of its source. When it is closed, a first copy flies
// into its card in the index, and a prize of the area claw to its place in the machine. Then it finishes, exactly once,
// and is gone. It gives nothing: the Snorbel is in the inventory already.
class NewCharacterDialog : public BasePopupDialogController {
    DESCRIBED(NewCharacterDialog, BasePopupDialogController)
public:
    static Event<>& OnNewCharacterDialogClosed() { return *_closed; }

    void SetUpDialog(const NewSnorbel& snorbel, Action onDoneAction);
    void CloseDialog() override;
    bool IsInUse() const { return _characterResource != nullptr; }
    bool IsLeaving() const { return _isLeaving; }
    // Without waiting for any flight.
    void Finish();

    // For its animations to call.
    void BeginFlyTo() { StartRoutine(Fly()); }
    void TriggerIdleAnimation();
    void NewCharacterParticles();

private:
    void ShowSource(const CharacterSourceDescription* description);
    Routine Fly();
    Routine FlyIntoIndex(Ref<SceneObject> card);
    Routine FlyTo(FlyToTargetUI& flier, SceneObject& target);

    static inline AppStatic<Event<>> _closed;

    Ref<Animator> _animator;
    Ref<SingleSnorbelView> _characterView;
    Ref<InfoPanel> _infoPanel;
    Ref<CharacterSizeIndicator> _sizeIndicator;
    Ref<SceneObject> _magnetContainer, _newLabel, _newSizeContainer, _duplicateLabel, _namePlate,
        _preRegLabel, _characterPool;
    std::vector<Ref<SceneObject>> _objectsToShowWhenNew, _newObjectParticles;
    Ref<Text> _duplicateCountText, _characterPoolText;
    Ref<Image> _backgroundGradient, _tileBackground, _bottomBackground, _separator;
    Ref<Image> _characterPoolIcon, _characterPoolLogo, _brandLogo;
    Ref<SceneObject> _rewardParent, _newCharacterTarget;
    Ref<SnorbelsRewardItemUI> _flyToTargetUISnorbelTag;
    Ref<FlyToTargetUI> _flyToTargetUISnorbel;
    InventoryService* _inventory = nullptr;

    const CharacterResource* _characterResource = nullptr;
    CharacterSource _characterSource = CharacterSource::All;
    const CharacterSourceDescription* _characterSourceDescription = nullptr;
    Action _onDoneAction;
    Ref<SceneObject> _card; // in the index; unseen until the Snorbel has landed on it
    bool _new = false, _crafted = false, _isFromCapsule = false, _isLeaving = false;
};

}
