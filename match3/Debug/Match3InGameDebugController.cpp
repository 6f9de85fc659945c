/*
 * Drives the debug panel of a level: two drawers, one for the magic finger and one for the log,
 * and switches for the swipe mode, the swipe distance and the Super Disco Ball. The operations
 * pass the request on to the click handler, the SwipeManager or the ProgressionHandler and keep
 * little state here beyond which drawer is open. Messages run through LogMessage to PostMessage,
 * which adds a line to the log drawer. The drawers are made in OnStarted, so nothing may slide
 * them before that.
 */
#include "match3/Debug/Match3InGameDebugController.h"

#include "common/Debug/DebugComponents.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "match3/Input/Match3HandlePlayerClicks.h"
#include "match3/Input/Match3Swiping.h"
#include "match3/Input/SwipeManager.h"
#include "match3/Powerups/Consumable.h"

namespace Match3 {

namespace {

// Null if the level's click handler is of another kind, which is why the callers check it each
// time.
Match3HandlePlayerClicks* Clicks() {
    return As<Match3HandlePlayerClicks>(HandlePlayerClicks::Instance());
}

// False also where there is no SwipeManager, so it can be asked at any time.
template <class Mode>
bool SwipesBy() {
    return SwipeManager::Instance() != nullptr &&
           As<Mode>(SwipeManager::Instance()->GetSwipeMode()) != nullptr;
}

void Tell(const std::string& message) {
    if (DebugText* text = DebugText::Instance()) text->Show(message);
}

}

void Match3InGameDebugController::OnStarted() {
    InGameDebugController::OnStarted();
    // The two distances have opposite signs, so the drawers leave in opposite directions.
    _magicFinger = MakeDrawer(*_magicFingerSelectPanel, MAGIC_FINGER_SELECT_OFFSCREEN_DISTANCE);
    _log = MakeDrawer(*_viewLogPanel, -VIEW_LOG_OFFSCREEN_DISTANCE);
}

void Match3InGameDebugController::SlideOutUI() {
    InGameDebugController::SlideOutUI();
    // Both calls toggle, so on an open drawer they close it. For the magic finger that also ends
    // the piece change mode.
    if (_magicFinger.isOpen) OpenMagicFingerSelect();
    if (_log.isOpen) OpenLogView();
}

void Match3InGameDebugController::OpenMagicFingerSelect() {
    // Decided by the state before the slide: closing puts the finger away and resumes the game,
    // opening brings the label up to date.
    _magicFinger.isOpen ? ExitPieceChangeMode() : SetToggleDiscoBallText();
    Slide(_magicFinger, !_magicFinger.isOpen);
}

void Match3InGameDebugController::OnPieceChangeMode(PieceChangingMode mode) {
    // The log must be open to show what is read. The check is needed because OpenLogView would
    // close a log that is already open.
    if (mode == PieceChangingMode::READ_STATE && !_log.isOpen) OpenLogView();
    if (Clicks() != nullptr) Clicks()->OnMagicDebugFinger(mode);
}

void Match3InGameDebugController::ExitPieceChangeMode() {
    // Goes through OnPieceChangeMode with NONE, so the click handler forgets the mode before it is
    // told to resume.
    OnPieceChangeMode(PieceChangingMode::NONE);
    if (Clicks() != nullptr) Clicks()->OnResumeGame();
}

void Match3InGameDebugController::PrintInputState() {
    if (!_log.isOpen) OpenLogView();
    if (Clicks() != nullptr) LogMessage("", Clicks()->GetInputState(), MessageType::NONE);
}

void Match3InGameDebugController::SetToggleDiscoBallText() {
    const bool isOn = ProgressionHandler::Instance()->IsSuperDiscoBallActive();
    _toggleSuperDiscoBallText->SetText(std::string("Super Disco Ball ") + (isOn ? "ON" : "OFF"));
}

void Match3InGameDebugController::ToggleSuperDiscoBall() {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    player.SetSuperDiscoBallActive(!player.IsSuperDiscoBallActive());
    // The label is read back from the progression rather than flipped, so it shows what was really
    // stored.
    SetToggleDiscoBallText();
}

void Match3InGameDebugController::ChangeSwipeMode() {
    SwipeManager* swipes = SwipeManager::Instance();
    if (swipes == nullptr) return;
    // Anything other than the tile mode, even no mode at all, leads to the tile mode; from there
    // the next call leads to the distance mode.
    if (SwipesBy<TileSwitchMatch3Swiping>()) {
        swipes->SetSwipeMode<GameDistanceMatch3Swiping>();
        Tell("Setting swipe mode to new DISTANCE");
    } else {
        swipes->SetSwipeMode<TileSwitchMatch3Swiping>();
        Tell("Setting swipe mode to old TILE");
    }
}

void Match3InGameDebugController::ChangeSwipeDistance(const char* verb, float change) {
    // The distance belongs to the swiping class, not to the mode in use, so it changes even while
    // the tile mode is on; the message then says that the effect is not yet to be seen. From 0.05
    // an increase gives 0.06, shown with two decimals.
    const float distance = GameDistanceMatch3Swiping::DistanceForSwipe() + change;
    GameDistanceMatch3Swiping::SetDistanceForSwipe(distance);
    Tell(Format("{0} swipe distance to: {1:F2}{2}", verb, distance,
                SwipesBy<GameDistanceMatch3Swiping>() ? "" : "\n\nCHANGE SWIPE MODE TO SEE EFFECTS"));
}

void Match3InGameDebugController::LogMessage(std::string_view, std::string_view message, MessageType type) {
    // The log code passed in is not used: the panel gets a dash before the message, and the
    // engine's log gets this class's own LOG_CODE.
    PostMessage("-" + std::string(message));
    // Every type other than ERROR and WARNING is written as Info.
    const LogLevel level = type == MessageType::ERROR     ? LogLevel::Error
                           : type == MessageType::WARNING ? LogLevel::Warning
                                                          : LogLevel::Info;
    Log::Write(level, LOG_CODE + std::string(message));
}

void Match3InGameDebugController::PostMessage(std::string message) {
    SceneObject& content = *_loggerScrollRect->Content();
    SceneObject* line = Instantiate(*_lineTemplate, {.parent = &content});
    line->GetComponent<Text>()->SetText(std::move(message));
    // New lines go to the front, so the last child is the oldest and is the one to drop. With a
    // limit of 15 the sixteenth line pushes out the first; one line goes per message, which keeps
    // the number steady.
    line->SetAsFirstSibling();
    if (content.ChildCount() > _messageLimit) content.Children().back()->Destroy();
}

DESCRIBE(Match3InGameDebugController) {
    Field<&Self::_magicFingerSelectPanel>();
    Field<&Self::_viewLogPanel>();
    Field<&Self::_lineTemplate>();
    Field<&Self::_toggleSuperDiscoBallText>();
    Field<&Self::_loggerScrollRect>();
    Field<&Self::_messageLimit>();
    Operation<&Self::OpenMagicFingerSelect>();
    Operation<&Self::OpenLogView>();
    Operation<&Self::OnPieceChangeMode>();
    Operation<&Self::PrintInputState>();
    Operation<&Self::ToggleSuperDiscoBall>();
    Operation<&Self::ChangeSwipeMode>();
    Operation<&Self::IncreaseSwipeDistance>();
    Operation<&Self::DecreaseSwipeDistance>();
}

}
