#pragma once
#include "match3/Input/HandlePlayerClicks.h"

namespace Match3 {

enum class PieceChangingMode;

// Turns the first touch into moves: a push swaps a piece with its neighbour; a tap on a powerup fires it; a consumable is
// aimed by pressing and letting go on one tile. It starts what happens and then leaves it to the pieces.
class Match3HandlePlayerClicks : public HandlePlayerClicks {
    DESCRIBED(Match3HandlePlayerClicks, HandlePlayerClicks)
public:
    enum class InputState {
        NONE,
        DRAGGING,
        CONSUMABLE_SELECTED,
        CONSUMABLE_TILE_MOUSE_DOWN,
        CONSUMABLE_RUNNING,
        SHOWING_BOARD,
        SHUFFLING,
        END_GAME,
        PAUSE,
    };

    void OnShuffle() override { Interrupt(InputState::SHUFFLING); }
    void OnEndGame() override;
    void OnResumeGame() override { Interrupt(InputState::NONE); }
    void OnPauseGame() override { Interrupt(InputState::PAUSE); }
    void OnMagicDebugFinger(PieceChangingMode) {} // switched off in every build
    void OnBoardShown() { _inputState = InputState::NONE; }
    // The level's menu is open. Only new presses wait.
    void OnMasterUnpauseGame() override { _isMasterPaused = false; }
    void OnMasterPauseGame() override { _isMasterPaused = true; }
    bool IsAtRest() override { return _inputState == InputState::NONE; }
    bool IsPaused() override { return _inputState == InputState::PAUSE; }
    std::string GetInputState() const;
    // The finger has taken something on the board.
    bool IsHolding() const {
        return _inputState == InputState::DRAGGING || _inputState == InputState::CONSUMABLE_TILE_MOUSE_DOWN;
    }

    void OnConsumableClicked(Consumable& consumable) override;
    void ChooseConsumable(int number); // for the bar's buttons
    bool IsAiming() const { return _pendingConsumable != nullptr; }
    bool TakesTarget() const; // not before the shop that has sold it is out of sight
    void CloseConsumable();   // unspent
    void UseConsumable(Tile* tile) override;
    bool ConsumableRunning() const { return _activeConsumable != nullptr; }

    void HandleInput() override;
    static bool AreSwappable(const Tile& tile1, const Tile& tile2);
    static bool AreAdjacent(const Tile& tile1, const Tile& tile2);
    static void Swap(Tile& tile1, Tile& tile2);
    static bool ShouldMatchOnClick(const Tile* tile);
    static bool IsShuffling();

protected:
    void OnFrame() override;

private:
    static bool IsDecided(); // nothing that he does would count
    static bool IsBoardClosed();
    static bool TutorialAllows(const Tile& tile1, const Tile& tile2);
    void Interrupt(InputState state); // what was being aimed is put down
    void Press();
    void Drag();
    void Release();
    static void Fire(Tile& tile);
    void PressTarget();
    void ReleaseTarget();
    void GoOn(); // after a consumable or a reshuffle
    void ShowMarker();

    Ref<Consumable> _pendingConsumable, _activeConsumable; // a template, and its copy at work
    uint64_t _aimsFrom = 0;                                // step
    InputState _inputState = InputState::SHOWING_BOARD;
    bool _isMasterPaused = false;
    Ref<Tile> _selectedTile;
    int _finger = 0;          // that holds the piece
    Ref<SceneObject> _marker; // lies on the held piece's tile
};

}
