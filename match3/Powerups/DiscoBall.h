#pragma once
#include "match3/Matching/Match.h"
#include "match3/Powerups/Powerup.h"

namespace Engine {
class ParticleEffect;
class SpriteRenderer;
}

namespace Match3 {

// Takes one colour: a beam goes to one piece of it after the other and holds it, and at the end all held
// pieces go at once. Together with another powerup it turns them into that and fires them instead. It waits
// while anything but disco balls is firing.
class DiscoBall : public Powerup {
    DESCRIBED(DiscoBall, Powerup)
public:
    PieceType TargetColor = PieceType::NONE;     // NONE: the most numerous one that is free
    PieceType PowerupToBecome = PieceType::NONE; // NONE: it only clears
    std::vector<Ref<Tile>> MatchedTiles;         // of the match that made it; the game passes none
    bool SuperDiscoActive = false;               // it takes a second colour after the first

    virtual void Init();

protected:
    void OnFrame() override;
    void OnDestroyed() override;

private:
    enum class BurstTriggeringState { NONE, FIRING, COMPLETE };

    void AddTargetColor(PieceType color);
    void ShowColor(PieceType color);
    void SendBeams(float step);
    Tile* GetTileOfPieceType(PieceType color) const;
    void CreateDiscoLine(Tile& tile);
    void EnterDiscoHold(Piece& piece);
    // Each rocket has a direction of its own.
    void RandomizeRocketPowerup();

    void Finish();
    void ReleaseColors();
    void ClearHeldPieces();
    void HitNeighbours(const Tile& tile, PieceType type, const MatchPtr& match);
    void PreparePowerups();
    void TriggerPowerups();
    void TriggerPowerup(size_t index);
    void CreatePowerup(Vector2Int boardPos, PieceType type);

    // ---- what the template says; all times in seconds
    Ref<SceneObject> _discoLineTemplate;
    float _maxLifetime = 5, _minLifetime = 1, _graceTime = 0.25f, _timeBetweenLineSpawn = 0.1f;
    int _numExtraChecks = 2;
    std::map<PieceType, Color> _colors;
    std::vector<Ref<SpriteRenderer>> _tintedPictures;
    std::vector<Ref<ParticleEffect>> _tintedEffects;

    float _lineSpawnTimer = 0;
    bool _isFinished = false, _spreadJelly = false;
    Ref<Piece> _myPiece;
    std::string _startSoundId;
    DestroyEvent _destroyEvent = std::make_shared<Event<>>();
    std::vector<Ref<Piece>> _allTargetedPieces;
    std::vector<PieceType> _allTargetedColors;
    BurstTriggeringState _burstTriggeringState = BurstTriggeringState::NONE;
    size_t _triggerCounter = 0;
    SharedHitSet _hitTiles = std::make_shared<HitSet>(); // beside held pieces, or by the bombs they become
};

}
