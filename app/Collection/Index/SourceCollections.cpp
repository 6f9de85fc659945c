/*
 * Presents one character source at a time: a summary with its progress, a button built on that
 * summary, and a popup that joins the summary to the source's cards. A source and a season index
 * together select what is shown. Setup stores the pair and calls Invalidate, and Rebuild later
 * reads the pair and asks the services for the figures and colours. The button is also invalidated
 * by season events, and its Open passes the same pair on to a command. The dialog is filled
 * through its Setup before it is opened.
 */
#include "app/Collection/Index/SnorbdexCollection.h"
#include "app/Navigation/CollectionDialogs.h"
#include "app/Navigation/DialogCommands.h"
#include "app/Widgets/TimerText.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/SeasonProgressService.h"

// The index source by source. Only content and CollectionDialogs name these.
namespace Snorb {

// Changes its colour when it is full.
class ProgressBar : public Component {
    DESCRIBED(ProgressBar, Component)
public:
    void Setup(int value, int maxValue) {
        // Testing for full first also covers a maxValue of 0: 0 >= 0 gives 1, and nothing is
        // divided by zero. Otherwise 3 of 12 fills 0.25; without the casts the integer division
        // would give 0. A value above the maximum stays at 1.
        _fill->SetFillAmount(value >= maxValue ? 1 : float(value) / float(maxValue));
        _fill->SetSprite(value >= maxValue ? _progressBarCompleteSprite.Get()
                                           : _progressBarInProgressSprite.Get());
        // The text is not capped as the fill is: 13 of 12 reads "13/12" beside a full bar.
        _progressText->SetText(Format("{0}/{1}", value, maxValue));
    }

private:
    Ref<Image> _fill;
    Ref<Text> _progressText;
    Ref<Sprite> _progressBarCompleteSprite, _progressBarInProgressSprite;
};

// One source in its colours, with how many of its Snorbels the player has.
class SourceSummary : public CollectionView {
    DESCRIBED(SourceSummary, CollectionView)
public:
    // Both fields are set before Invalidate, so that a Rebuild that follows cannot pair the new
    // source with the old season.
    void Setup(CharacterSource source, int seasonId) {
        _characterSource = source;
        _seasonId = seasonId;
        Invalidate();
    }

protected:
    void Rebuild() override {
        // Done before the description is looked up, so that a source without one still shows its
        // progress.
        _progressBar->Setup(
            _inventory->GetUniqueOwnedCharacterAmount(_characterSource, _seasonId),
            int(SnorbdexCollection::CharactersOf(*_resources, _characterSource, _seasonId).size()));
        const CharacterSourceDescription* description =
            _sourceDescriptions->GetSourceDescription(_characterSource, _seasonId);
        // Without a description the gradient, icon, name and panel keep what they showed before.
        if (description == nullptr) return;
        _topGradient->SetGradient(GradientKind::Vertical, description->gradientTintTop,
                                  description->gradientTintBottom);
        _sourceIcon->SetSprite(description->sourceIcon.Get());
        _sourceName->SetText(description->sourceName);
        // The panel picture is optional: the image is turned off where the description has none.
        _panel->SetEnabled(description->collectionPanel != nullptr);
        _panel->SetSprite(description->collectionPanel.Get());
    }

    // Content can preset the pair, since both are described as fields below; Setup overwrites it.
    // Protected, because the button reads it too.
    CharacterSource _characterSource = CharacterSource::All;
    int _seasonId = -1;

private:
    Ref<ProgressBar> _progressBar;
    Ref<Image> _topGradient, _sourceIcon, _panel;
    Ref<Text> _sourceName;
    CharacterSourceDescriptionService* _sourceDescriptions = nullptr;
};

// Opens the dialog of its source. That of the running season counts down to its end, and stands before the others.
class SnorbdexCollectionButton : public SourceSummary {
    DESCRIBED(SnorbdexCollectionButton, SourceSummary)
protected:
    // Which season runs can change without a new Setup, so both season events cause a Rebuild,
    // which decides afresh whether the countdown belongs on this button.
    void OnStarted() override {
        SeasonProgressService::OnSeasonRemoteConfigRead().Add(
            *this, [this](const SeasonRemoteConfigReadArgs&) { Invalidate(); });
        SeasonProgressService::OnSeasonChanged().Add(*this,
                                                     [this](const SeasonChangedArgs&) { Invalidate(); });
    }

    void Rebuild() override {
        SourceSummary::Rebuild();
        // Must stand before Current() in the condition below: the && stops there when there is no
        // season, so Current() is not dereferenced. A button for season 7 counts as running only
        // while the current index is 7 and its source is SeasonClaw.
        const bool hasSeason = _seasons->CurrentSeasonType() != SeasonType::None;
        const bool isRunning = _characterSource == CharacterSource::SeasonClaw && hasSeason &&
                               _seasons->Current()->Index() == _seasonId;
        _seasonTimerContainer->SetActive(isRunning);
        // Past this line a current season is known to exist, which reading its end needs. The
        // container was switched first, so that a season that is over loses its countdown.
        if (!isRunning) return;
        _seasonTimer->Init("", _seasons->Current()->EndTimestamp());
        // Index 1 rather than 0 leaves the first sibling in its place.
        Owner().SetSiblingIndex(1);
    }

private:
    void Open() { OpenSourceCollectionDialogCommand().Execute(_characterSource, _seasonId); }

    Ref<SceneObject> _seasonTimerContainer;
    Ref<TimerText> _seasonTimer;
    SeasonProgressService* _seasons = nullptr;
};

// The cards of one source.
class SnorbdexCollectionDialogController : public BasePopupDialogController {
    DESCRIBED(SnorbdexCollectionDialogController, BasePopupDialogController)
public:
    // The same pair goes to both parts, so that the progress figure and the cards tell of the same
    // source.
    void Setup(CharacterSource characterSource, int seasonId) {
        _summary->Setup(characterSource, seasonId);
        _collection->Initialize(characterSource, seasonId);
    }

private:
    Ref<SourceSummary> _summary;
    Ref<SnorbdexBySourceCollection> _collection;
};

void CollectionDialogs::InstantiateSnorbdexCollectionDialog(CharacterSource characterSource, int seasonId) {
    // Filled first and opened after, so that it does not appear with an earlier source. Both calls
    // must use the same template name, or another dialog would open than the one set up.
    Dialog<SnorbdexCollectionDialogController>("Collection/SourceDialog").Setup(characterSource, seasonId);
    Open("Collection/SourceDialog");
}

DESCRIBE(ProgressBar) {
    Field<&Self::_fill>("fill");
    Field<&Self::_progressText>("progressText");
    Field<&Self::_progressBarCompleteSprite>("progressBarCompleteSprite");
    Field<&Self::_progressBarInProgressSprite>("progressBarInProgressSprite");
}

DESCRIBE(SourceSummary) {
    // Only this service is injected here; the inventory and the resources that Rebuild also uses
    // are inherited.
    Inject(&Self::_sourceDescriptions);
    Field<&Self::_characterSource>("characterSource");
    Field<&Self::_seasonId>("seasonId");
    Field<&Self::_progressBar>("progressBar");
    Field<&Self::_topGradient>("topGradient");
    Field<&Self::_sourceIcon>("sourceIcon");
    Field<&Self::_sourceName>("sourceName");
    Field<&Self::_panel>("panel");
}

DESCRIBE(SnorbdexCollectionButton) {
    Inject(&Self::_seasons);
    Field<&Self::_seasonTimerContainer>("seasonTimerContainer");
    Field<&Self::_seasonTimer>("seasonTimer");
    // Open is private and has no caller in this code; it is reached through this description.
    Operation<&Self::Open>();
}

DESCRIBE(SnorbdexCollectionDialogController) {
    Field<&Self::_summary>("summary");
    Field<&Self::_collection>("collection");
}

}
