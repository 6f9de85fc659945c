#pragma once
#include "match3/Obstacles/Collectors/CoverObstacle.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Engine {
class Animator;
class Body;
class SpriteRenderer;
class Text;
}

namespace Match3 {

class PieceTypeParticleRecolorer;

// Says what a curtain wants and how many. In the end it breaks off and falls out of the screen.
class CurtainBadge : public Component {
    DESCRIBED(CurtainBadge, Component)
public:
    void SetText(std::string text);
    void SetBadgeColor(PieceType color);
    void SetObstacleSize(int width, int height);
    void BreakOff();

protected:
    void OnFrame() override;

private:
    Ref<SpriteRenderer> _badgeRend;
    Ref<Body> _rigidbody;
    Ref<Text> _countText;
    std::vector<PieceTypeSpritePair> _colorSpriteInfos;
    float _torque = 100, _force = 100, _gravityScale = 1;
    // Its size from the curtain's.
    float _widthMultiply = 0, _widthAdd = 1, _heightMultiply = 0, _heightAdd = 1;
};

// A sheet that opens when it has collected as many pieces of its colour as the level says. No goal counts it.
class CurtainObstacle : public CoverObstacle {
    DESCRIBED(CurtainObstacle, CoverObstacle)
public:
    // The numbers of the animator's states; HIT is a flag, MATCH a trigger.
    enum class AnimationState { IDLE, HIT, PREPARE_MATCH, MATCH, DONE };

    void SetObstacleType(ObstacleType type) override;
    void SetColorType(PieceType color) override;
    void FinishCollect() override;
    void OnMatch() override;

protected:
    void OnCreated() override;

private:
    void OnIdle();
    void DoDestroy();

    Ref<CurtainBadge> _badge;
    Ref<SpriteRenderer> _curtainRenderer;
    std::vector<PieceTypeSpritePair> _colorTypeCurtainVisuals;
    Ref<Animator> _animator;
    Ref<PieceTypeParticleRecolorer> _onMatchedEffectTemplate;
    std::vector<Ref<HelperObstacle>> _helperObstacles;
};

}
