#pragma once
#include "engine/Core/Random.h"
#include "engine/Effects/Between.h"
#include "engine/Effects/Curve.h"
#include "engine/Effects/Effect.h"

namespace Engine {

struct Sprite;

// Where particles arise and which way they fly.
enum class ParticleShape {
    Point, // all from the origin, within `spread` of `direction`
    Disc,  // anywhere within the radius `shapeSize.x`, away from the middle
    Ring,  // on the circle of that radius, away from the middle; a negative speed draws them in
    Box,   // anywhere in the box `shapeSize`, within `spread` of `direction`
    Edge,  // on a line of the length `shapeSize.x` across `direction`, within `spread` of it
};

// So many at once, perhaps several times.
struct ParticleBurst {
    RECORD(ParticleBurst)
    float time = 0;
    Between count = 10;
    int times = 1;
    float interval = 0.1f;
};

// Many small pictures that fly, turn and pass: scraps, sparks, smoke. Written as a component of a template;
// what content leaves out keeps the value given here. Lengths are local units, angles degrees, and whatever
// has two ends is drawn anew for each particle.
class ParticleEffect : public Effect {
    DESCRIBED(ParticleEffect, Effect)
public:
    // These hold for particles yet to come, a sprite also for those that fly.
    void SetStartColor(Color color) { _colors = {color}; }
    void SetStartColors(std::vector<Color> colors) { _colors = std::move(colors); }
    const std::vector<Color>& StartColors() const { return _colors; }
    void SetSprite(const Sprite* sprite);
    void SetSeed(int seed) { _seed = seed; }

    int Count() const { return int(_particles.size()); }
    // In the world.
    Vector2 ParticlePosition(int index) const;

    void Draw(Painter& painter, Color visible) override;

protected:
    void Begin() override;
    void Advance(float seconds) override;
    void Remove() override;
    bool HasContent() const override { return !_particles.empty(); }

private:
    struct Particle {
        Vector2 position, velocity;
        float rotation, spin; // radians
        float tumble, tumbleSpeed;
        float size, age, life;
        Color color;
        uint32_t sprite;
    };

    void Warm();
    void Emit(float seconds);
    void EmitBursts(float from, float to);
    void Spawn(float share, float seconds);
    void Launch(Particle& particle, const Matrix& place);
    void Move(float seconds);
    void Move(Particle& particle, float seconds, float slowed, Vector2 pull) const;
    Vector2 Pull() const;
    float Any(Between ends) { return _random.Range(ends.from, ends.to); }
    Matrix Space() const; // in which the particles' places count

    // --- what content says
    float _delay = 0, _duration = 0; // it also lasts until its last burst
    bool _isLooping = false, _isPrewarmed = false;
    int _seed = 0; // 0: another one each time
    float _rate = 0;
    std::vector<ParticleBurst> _bursts;
    int _limit = 500;

    ParticleShape _shape = ParticleShape::Point;
    Vector2 _shapeSize{0.5f, 0.5f};
    float _direction = 90, _spread = 360; // 90: up
    bool _isInWorld = true;               // else what flies goes along when the object moves

    Between _life = 1, _speed = 1, _size = 0.3f, _rotation, _spin;
    Between _tumble;           // paper that turns over, degrees per second
    float _sway = 0;           // and is carried to and fro by that
    Vector2 _pull;             // gravity, always in the world's directions
    float _drag = 0;           // the share of the speed that is lost per second, roughly
    bool _isAlongPath = false; // turned the way it flies
    float _stretch = 0;        // and made longer by this, for each unit of speed
    std::vector<Color> _colors;
    bool _mixesColors = false;         // any colour between the first and the last, else one of them
    std::vector<Ref<Sprite>> _sprites; // each particle takes one of them
    Curve _sizeOverLife, _alphaOverLife;
    std::vector<Color> _colorsOverLife; // evenly spread, multiplied with the particle's own
    float _shadow = 0;                  // how dark
    bool _isAdditive = false;

    // --- what flies
    std::vector<Particle> _particles; // the oldest first
    RandomSource _random{0};
    float _time = 0, _length = 0, _owed = 0;
    float _angleShare = 0; // the next direction, evenly spread instead of drawn
    Vector2 _lastOrigin;
    bool _isFresh = false;
    int _chance = 0; // the seed where none is written
};

}
