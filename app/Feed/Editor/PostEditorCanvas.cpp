/*
 * Shows and hides the post editor by switching its canvas and its page together. Showing makes the
 * collection start afresh, and hiding empties the picture and may lead back to the feed. Where it
 * leads is remembered in _wasOpenedFromFeed from one call to the other.
 */
#include "app/Feed/Editor/PostEditorCanvas.h"

#include "app/Feed/Editor/PostEditorCollection.h"
#include "app/Navigation/NavigationCommands.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Text.h"
#include "player/Missions/DailyCoinsService.h"

namespace Snorb {

void PostEditorCanvas::OnCreated() {
    _instance.Replace(*this);
    DailyCoinsService::OnTasksUpdated().Add(this, &PostEditorCanvas::OnTasksUpdated);
}

void PostEditorCanvas::OnTasksUpdated(const TasksUpdatedArgs& args) {
    if (args.OpenPostEditor) ShowPostEditor(false);
}

void PostEditorCanvas::ShowPostEditor(bool wasOpenedFromFeed, std::string wish) {
    // Stored before the visibility check, so a call while the editor is open still changes where
    // closing leads, but leaves the wish and the picture alone.
    _wasOpenedFromFeed = wasOpenedFromFeed;
    if (IsVisible()) return;
    // Has to come before the next line, which moves the text out of wish.
    _paidPost->SetActive(wish.empty());
    _wish->SetText(std::move(wish));
    SetShown(true);
    collection->Begin();
}

void PostEditorCanvas::HidePostEditor(bool openFeed) {
    if (!IsVisible()) return;
    SetShown(false);
    collection->ResetPost();
    // openFeed is a copy, so clearing the field does not affect the check below.
    _wasOpenedFromFeed = false;
    if (openFeed) GoToPlayerFeedCommand().Execute("closeSharePost");
}

bool PostEditorCanvas::IsVisible() const {
    return GetComponent<Canvas>()->IsEnabled();
}

void PostEditorCanvas::SetShown(bool shown) {
    ScreenFader::Dissolve();
    GetComponent<Canvas>()->SetEnabled(shown);
    postEditorPage->SetActive(shown);
}

DESCRIBE(PostEditorCanvas) {
    Field<&Self::postEditorPage>();
    Field<&Self::collection>();
    Field<&Self::_paidPost>();
    Field<&Self::_wish>();
    // The cast picks the overload without arguments, which returns to where the player came from.
    Operation<static_cast<void (Self::*)()>(&Self::HidePostEditor)>();
}

}
