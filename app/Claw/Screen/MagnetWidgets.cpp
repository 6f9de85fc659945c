/*
 * Redraws the parts of a screen that depend on a magnet's hunt. A base widget settles which claw
 * machine it follows, listens to the player's magnet events and to that machine's pull and state
 * events, and keeps the last pull it saw. Every such event ends in a call of Show, where the
 * derived widgets turn the hunt's numbers into sprites, animator parameters, scales or active
 * flags. Each widget holds its own copy of the last pull, so each has to hear the events itself.
 * The countdown text and the info dialog stand apart from that base and read the progression
 * handler directly.
 */
#include "app/Navigation/ClawDialogs.h"
#include "app/Widgets/SceneObjectUtility.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Hud/NewLivesTimerView.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Seasons/SeasonClawMachineService.h"

// What shows a magnet's hunt on any of the three claw machines. Only content names these.
namespace Snorb {

// Follows the hunt of one machine: the one whose source the nearest widget at or above it names, else the area claw.
class MagnetWidget : public Component {
    DESCRIBED(MagnetWidget, Component)
protected:
    // Source is asked here to choose the subscriptions, and again whenever Show needs it. Moving a
    // started widget under another source would change the numbers it reads, but not the machine
    // it listens to.
    void OnStarted() override {
        const auto refresh = [this](const auto&) { Refresh(); };
        // The flag is set before the redraw, so that the widgets already treat this pull as
        // undecided although its arguments tell the outcome.
        const auto onPull = [this](const MagnetizedPullsChangedArgs& pull) {
            _pull = pull;
            _isPullUnderWay = true;
            Refresh();
        };
        // Generic because the machines report changes of their own state types; decltype finds
        // PendingPrize in whichever type arrives. Leaving that state is the claim. Only the flag
        // is dropped then: _pull stays, since the outcome is to be shown from now on.
        const auto onState = [this](const auto& change) {
            if (change.PreviousState == decltype(change.PreviousState)::PendingPrize) _isPullUnderWay = false;
            Refresh();
        };
        PKXProgressionHandler::OnMagnetAmountChanged().Add(*this, refresh);
        // A new magnet begins a new hunt. Without the reset, SpentPulls and HasCaught would go on
        // answering for the previous one.
        PKXProgressionHandler::OnMagnetActivated().Add(*this, [this](const MagnetActivatedArgs&) {
            _pull.reset();
            Refresh();
        });
        // The three checks are independent, not alternatives, because a widget with the source All
        // subscribes to every machine.
        if (Follows(CharacterSource::AreaClaw)) {
            ClawMachineService::OnMagnetizedPullsChanged().Add(*this, onPull);
            ClawMachineService::OnStateChanged().Add(*this, onState);
        }
        if (Follows(CharacterSource::SeasonClaw)) {
            SeasonClawMachineService::OnMagnetizedPullsChanged().Add(*this, onPull);
            SeasonClawMachineService::OnStateChanged().Add(*this, onState);
        }
        if (Follows(CharacterSource::LastChance)) {
            LastChanceClawMachineService::OnMagnetizedPullsChanged().Add(*this, onPull);
            LastChanceClawMachineService::OnStateChanged().Add(*this, onState);
        }
        Refresh();
    }
    void OnEnabled() override { Refresh(); }
    // Offered to content as an operation. It does nothing from the moment a magnetized pull is
    // reported until its prize is claimed.
    void Explain() {
        if (!_isPullUnderWay) ClawDialogs::Instance()->InstantiateMagnetInfoDialog();
    }
    // Runs on start, on each enabling and after every event, so it must set the whole look each
    // time and also undo what an earlier call has set.
    virtual void Show(const PKXProgressionHandler& player) = 0;

    // The walk starts at the widget's own object, so its own source wins over a parent's: an unset
    // checkbox under a panel set to SeasonClaw follows the season claw. If several widgets share
    // an object, the first with a source decides for all of them.
    CharacterSource Source() const {
        for (const SceneObject* object = &Owner(); object != nullptr; object = object->Parent()) {
            for (const MagnetWidget* widget : object->GetComponents<MagnetWidget>()) {
                if (widget->_characterSource) return *widget->_characterSource;
            }
        }
        return CharacterSource::AreaClaw;
    }
    // The machine forgets them as the magnet catches, but the last pull still names them.
    int SpentPulls() const {
        if (_pull) return _pull->MagnetizedPullCount;
        if (Source() == CharacterSource::SeasonClaw) return _seasonClaw->SpentMagnetPulls();
        if (Source() == CharacterSource::LastChance) return _lastChanceClaw->SpentMagnetPulls();
        // For the source All there is no single machine to ask, so the count is 0 until a pull has
        // been seen.
        return Source() == CharacterSource::AreaClaw ? _areaClaw->SpentMagnetPulls() : 0;
    }
    bool HasCaught() const { return _pull && _pull->MagnetizedPullSuccess; }

    std::optional<MagnetizedPullsChangedArgs> _pull; // the last of this hunt that was seen
    bool _isPullUnderWay = false;                    // its prize is not claimed yet

private:
    bool Follows(CharacterSource source) const {
        return Source() == source || Source() == CharacterSource::All;
    }
    void Refresh() { Show(*PKXProgressionHandler::Instance()); }

    // Empty means that the source is inherited from above, which is not the same as naming
    // AreaClaw.
    std::optional<CharacterSource> _characterSource;
    ClawMachineService* _areaClaw = nullptr;
    SeasonClawMachineService* _seasonClaw = nullptr;
    LastChanceClawMachineService* _lastChanceClaw = nullptr;
};

// Charges an animator step by step, until the pull that can't fail.
class AnimatorSetMagnetStepValue : public MagnetWidget {
    DESCRIBED(AnimatorSetMagnetStepValue, MagnetWidget)
protected:
    void Show(const PKXProgressionHandler& player) override {
        // The trigger is raised as long as no pull of this hunt has been seen, and taken back once
        // one has, so that an unused one from an earlier draw does not carry over.
        _pull ? _animator->ResetTrigger("SkipAnticipation") : _animator->SetTrigger("SkipAnticipation");
        // A catch fills the charge whichever pull made it: with a maximum of 5 and a catch on pull
        // 2, the step is 5 and not 2.
        _animator->SetInteger("MagnetStep", HasCaught() ? player.MaxMagnetPulls() : SpentPulls());
        _animator->SetBool("MagnetSuccess", HasCaught());
    }

private:
    Ref<Animator> _animator;
};

// Shows its elements while something holds, or with "_negate" while it does not.
class MagnetElementToggle : public MagnetWidget {
    DESCRIBED(MagnetElementToggle, MagnetWidget)
protected:
    virtual bool Holds(const PKXProgressionHandler& player) const = 0;
    void Show(const PKXProgressionHandler& player) override {
        // Unequal flags show the elements: a condition that holds, with _negate set, gives false
        // and hides them.
        SceneObjectUtility::SetSceneObjectsActive(_elements, Holds(player) != _negate);
    }

private:
    bool _negate = false;
    std::vector<Ref<SceneObject>> _elements;
};

// For the source All: while the next magnet is being waited for.
class IsMagnetActiveElementEnabledToggle : public MagnetElementToggle {
    DESCRIBED(IsMagnetActiveElementEnabledToggle, MagnetElementToggle)
protected:
    bool Holds(const PKXProgressionHandler& player) const override {
        return Source() == CharacterSource::All ? !player.HasMagnetRegenerationTimeExpired()
                                                : player.IsMagnetActive(Source());
    }
};

// Holds as soon as the catching pull is reported, without waiting for the claim, and goes on
// holding until the next magnet is activated.
class OnMagnetSuccessEnableToggle : public MagnetElementToggle {
    DESCRIBED(OnMagnetSuccessEnableToggle, MagnetElementToggle)
protected:
    bool Holds(const PKXProgressionHandler&) const override { return HasCaught(); }
};

// Shows the hunted character. With no name, or one that the resources don't know, the last picture
// stays.
class MagnetizedCharacter : public MagnetWidget {
    DESCRIBED(MagnetizedCharacter, MagnetWidget)
protected:
    void Show(const PKXProgressionHandler& player) override {
        if (player.MagnetizedSnorbName().empty()) return;
        if (const CharacterResource* hunted = _resources->GetCharacter(player.MagnetizedSnorbName()))
            _characterImage->SetSprite(hunted->Sprite.Get());
    }

private:
    Ref<Image> _characterImage;
    ResourceService* _resources = nullptr;
};

// One pull of the hunt. It tells how that went only when the prize has been claimed.
class MagnetizedCheckbox : public MagnetWidget {
    DESCRIBED(MagnetizedCheckbox, MagnetWidget)
public:
    int MagnetizedPullNumber() const { return _magnetizedPullNumber; }

protected:
    void Show(const PKXProgressionHandler& player) override {
        Image& image = *GetComponent<Image>();
        // A box beyond the maximum only loses its image; its object stays active.
        image.SetEnabled(_magnetizedPullNumber <= player.MaxMagnetPulls());
        const bool isLatest = _magnetizedPullNumber == SpentPulls();
        // With two pulls spent and the second under way, box 1 is failed, box 2 selected and box 3
        // unselected. After the claim box 2 turns to success or failed. Earlier boxes can be
        // called failed without a record of their own, because a catch would have ended the hunt.
        const Sprite* sprite = _magnetizedPullNumber > SpentPulls() ? _checkboxUnselected
                               : isLatest && _isPullUnderWay        ? _checkboxSelected
                               : isLatest && HasCaught()            ? _checkboxSuccess
                                                                    : _checkboxFailed;
        image.SetSprite(sprite);
    }

private:
    Ref<Sprite> _checkboxSelected, _checkboxUnselected, _checkboxFailed, _checkboxSuccess;
    // Counts from 1, as it is compared with numbers of pulls: box 1 is spent as soon as SpentPulls
    // is 1.
    int _magnetizedPullNumber = 1;
};

// Shows the boxes of the pulls that were made.
class MagnetizedCheckboxContainer : public MagnetWidget {
    DESCRIBED(MagnetizedCheckboxContainer, MagnetWidget)
protected:
    void Show(const PKXProgressionHandler&) override {
        // Boxes go by their own number, not by their order among the children, and are measured
        // against the container's count: after two pulls, boxes 1 and 2 have scale 1 and the rest
        // 0.
        for (const MagnetizedCheckbox* box : GetComponentsInChildren<MagnetizedCheckbox>(true))
            box->Owner().SetLocalScale(
                box->MagnetizedPullNumber() <= SpentPulls() ? 1.f : 0.f); // it must go on listening
    }
};

// How long the hunt lasts, which is when the next magnet comes.
class MagnetExpireTimeText : public Component {
    DESCRIBED(MagnetExpireTimeText, Component)
protected:
    // Set in every frame, because the remaining time runs down without an event.
    void OnFrame() override {
        _magnetExpireTimeText->SetText(NewLivesTimerView::TimeText(
            PKXProgressionHandler::Instance()->GetMagnetRegenerationTimeRemaining()));
    }

private:
    Ref<Text> _magnetExpireTimeText;
};

// Explains magnets, or the hunt that is on, and counts the player's.
class MagnetInfoDialog : public BasePopupDialogController {
    DESCRIBED(MagnetInfoDialog, BasePopupDialogController)
public:
    void Setup(int currentMagnetCount, int maxMagnets) {
        _magnetsCountText->SetText(Format("{0} / {1}", currentMagnetCount, maxMagnets));
        // The two lists complement each other: at 0 magnets only the second is active, from 1 on
        // only the first.
        SceneObjectUtility::SetSceneObjectsActive(_magnetAvailableObjects, currentMagnetCount > 0);
        SceneObjectUtility::SetSceneObjectsActive(_magnetNotAvailableObjects, currentMagnetCount < 1);
        const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
        // Asks with the source of the hunt itself, so the dialog needs no source of its own and
        // finds a hunt on whichever machine it runs.
        const bool isHunting = player.IsMagnetActive(player.MagnetizedSnorbSource());
        const CharacterResource* hunted =
            isHunting ? _resources->GetCharacter(player.MagnetizedSnorbName()) : nullptr;
        // A null character means either no hunt or an unknown name. Both fall back to the general
        // words and the magnet's picture.
        _words->SetText(LocalisedText("Claw", hunted != nullptr ? "magnet_hunt" : "magnet_words"));
        if (hunted != nullptr) _words->SetArguments({hunted->Name});
        _picture->SetSprite(hunted != nullptr ? hunted->Sprite.Get() : _magnet.Get());
    }

    // A catch ends the hunt, and leaves the number of magnets as it is.
    void OpenDialog() override {
        BasePopupDialogController::OpenDialog();
        // Read anew at each opening, so that words and picture don't rest on the last amount
        // event.
        const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
        Setup(player.GetNumMagnets(), player.MaxMagnets());
    }

protected:
    void OnStarted() override {
        PKXProgressionHandler::OnMagnetAmountChanged().Add(
            *this, [this](const MagnetsChangedArgs& args) { Setup(args.CurrentAmount, args.MaxAmount); });
    }

private:
    Ref<Text> _magnetsCountText, _words;
    Ref<Image> _picture;
    Ref<Sprite> _magnet;
    std::vector<Ref<SceneObject>> _magnetAvailableObjects, _magnetNotAvailableObjects;
    ResourceService* _resources = nullptr;
};

// The blocks of the derived widgets name only what they add; the machines, the source and Explain
// are registered once, here.
DESCRIBE(MagnetWidget) {
    Inject(&Self::_areaClaw, &Self::_seasonClaw, &Self::_lastChanceClaw);
    Field<&Self::_characterSource>("characterSource");
    Operation<&Self::Explain>();
}
DESCRIBE(AnimatorSetMagnetStepValue) {
    Field<&Self::_animator>("animator");
}
DESCRIBE(MagnetElementToggle) {
    Field<&Self::_negate>();
    Field<&Self::_elements>();
}
DESCRIBE(IsMagnetActiveElementEnabledToggle) {}
DESCRIBE(OnMagnetSuccessEnableToggle) {}
DESCRIBE(MagnetizedCharacter) {
    Inject(&Self::_resources);
    Field<&Self::_characterImage>("characterImage");
}
DESCRIBE(MagnetizedCheckbox) {
    Field<&Self::_checkboxSelected>("checkboxSelected");
    Field<&Self::_checkboxUnselected>("checkboxUnselected");
    Field<&Self::_checkboxFailed>("checkboxFailed");
    Field<&Self::_checkboxSuccess>("checkboxSuccess");
    Field<&Self::_magnetizedPullNumber>("magnetizedPullNumber");
}
DESCRIBE(MagnetizedCheckboxContainer) {}
DESCRIBE(MagnetExpireTimeText) {
    Field<&Self::_magnetExpireTimeText>("magnetExpireTimeText");
}
DESCRIBE(MagnetInfoDialog) {
    Inject(&Self::_resources);
    Field<&Self::_magnetsCountText>();
    Field<&Self::_words>();
    Field<&Self::_picture>();
    Field<&Self::_magnet>();
    Field<&Self::_magnetAvailableObjects>();
    Field<&Self::_magnetNotAvailableObjects>();
}

}
