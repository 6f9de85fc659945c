#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

// The parts of the scene ArtTest, in which artists compare sets of pictures for the pieces.

namespace Engine {
class Button;
struct Sprite;
}

namespace Snorb {

// Gives the views below its "Piece..." children the pictures of one set. A set without a picture for a kind of view
// leaves that kind as it is.
class SpriteHotSwapper : public Component {
    DESCRIBED(SpriteHotSwapper, Component)
public:
    int Index() const { return _index; }
    void SwapNext() { SwapAll(_index = _index >= _maxIndex ? _minIndex : _index + 1); }
    void SwapPrevious() { SwapAll(_index = _index <= _minIndex ? _maxIndex : _index - 1); }
    void SwapAll(int index);

protected:
    using Sprites = std::vector<Ref<Sprite>>;

    void SetRange(int minIndex, int maxIndex) {
        _index = _minIndex = minIndex;
        _maxIndex = maxIndex;
    }
    virtual const Sprites* SpritesOf(const std::string& view) const = 0;

private:
    int _minIndex = 0, _maxIndex = 0, _index = 0;
};

class BoostSpriteHotSwapper : public SpriteHotSwapper {
    DESCRIBED(BoostSpriteHotSwapper, SpriteHotSwapper)
public:
    BoostSpriteHotSwapper() { SetRange(0, 2); }

private:
    const Sprites* SpritesOf(const std::string& view) const override;

    Sprites rocketVerticalSprites, rocketHorizontalSprites, bombSprites, rainbowSprites, propellerSprites;
};

class GemSpriteHotSwapper : public SpriteHotSwapper {
    DESCRIBED(GemSpriteHotSwapper, SpriteHotSwapper)
public:
    GemSpriteHotSwapper() { SetRange(7, 12); }

private:
    const Sprites* SpritesOf(const std::string& view) const override;

    Sprites blueSprites, greenSprites, yellowSprites, redSprites, purpleSprites;
};

// These two write the number of the set into the text of their own object.
class CurrentBoostSpriteSetOverlay : public Component {
    DESCRIBED(CurrentBoostSpriteSetOverlay, Component)
public:
    void Refresh();

private:
    void OnStarted() override { Refresh(); }

    Ref<BoostSpriteHotSwapper> boostSpriteHotSwapper;
};

class CurrentGemSpriteSetOverlay : public Component {
    DESCRIBED(CurrentGemSpriteSetOverlay, Component)
public:
    void Refresh();

private:
    void OnStarted() override { Refresh(); }

    Ref<GemSpriteHotSwapper> gemSpriteHotSwapper;
};

// Tries the crash reports. Its button waits until the reporter has had time to start.
class SendExceptionForReporting : public Component {
    DESCRIBED(SendExceptionForReporting, Component)
public:
    void SendException();

private:
    void OnCreated() override;
    void OnFrame() override;

    std::string _message = "[Test] Exception Reported";
    float _enableAfterSeconds = 20;
    Ref<Button> _buttonToEnable;
};

}
