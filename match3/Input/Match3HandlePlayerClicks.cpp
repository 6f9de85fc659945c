/*
 * Drives the player's turn as a state machine over the first touch. A press on a free piece leads
 * from NONE to DRAGGING, which ends in a swap, a fired powerup or nothing. A chosen consumable
 * goes through aiming and pressing to CONSUMABLE_RUNNING, and that state and SHUFFLING are polled
 * until the work is over. Touches on the board do nothing until OnBoardShown has replaced the
 * first state, SHOWING_BOARD. Calls from the level change the state through Interrupt, which also
 * puts down what was being aimed.
 */
#include "match3/Input/Match3HandlePlayerClicks.h"

#include "common/Items/PowerupManager.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Core/Describe.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Numbers.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/UnderFinger.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Consumables/ConsumablesScreen.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/GameMode/TutorialGameActions.h"
#include "match3/Input/RaycastTile.h"
#include "match3/Input/SwipeManager.h"
#include "match3/Matching/FallCalculator.h"
#include "match3/Matching/NoMovesRemainingCalculator.h"
#include "match3/Pieces/Piece.h"
#include "match3/Powerups/Consumable.h"

namespace Match3 {

namespace {

// In steps: a second tap on the price does not aim.
constexpr uint64_t ShopLeavesSight = 36;

// Before the level has started, its lesson lets him use only what is new.
void AllowPowerups() {
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    PowerupManager::Toggle(mode != nullptr && mode->IsStarted());
}

}

void Match3HandlePlayerClicks::OnFrame() {
    // Input goes first so that the marker follows the state of this same frame.
    HandleInput();
    ShowMarker();
}

std::string Match3HandlePlayerClicks::GetInputState() const {
    return std::string(NameOf(_inputState));
}

// ---- one frame

bool Match3HandlePlayerClicks::IsDecided() {
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    // A missing mode counts as decided. Code that runs after this check can therefore use the
    // mode's instance without testing it again.
    return mode == nullptr || !mode->HasMovesRemaining() || !mode->HasGoalsRemaining();
}

bool Match3HandlePlayerClicks::IsBoardClosed() {
    if (IsDecided()) return true;
    if (Board::Instance()->GetBoardView().FiringDiscoPowerups()) return true;
    TutorialManager* tutorial = TutorialManager::Instance();
    return tutorial != nullptr && !tutorial->MouseOverHighlight();
}

static bool TutorialAwaitsConsumable() {
    const TutorialManager* tutorial = TutorialManager::Instance();
    return tutorial != nullptr &&
           tutorial->GetGameActionTriggerValue() == int(TutorialGameActionKeys::CONSUMABLE_USED);
}

void Match3HandlePlayerClicks::HandleInput() {
    // With nothing in hand it would wait for ever.
    if (_inputState == InputState::NONE && TutorialAwaitsConsumable())
        TutorialManager::Instance()->ExitFromFailure();
    // A closed board also stops the polling below: a consumable or shuffle that ends meanwhile is
    // noticed in the first frame after the board opens.
    if (_inputState == InputState::END_GAME || _inputState == InputState::PAUSE || IsBoardClosed()) return;
    // The finger may have gone, or come anew, while the board was closed.
    const bool wasLost =
        Input::Touches().empty() || Input::FirstTouchBegan() || Input::Touches().front().id != _finger;
    // The id tells the finger that took the piece from one that came later: taken with 0 and now
    // led by 1, the drag is lost. It ends without a swap or a tap, and a touch that has just begun
    // can still press in this same frame.
    if (_inputState == InputState::DRAGGING && wasLost) _inputState = InputState::NONE;

    switch (_inputState) {
    case InputState::NONE:
        if (!_isMasterPaused && Input::FirstTouchBegan()) Press();
        break;
    case InputState::DRAGGING:
        Input::FirstTouchEnded() ? Release() : Drag();
        break;
    case InputState::CONSUMABLE_SELECTED:
        // The second click of the double click that has chosen it is no answer yet.
        if (Input::FirstTouchBegan() && TakesTarget() && UnderFinger::Counts(Input::Touches().front().id))
            PressTarget();
        break;
    case InputState::CONSUMABLE_TILE_MOUSE_DOWN:
        if (Input::FirstTouchEnded()) ReleaseTarget();
        break;
    case InputState::CONSUMABLE_RUNNING:
        // Nothing here clears the reference to the running copy; the state lasts until that
        // reference reads null.
        if (!ConsumableRunning()) GoOn();
        break;
    case InputState::SHUFFLING:
        if (!IsShuffling()) GoOn();
        break;
    default:
        break;
    }
}

void Match3HandlePlayerClicks::GoOn() {
    AllowPowerups();
    _inputState = InputState::NONE;
}

// ---- pieces

void Match3HandlePlayerClicks::Press() {
    Tile* tile = GetTileUnderMouse::Run();
    const Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr;
    // Whatever can't be taken leaves the state at NONE. Sliding on to a better piece does not
    // help, because only the beginning of a touch leads here.
    if (piece == nullptr || !piece->IsInteractable() || tile->ObstacleBlocksMatching()) return;
    _selectedTile = tile;
    _finger = Input::Touches().front().id;
    SwipeManager::Instance()->StartSwiping();
    _inputState = InputState::DRAGGING;
}

// What can't be done is asked again in the next frame: the finger may still turn round.
void Match3HandlePlayerClicks::Drag() {
    const Directions direction = SwipeManager::Instance()->CheckForSwipe();
    Tile* from = _selectedTile;
    if (direction == Directions::NONE || from == nullptr) return;
    const Vector2Int target = from->BoardPos() + OffsetOf(direction);
    // This has to pass before the target tile is dereferenced below. Returning here keeps the
    // state and the held tile, which is what makes the next try possible.
    if (!NoMovesRemainingCalculator::CanMoveInto(target)) return;
    // The drag is over before Swap has its say, so a push that AreSwappable turns down needs a new
    // press. The tile was copied into a local because the member is emptied here.
    _selectedTile = nullptr;
    SwipeManager::Instance()->StopSwiping();
    _inputState = InputState::NONE;
    Swap(*from, *Board::Instance()->GetTile(target));
}

void Match3HandlePlayerClicks::Release() {
    SwipeManager::Instance()->StopSwiping();
    _inputState = InputState::NONE;
    Tile* tile = GetTileUnderMouse::Run();
    // ShouldMatchOnClick has already made sure of both tile and piece, so the piece can be used
    // without another test.
    if (ShouldMatchOnClick(tile) && !tile->GetPiece()->IsDiscoAndCannotFire()) Fire(*tile);
}

// Costs a move only when the powerup goes off, and it does that once.
void Match3HandlePlayerClicks::Fire(Tile& tile) {
    if (!tile.GetPiece()->CanFire()) return;
    GameModeMatch3& mode = *GameModeMatch3::Instance();
    mode.OnStartMove();
    tile.GetPiece()->OnBroken(true, PieceType::NONE, nullptr, nullptr);
    // Swap only opens a move and leaves the rest to the pieces; here the end is reported at once,
    // straight after the break.
    mode.OnInProgressMoveComplete();
    mode.OnMoveComplete(tile.GetPiece(), nullptr, PieceType::NONE);
    TellTutorial(TutorialGameActionKeys::POWERUP_FIRED);
}

bool Match3HandlePlayerClicks::ShouldMatchOnClick(const Tile* tile) {
    const Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr;
    if (piece == nullptr || !piece->IsPowerup()) return false;
    TutorialManager* tutorial = TutorialManager::Instance();
    // While a tutorial waits for a swap, a tap fires nothing, so the powerup is still there to be
    // pushed.
    return tutorial == nullptr ||
           tutorial->GetGameActionTriggerValue() != int(TutorialGameActionKeys::SWAPPED);
}

void Match3HandlePlayerClicks::Swap(Tile& tile1, Tile& tile2) {
    // Asked before the move is opened, so a refused swap never reaches the mode.
    if (!AreSwappable(tile1, tile2)) return;
    GameModeMatch3::Instance()->OnStartMove();
    // Fetched before the first piece is told, since that call may change what the second tile
    // holds. It is null when the piece moves into an empty place, and then only one piece is told.
    Piece* partner = tile2.GetPiece();
    tile1.GetPiece()->OnSwapped(tile2, true, false, true, true);
    if (partner != nullptr) partner->OnSwapped(tile1, false, false, true, false);
}

bool Match3HandlePlayerClicks::AreSwappable(const Tile& tile1, const Tile& tile2) {
    const Piece *piece1 = tile1.GetPiece(), *piece2 = tile2.GetPiece();
    // The order of the two tiles matters: the first must hold a piece that can be moved, while the
    // second may be empty.
    if (piece1 == nullptr || !piece1->IsInteractable()) return false;
    if (piece2 == nullptr) {
        // An empty place is free to take unless something will fall into it.
        if (tile2.IsClaimedByFlyingGem) return false;
        if (FallCalculator::Instance()->HasFallablePiece(tile2.BoardPos(), false, false, true)) return false;
    } else {
        if (!piece2->IsInteractable()) return false;
        // Two obstacles don't change places, nor does a disco ball with an obstacle, whichever of
        // them is pushed.
        if (piece1->IsObstaclePiece() && piece2->IsObstaclePiece()) return false;
        if (piece1->IsDiscoType() && piece2->IsObstaclePiece()) return false;
        if (piece2->IsDiscoType() && piece1->IsObstaclePiece()) return false;
    }
    return !TutorialManager::IsRunning() || TutorialAllows(tile1, tile2);
}

// Where a tutorial points at tiles ("TILE_3_4"), only those may be swapped.
bool Match3HandlePlayerClicks::TutorialAllows(const Tile& tile1, const Tile& tile2) {
    TutorialManager& tutorial = *TutorialManager::Instance();
    const int awaited = tutorial.GetGameActionTriggerValue();
    // Relies on the order of the enum: every key from MATCHED to POWERUP_FORMED lets swaps
    // through, so a key inserted between them would do so too.
    if (awaited < int(TutorialGameActionKeys::MATCHED) ||
        awaited > int(TutorialGameActionKeys::POWERUP_FORMED))
        return false;
    std::vector<Vector2Int> places;
    for (const TutorialHighlightData& highlight : tutorial.GetCurrStageHighlightDatas()) {
        if (highlight.BlockInput || !ContainsIgnoreCase(highlight.TargetName, "TILE")) continue;
        std::vector<int> numbers;
        // "TILE_3_4" is cut at each underscore into "TILE", "3" and "4". The word is no number and
        // falls away, which leaves 3 and 4 as the board position.
        for (std::string_view rest = highlight.TargetName; !rest.empty();) {
            const size_t end = std::min(rest.find('_'), rest.size());
            if (const auto number = ParseNumber<int>(rest.substr(0, end))) numbers.push_back(*number);
            // After the last part there is no underscore left to skip. The limit keeps
            // remove_prefix within the text and lets the loop end.
            rest.remove_prefix(std::min(end + 1, rest.size()));
        }
        if (numbers.size() == 2) places.push_back({numbers[0], numbers[1]});
    }
    const auto isPointedAt = [&places](const Tile& tile) {
        return std::find(places.begin(), places.end(), tile.BoardPos()) != places.end();
    };
    // If no highlight names a position, every pair is allowed. Otherwise both tiles must be among
    // those named, so one highlighted tile alone is not enough.
    return places.empty() || (isPointedAt(tile1) && isPointedAt(tile2));
}

bool Match3HandlePlayerClicks::AreAdjacent(const Tile& tile1, const Tile& tile2) {
    return ToDirections(tile2.BoardPos() - tile1.BoardPos()) != Directions::NONE;
}

bool Match3HandlePlayerClicks::IsShuffling() {
    const Board::TileList& tiles = Board::Instance()->GetAllTiles();
    return std::any_of(tiles.begin(), tiles.end(), [](const Tile* tile) {
        const Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr;
        return piece != nullptr && piece->IsShuffling();
    });
}

// ---- consumables

void Match3HandlePlayerClicks::ChooseConsumable(int number) {
    const Match3GameSettings& settings = GameModeMatch3::Instance()->GameSettings();
    // A number that has no template in the settings is ignored.
    if (Consumable* consumable = settings.GetConsumableTemplate(Consumable::ConsumableType(number)))
        OnConsumableClicked(*consumable);
}

void Match3HandlePlayerClicks::OnConsumableClicked(Consumable& consumable) {
    // One consumable at a time, and none while pieces are moving. Choosing another while one is
    // only being aimed is allowed and replaces it.
    if (!Board::Instance()->IsBoardAtRest() || ConsumableRunning()) return;
    if (IsDecided()) return; // it could be neither used nor put down
    // Where no deal brings a move, it would be gone for nothing.
    if (consumable.GetConsumableType() == Consumable::ConsumableType::SHUFFLE &&
        NoMovesRemainingCalculator::Instance()->IsHopeless())
        return NoMovesRemainingCalculator::TellOfNoMove();
    // Looked up by type, so what is kept is the template from the settings and not the object that
    // was passed in.
    Consumable* found =
        GameModeMatch3::Instance()->GameSettings().GetConsumableTemplate(consumable.GetConsumableType());
    ConsumablesScreen* screen = ConsumablesScreen::Instance();
    if (found == nullptr) {
        if (screen != nullptr) screen->Hide();
        _inputState = InputState::NONE;
        return;
    }
    _pendingConsumable = found;
    const PowerupManager* bar = PowerupManager::Instance();
    // With the shop open at step 1000, targets are taken from step 1036; with it closed, at once.
    _aimsFrom = World::StepNumber() + (bar != nullptr && bar->IsShopOpen() ? ShopLeavesSight : 0);
    if (screen != nullptr) screen->Show(*found);
    _inputState = InputState::CONSUMABLE_SELECTED;
}

bool Match3HandlePlayerClicks::TakesTarget() const {
    return IsAiming() && World::StepNumber() >= _aimsFrom;
}

void Match3HandlePlayerClicks::CloseConsumable() {
    Interrupt(InputState::NONE);
    GoOn();
}

void Match3HandlePlayerClicks::Interrupt(InputState state) {
    _inputState = state;
    // The exchange empties the hand and tells whether there was anything in it, so the screen is
    // hidden only when something was being aimed. A copy already at work is not stopped.
    if (std::exchange(_pendingConsumable, nullptr) == nullptr) return;
    if (ConsumablesScreen* screen = ConsumablesScreen::Instance()) screen->Hide();
}

void Match3HandlePlayerClicks::OnEndGame() {
    if (PowerupManager* bar = PowerupManager::Instance()) bar->CloseShop();
    PowerupManager::Toggle(false);
    // HandleInput does nothing in this state, so only a call from outside, such as OnBoardShown or
    // OnResumeGame, leads out of it.
    Interrupt(InputState::END_GAME);
}

void Match3HandlePlayerClicks::UseConsumable(Tile* tile) {
    const Consumable* source = _pendingConsumable;
    if (source == nullptr || IsDecided()) return; // the last piece may have reached its goal meanwhile
    // The hand is emptied and the state set before Use runs, so whatever Use calls back into finds
    // nothing being aimed. The template was saved in a local for the copy.
    _pendingConsumable = nullptr;
    _inputState = InputState::CONSUMABLE_RUNNING;
    _activeConsumable = Instantiate(*source);
    _activeConsumable->Use(tile);
}

void Match3HandlePlayerClicks::PressTarget() {
    // A shuffle has no target, but a button.
    if (_pendingConsumable != nullptr &&
        _pendingConsumable->GetConsumableType() == Consumable::ConsumableType::SHUFFLE) {
        // The button is known by its name in the scene. If it were renamed, a press on it would
        // put the shuffle down like a press anywhere else.
        if (PointerEvents::SelectedName() != "ConsumableButton") CloseConsumable();
        return;
    }
    Tile* tile = GetTileUnderMouse::Run();
    if (tile == nullptr || tile->IsMissingTile()) {
        // Putting it down here would leave the lesson waiting for a consumable that is no longer
        // in hand.
        if (TutorialAwaitsConsumable()) return; // the edge of its highlight
        return CloseConsumable();
    }
    _selectedTile = tile;
    _inputState = InputState::CONSUMABLE_TILE_MOUSE_DOWN;
}

void Match3HandlePlayerClicks::ReleaseTarget() {
    Tile* tile = GetTileUnderMouse::Run();
    // Sliding to another tile or letting go on an unfit one spends nothing: the consumable stays
    // in hand and waits for the next press.
    if (tile != nullptr && tile == _selectedTile && Consumable::IsValidTarget(tile)) {
        UseConsumable(tile);
    } else {
        _inputState = InputState::CONSUMABLE_SELECTED;
    }
}

// ---- the marker

void Match3HandlePlayerClicks::ShowMarker() {
    if (_marker == nullptr) return;
    // The state is asked as well, because the selected tile stays set after a release and is also
    // used while aiming a consumable.
    const Tile* tile = _inputState == InputState::DRAGGING ? _selectedTile.Get() : nullptr;
    _marker->SetActive(tile != nullptr);
    if (tile != nullptr) _marker->SetPosition(tile->Owner().Position());
}

DESCRIBE(HandlePlayerClicks) {}
DESCRIBE(Match3HandlePlayerClicks) {
    Field<&Self::_marker>();
    Operation<&Self::OnBoardShown>();
    Operation<&Self::ChooseConsumable>();
}

}
