/*
 * Simulates and draws particles. Begin only resets the clock; the first Advance has Warm seed the
 * random stream, and each Advance then moves what flies, emits what is new and keeps the origin
 * for the next step. Emit turns the rate and the bursts into calls of Spawn, which lets Launch
 * draw the start values. Places are kept in the world or in the object's own space, and Space
 * gives the matrix that Draw and ParticlePosition need to reach the world.
 */
#include "engine/Effects/ParticleEffect.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Effects/Colors.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"

namespace Engine {

void ParticleEffect::SetSprite(const Sprite* sprite) {
    _sprites = {sprite};
}

void ParticleEffect::Begin() {
    static AppStatic<int> begun;
    // Each begin takes another number, which Warm uses as the seed when none is written. It is
    // fixed here so that Draw and the first step, which both call Warm, get the same stream.
    _chance = --*begun;
    // Time runs up from below 0 during the delay, and Emit makes nothing until it has passed 0.
    _time = -_delay;
    _owed = 0;
    _isFresh = true;
}

void ParticleEffect::Remove() {
    _particles.clear();
}

Matrix ParticleEffect::Space() const {
    return _isInWorld ? Matrix() : Owner().World();
}

// The index must be from 0 to below Count(), and it may mean another particle after a step, since
// the dead are closed up.
Vector2 ParticleEffect::ParticlePosition(int index) const {
    return Space().Point(_particles[size_t(index)].position);
}

void ParticleEffect::Advance(float seconds) {
    if (std::exchange(_isFresh, false)) Warm();
    // Moving comes before emitting because Spawn already moves a new particle through its part of
    // the step; the other order would move it twice.
    Move(seconds);
    if (IsPlaying()) Emit(seconds);
    _lastOrigin = Owner().Position();
}

// What can only be done when the caller has set everything.
void ParticleEffect::Warm() {
    // A stream of its own: what is only seen must not change what falls on the board.
    _random = RandomSource(uint64_t(_seed != 0 ? _seed : _chance));
    // Without this the first particles would be spread along the way from where the object was in
    // an earlier run.
    _lastOrigin = Owner().Position();
    _angleShare = _random.Range(0.0f, 1.0f);
    _length = _duration;
    float most = _rate * std::max(_life.from, _life.to) + 1;
    for (const ParticleBurst& burst : _bursts) {
        // A burst at 0.5 that comes 3 times at an interval of 0.1 stretches the length to 0.7.
        _length = std::max(_length, burst.time + float(burst.times - 1) * burst.interval);
        most += std::max(burst.count.from, burst.count.to) * float(burst.times);
    }
    // Only an estimate to spare later growth: a rate of 20 and lives up to 2 seconds give 41
    // before bursts. Spawn is what keeps the limit.
    _particles.reserve(size_t(Clamp(most, 0, float(_limit))));
    if (!_isPrewarmed || !_isLooping) return;
    constexpr float Step = 1.0f / 30;
    const float longest = std::max(_length, std::max(_life.from, _life.to));
    // Runs through the delay and then a whole pass or the longest life, whichever is longer, so
    // that the effect appears as if it had long been going.
    for (float time = -_delay; time < longest; time += Step) {
        Move(Step);
        Emit(Step);
    }
}

void ParticleEffect::Emit(float seconds) {
    const float before = std::max(_time, 0.0f);
    _time += seconds;
    if (_time <= 0) return;
    EmitBursts(before, _time);
    // With a length of 1, a step from 0.98 to 1.03 first emits the bursts between those times,
    // then goes on at 0.03 after those from 0 up to 0.03.
    if (_isLooping && _length > 0 && _time >= _length) {
        _time = std::fmod(_time, _length);
        EmitBursts(0, _time);
    }
    // The fraction is carried over, or low rates would never emit: 20 per second in steps of 0.02
    // owes 0.4 each time, about two particles in five steps.
    _owed += _rate * seconds;
    const int due = int(_owed);
    _owed -= float(due);
    // Each takes the middle of its part of the step; two particles get the shares 0.25 and 0.75.
    for (int i = 0; i < due; i++) Spawn((float(i) + 0.5f) / float(due), seconds);
    if (!_isLooping && _time >= _length) End();
}

// Those due from one time up to, but without, another.
void ParticleEffect::EmitBursts(float from, float to) {
    for (const ParticleBurst& burst : _bursts) {
        for (int i = 0; i < burst.times; i++) {
            const float time = burst.time + float(i) * burst.interval;
            // The end is left out because the next step starts with it; otherwise a burst on the
            // border would come twice.
            if (time < from || time >= to) continue;
            for (int count = int(std::lround(Any(burst.count))); count > 0; count--) Spawn(1, 0);
        }
    }
}

// The share tells when in the step it arises, so that a fast emitter leaves an even line.
void ParticleEffect::Spawn(float share, float seconds) {
    // What exceeds the limit is dropped, not made up for later.
    if (Count() >= _limit) return;
    Particle particle{};
    Matrix place = _isInWorld ? Owner().World() : Matrix();
    // The birth place lies between the origins of the last step and this one. In the object's own
    // space the matrix stays the identity, and Space adds the object's place when drawing.
    if (_isInWorld) place.origin = Lerp(_lastOrigin, Vector2(place.origin), share);
    Launch(particle, place);
    // A particle born at a share of 0.25 has three quarters of the step still to fly. The 1 leaves
    // out drag for this piece.
    Move(particle, seconds * (1 - share), 1, Pull());
    _particles.push_back(particle);
}

void ParticleEffect::Launch(Particle& particle, const Matrix& place) {
    // Steps of the golden section spread any number of directions evenly, where chance would leave gaps.
    _angleShare = std::fmod(_angleShare + 0.618034f, 1.0f);
    const bool isRound = _shape == ParticleShape::Disc || _shape == ParticleShape::Ring;
    // With a direction of 90 and a spread of 60, a share of 0.25 gives 75 degrees.
    const float angle = (isRound ? _angleShare * 360 : _direction + (_angleShare - 0.5f) * _spread) * Degrees;
    const Vector2 way(std::cos(angle), std::sin(angle));
    Vector2 start;
    if (_shape == ParticleShape::Ring) {
        start = way * _shapeSize.x;
    } else if (_shape == ParticleShape::Disc) {
        // The root spreads places evenly over the area: a quarter of them fall within half the
        // radius, where a plain draw would crowd the middle.
        start = way * (_shapeSize.x * std::sqrt(_random.Range(0.0f, 1.0f)));
    } else if (_shape == ParticleShape::Box) {
        start = _shapeSize * Vector2(_random.Range(-0.5f, 0.5f), _random.Range(-0.5f, 0.5f));
    } else if (_shape == ParticleShape::Edge) {
        const float side = _random.Range(-0.5f, 0.5f) * _shapeSize.x;
        // This is the direction turned back by a quarter, so a direction of 90 gives a level line.
        start = Vector2(std::sin(_direction * Degrees), -std::cos(_direction * Degrees)) * side;
    }
    particle.position = place.Point(start);
    particle.velocity = place.Direction(way * Any(_speed));
    // In the world the object's scale is taken in at birth; in its own space this length is 1 and
    // Draw applies the scale.
    particle.size = Any(_size) * place.up.Length();
    // Draw divides the age by the life, so it must stay above 0.
    particle.life = std::max(Any(_life), 0.01f);
    particle.rotation = Any(_rotation) * Degrees;
    particle.spin = Any(_spin) * Degrees;
    particle.tumbleSpeed = Any(_tumble) * Degrees;
    if (particle.tumbleSpeed != 0) particle.tumble = _random.Range(0.0f, 2 * Pi);
    if (!_colors.empty()) {
        particle.color = _mixesColors ? Lerp(_colors.front(), _colors.back(), _random.Range(0.0f, 1.0f))
                                      : _colors[size_t(_random.Range(0, int(_colors.size())))];
    }
    particle.sprite = uint32_t(_random.Range(0, int(_sprites.size())));
}

// The pull grows with the object's scale. For particles in the object's space it is turned back
// through the inverse, so it keeps its direction in the world however the object is turned.
Vector2 ParticleEffect::Pull() const {
    if (_pull == Vector2()) return {};
    const Matrix& world = Owner().World();
    return _isInWorld ? _pull * world.up.Length()
                      : Vector2(world.Inverse().Direction(_pull * world.up.Length()));
}

void ParticleEffect::Move(Particle& particle, float seconds, float slowed, Vector2 pull) const {
    particle.age += seconds;
    particle.velocity = particle.velocity * slowed + pull * seconds;
    particle.position += particle.velocity * seconds;
    particle.rotation += particle.spin * seconds;
    particle.tumble += particle.tumbleSpeed * seconds;
    // Sway shifts the place but not the velocity. Without tumbling the angle stays 0 and so does
    // its sine, so sway needs a tumble to show.
    if (_sway != 0) particle.position.x += std::sin(particle.tumble) * _sway * particle.size * seconds;
}

void ParticleEffect::Move(float seconds) {
    if (_particles.empty()) return;
    // The exponential makes the loss independent of the step length: a drag of 1 leaves about 0.37
    // of the speed after a second.
    const float slowed = _drag > 0 ? std::exp(-_drag * seconds) : 1;
    const Vector2 pull = Pull();
    size_t kept = 0;
    for (size_t i = 0; i < _particles.size(); i++) {
        Particle& particle = _particles[i];
        Move(particle, seconds, slowed, pull);
        if (particle.age >= particle.life) continue;
        // Survivors close up in place, which keeps the oldest first.
        if (kept != i) _particles[kept] = particle;
        kept++;
    }
    _particles.resize(kept);
}

// ---- drawing

void ParticleEffect::Draw(Painter& painter, Color visible) {
    if (_sprites.empty()) return;
    // What has just begun shows its first burst at once; its first step makes the same one to stay.
    const size_t flying = _particles.size();
    // _isFresh stays set, so the first Advance seeds the same stream again and repeats this burst.
    // Prewarmed effects are left out because Warm would move their particles and clock during
    // drawing.
    if (_isFresh && IsPlaying() && _delay <= 0 && !_isPrewarmed) {
        Warm();
        EmitBursts(0, float(World::StepSeconds));
    }
    const Matrix space = Space();
    const Color ink(0.17f, 0.09f, 0.22f);
    Paint paint{.blend = _isAdditive ? Blend::Additive : Blend::Alpha};
    for (const Particle& particle : _particles) {
        const Sprite* sprite = _sprites[particle.sprite % _sprites.size()]; // they may have been exchanged
        if (sprite == nullptr) continue;
        const float time = particle.age / particle.life;
        const float size = particle.size * _sizeOverLife.At(time);
        paint.color = visible * particle.color * ColorAt(_colorsOverLife, time);
        paint.color.a *= _alphaOverLife.At(time);
        if (size <= 0 || paint.color.a <= 0) continue;

        // The longer side gets the particle's size: a sprite of 32 by 16 at size 0.3 becomes 0.3
        // by 0.15. The floor of 1 avoids dividing by 0.
        const float longest = std::max(std::max(sprite->size.x, sprite->size.y), 1.0f);
        float width = size * sprite->size.x / longest, height = size * sprite->size.y / longest;
        float angle = particle.rotation;
        if (_isAlongPath) {
            angle += std::atan2(particle.velocity.y, particle.velocity.x);
            width *= 1 + _stretch * particle.velocity.Length();
        }
        if (particle.tumbleSpeed != 0) {
            // Seen from the edge paper is a line; its back lies in the shade.
            const float facing = std::cos(particle.tumble);
            height *= std::max(std::abs(facing), 0.12f);
            // The front brightens from 0.92 at the edge to 1.08 when seen in full, and the minimum
            // below caps each channel at 1.
            const float light = facing < 0 ? 0.78f : 0.92f + 0.16f * facing * facing;
            paint.color = {std::min(paint.color.r * light, 1.0f), std::min(paint.color.g * light, 1.0f),
                           std::min(paint.color.b * light, 1.0f), paint.color.a};
        }
        const float c = std::cos(angle), s = std::sin(angle);
        Matrix place;
        place.right = space.Direction({c * width, s * width, 0});
        place.up = space.Direction({-s * height, c * height, 0});
        place.origin = space.Point(particle.position);
        if (_shadow > 0) {
            Matrix below = place;
            // The shift is made after the change to world space, so the shadow falls downward
            // whichever way the particle is turned.
            below.origin.y -= size * space.up.Length() * 0.14f;
            painter.Draw(*sprite, {-0.5f, -0.5f, 1, 1}, below,
                         {.color = ink.WithAlpha(_shadow * paint.color.a)});
        }
        painter.Draw(*sprite, {-0.5f, -0.5f, 1, 1}, place, paint);
    }
    // Takes away the burst made only for this picture; Spawn appends, so the particles that were
    // flying before are still in front.
    _particles.resize(flying);
}

DESCRIBE(ParticleBurst) {
    Field<&Self::time>();
    Field<&Self::count>();
    Field<&Self::times>();
    Field<&Self::interval>();
}

// Content uses the names in quotes, which can differ from the member's: _pull is written as
// gravity.
DESCRIBE(ParticleEffect) {
    Field<&Self::_delay>("delay");
    Field<&Self::_duration>("duration");
    Field<&Self::_isLooping>("loop");
    Field<&Self::_isPrewarmed>("prewarm");
    Field<&Self::_seed>("seed");
    Field<&Self::_rate>("rate");
    Field<&Self::_bursts>("bursts");
    Field<&Self::_limit>("limit");
    Field<&Self::_shape>("shape");
    Field<&Self::_shapeSize>("shapeSize");
    Field<&Self::_direction>("direction");
    Field<&Self::_spread>("spread");
    Field<&Self::_isInWorld>("inWorld");
    Field<&Self::_life>("life");
    Field<&Self::_speed>("speed");
    Field<&Self::_size>("size");
    Field<&Self::_rotation>("rotation");
    Field<&Self::_spin>("spin");
    Field<&Self::_tumble>("tumble");
    Field<&Self::_sway>("sway");
    Field<&Self::_pull>("gravity");
    Field<&Self::_drag>("drag");
    Field<&Self::_isAlongPath>("alongPath");
    Field<&Self::_stretch>("stretch");
    Field<&Self::_colors>("colors");
    Field<&Self::_mixesColors>("mixColors");
    Field<&Self::_sprites>("sprites");
    Field<&Self::_sizeOverLife>("sizeOverLife");
    Field<&Self::_alphaOverLife>("alphaOverLife");
    Field<&Self::_colorsOverLife>("colorsOverLife");
    Field<&Self::_shadow>("shadow");
    Field<&Self::_isAdditive>("additive");
}

}
