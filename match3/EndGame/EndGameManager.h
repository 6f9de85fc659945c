#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/GameMode/StatDescriptions.h"
#include "match3/Pieces/PieceType.h"

namespace Common {
class StateMachine;
}
namespace Engine {
class Canvas;
}

namespace Match3 {

class EndGamePowerupSpawn;
class Piece;
class Tile;

// The end of a level, from its last move to its dialogs. The game mode makes it from its template; there is
// one only while that goes on. Its states (States/) decide what happens when. It does for them what
// they share: plans the powerups into which the moves that are left turn, keeps the coins of the level, and
// cuts the celebration short when the player has seen enough.
class EndGameManager : public Component {
    DESCRIBED(EndGameManager, Component)
public:
    // A powerup that is to replace a piece.
    struct SpawnData {
        Ref<Match3::Tile> Tile;
        PieceType PowerupType = PieceType::NONE;
    };

    static EndGameManager* Instance() { return _instance.Get(); }

    // Of the level's statistics: a win sets it to 1.
    static constexpr std::string_view ProgressionKey = StatDescriptions::MATCH3_LEVELS_COMPLETED;

    bool DoSkip = false;   // enough of it: nothing more is matched or fired
    bool ForceWin = false; // whatever the goals say

    void SetCompleteCallback(std::function<void()> callback) { _callback = std::move(callback); }
    void OnComplete();
    // The level goes on or begins again.
    void Hide();
    // After a banner the board is half dark already.
    void ShowDarkenScreen(bool isAfterBanner = false);
    void HideDarkenScreen();

    // Its last move has come to rest, and it is known whether the level is won.
    bool IsDecided() const;
    bool ShouldCountEventProgress() const;
    void OnTileExploded(Tile& tile); // a powerup goes off

    // ---- powerups for the moves that are left
    void SetUpSpawnData();
    std::optional<SpawnData> GetSpawnData(); // the next one
    SceneObject* PendingSpawnParent() const { return _spawnedPowerupParent; }

    // ---- the level's coins, which are counted as a goal
    void SetUpCoinsGoal();
    static int GetStartCoins();
    static int GetPowerupCoinValue(PieceType type);
    int GetCoins() const;
    void AddCoins(int amount);
    // That it will have brought if nothing more happens than is planned.
    int GetExpectedCoins() const;

    // Straight to the result, with all that the celebration would still have brought.
    void SkipFanfare();

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    static std::vector<PieceType> GetEventPowerups();
    void SetPowerupSpawnType(const std::vector<PieceType>& overrideTypes);
    static void ZeroOutMoves();
    std::vector<Piece*> GetAllPowerupsOnBoard() const;
    std::vector<EndGamePowerupSpawn*> GetFlyingPowerups() const;
    // Counts what is still on its way to the display. Nothing arrives afterwards.
    void CollectFlyingCoins();
    // Who leaves meanwhile gets what a tap would bring. True while that is not known yet.
    bool FinishWin();
    int GetCoinsOfPowerups() const; // on the board, on their way and planned

    static inline InstanceSlot<EndGameManager> _instance;
    Ref<StateMachine> _stateMachine;
    Ref<SceneObject> _spawnedPowerupParent, _darkOverlay;
    Ref<Canvas> _overlayCanvas;

    std::vector<SpawnData> _powerupSpawnDatas; // not yet flown in
    PieceType _currSpawnPowerupType = PieceType::NONE;
    bool setUpCoinsGoal = false;
    std::function<void()> _callback;
};

}
