#pragma once
#include "engine/UI/Graphic.h"

namespace Engine {

// Base of what moves and passes: particles and trails. On a canvas it is drawn in its place like any graphic,
// in the world by the EffectRenderer on its object or above. Effects below another one belong to it: they
// start and stop with it. Effects run the same without a window and never draw from the game's random
// numbers.
class Effect : public Graphic {
    DESCRIBED(Effect, Graphic)
public:
    Effect() { touchTarget = false; }

    // Begins, unless it plays already. What still flies from the last time flies on.
    void Play();
    // Nothing new comes; what flies ends its life.
    void Stop();
    // Takes away at once what flies.
    void Clear();
    void Restart() {
        Stop();
        Play();
    }
    // Whether something new may still come of this effect itself.
    bool IsPlaying() const { return _isPlaying; }
    // Whether anything flies or may still come, here or below.
    bool IsAlive() const;

    // Destroys its object in the first step in which nothing of it and below is alive any more.
    void SetDestroyWhenDone(bool destroys) { _destroyWhenDone = destroys; }

protected:
    void OnEnabled() override;
    void OnDisabled() override; // nothing old shows when it is switched on again
    void OnAnimate() override;

    virtual void Begin() = 0; // makes nothing yet: the caller may still set colours and places
    virtual void Advance(float seconds) = 0;
    virtual void Remove() = 0;
    virtual bool HasContent() const = 0;
    // Of itself, when it has run its time.
    void End() { _isPlaying = false; }

private:
    bool StartsByItself() const;
    template <class Visit>
    void VisitBelow(const Visit& visit);

    bool _playOnEnable = true, _destroyWhenDone = false;
    bool _isPlaying = false, _hasPlayed = false;
};

}
