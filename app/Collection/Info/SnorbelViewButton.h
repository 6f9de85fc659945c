#pragma once
#include "common/Posts/PlacementType.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"
#include "player/Inventory/CharacterSource.h"

namespace Snorb {

struct CharacterCollectionItem;
struct CharacterResource;
class CharacterSizeIndicator;
class DailyMissionsService;
class SingleSnorbelView;

// From where the dialog about a Snorbel was opened.
enum class InfoDialogState {
    None,
    Locked,
    MySquad,
    Feed,
    SnorbGuide,
    GoldenClawCollection,
    SeasonCollection
};

// Whom that dialog shows, and which of its buttons may appear.
struct SnorbelsInfoSettings {
    // With the buttons that go with the state.
    static SnorbelsInfoSettings For(const CharacterResource& character, Snorb::InfoDialogState state,
                                    Common::PlacementType placementType = Common::PlacementType::None);

    const CharacterResource* Character = nullptr;
    Common::PlacementType PlacementType = Common::PlacementType::None; // none: all sizes together
    bool DisableMagnetButton = false, EnableEngagement = false;
    Snorb::CharacterSource CharacterSource = Snorb::CharacterSource::All;
    bool DisableWishlistButton = false, EnableFavorite = false, EnableCraftButton = false;
    std::string PostId;
    std::function<void()> PurchaseDoneAction;
    Snorb::InfoDialogState InfoDialogState = Snorb::InfoDialogState::None;
};

// Makes the button on its object open the dialog about a Snorbel: the one of its last set-up. Where it has a view, it
// shows the Snorbel there.
class SnorbelViewButton : public Component {
    DESCRIBED(SnorbelViewButton, Component)
public:
    void Setup(SnorbelsInfoSettings settings);
    void Setup(const CharacterCollectionItem& collectionItem, PlacementType placementType,
               InfoDialogState state);
    // In the index.
    void SetupOwned(const CharacterCollectionItem& collectionItem);
    void SetupLocked(const CharacterCollectionItem& collectionItem);

    // The player has taken the coins that a Snorbel held out on this object.
    static Event<const SceneObject&>& OnCoinsTaken() { return *_onCoinsTaken; }

    const CharacterResource* GetCharacterResource() const { return _settings.Character; }
    void SetButtonActive(bool active);
    void EngagementAction();

private:
    void OnClicked();

    static inline AppStatic<Event<const SceneObject&>> _onCoinsTaken;

    Ref<SingleSnorbelView> _singleSnorbelView;
    Ref<CharacterSizeIndicator> _sizeIndicator;
    Ref<SceneObject> _engagementButton;
    bool _enableForFindSnorbTask = false; // it stands in the feed, where a tap counts for missions
    DailyMissionsService* _missions = nullptr;
    SnorbelsInfoSettings _settings;
};

}
