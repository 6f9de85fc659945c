#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Common {
class BasePopupDialogController;
}

namespace Snorb {

class ITutorials;
class PlayerFeedCanvas;
class PostEditorCanvas;
class PostEditorFilterDialog;
class ClawPage;
class SeasonPassView;

// Knows the screens of the main menu that no factory has made, in the order in which they give way.
class MainMenuViewReferenceHelper : public Component {
    DESCRIBED(MainMenuViewReferenceHelper, Component)
public:
    // False when none shows.
    bool CloseTopDialog();
    bool IsAnyDialogOpen() const { return TopCloser() != nullptr; }

private:
    std::function<void()> TopCloser() const; // what closes the first that shows, or none

    Ref<BasePopupDialogController> _levelMenuDialog, _outOfLivesDialog, _settingsDialog;
    Ref<PostEditorFilterDialog> _postEditorFilterDialog;
    Ref<PostEditorCanvas> _postEditorCanvas;
    Ref<PlayerFeedCanvas> _playerFeedCanvas;
    Ref<ClawPage> _seasonCollectionView, _lastChanceView;
    Ref<SeasonPassView> _seasonPassView;
};

// The one place that decides what the back key does: it closes what lies on top, puts down in a level what is being
// aimed or asks whether to leave it, brings the menu home, and at last sends the app to the background. It never quits.
// Where a press may cost a level or a half-made post, it counts half a second after the last one.
class AndroidBackButtonController : public Component {
    DESCRIBED(AndroidBackButtonController, Component)
public:
    static AndroidBackButtonController* Instance() { return _instance.Get(); }

    void HandleBackButtonPress();
    // In a level: asks whether to leave it, unless that is being asked already.
    static bool AskWhetherToLeaveLevel();
    // To close the window leaves the level, too. An offer of more moves is the question already.
    static bool KeepsWindowOpen();
    // Everything that the key could close, and then home.
    static void CloseAllOpenPopups();
    static void MoveAndroidApplicationToBack();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    static bool CloseTopmost();
    static bool StepBackInLevel();
    bool NotePress(); // false within half a second of the last one

    static inline InstanceSlot<AndroidBackButtonController> _instance;
    ITutorials* _tutorials = nullptr;
    uint64_t _pressedAt = 0; // step
};

}
