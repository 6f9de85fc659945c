/*
 * Builds, blends and reads back rotations, and makes and inverts placements, for the value types
 * of Math.h. Angles come in and go out in degrees; inside they are halved and in radians, because
 * a quaternion holds the sine and cosine of half the turn. Rotating a vector relies on a
 * quaternion of length 1, so Slerp and the general case of FromTo divide by the length before they
 * return. Matrix::Make bakes such a turn into three scaled axes, and Matrix::Inverse works from
 * those axes alone.
 */
#include "engine/Core/Math.h"

namespace Engine {

// The axis may have any length above 1e-5. 90 degrees about z gives {0, 0, 0.707, 0.707}.
Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
    const float half = degrees * Degrees / 2;
    const Vector3 v = axis.Normalized() * std::sin(half);
    return {v.x, v.y, v.z, std::cos(half)};
}

Quaternion Quaternion::FromEuler(Vector3 d) {
    if (d.x == 0 && d.y == 0) { // nearly everything in a flat world
        const float half = d.z * Degrees / 2;
        return {0, 0, std::sin(half), std::cos(half)};
    }
    // The rightmost factor acts first. With x and y at 0 the other two factors are the identity,
    // so the shortcut above gives the same turn.
    return AngleAxis(d.y, {0, 1, 0}) * AngleAxis(d.x, {1, 0, 0}) * AngleAxis(d.z, {0, 0, 1});
}

Quaternion Quaternion::FromTo(Vector3 from, Vector3 to) {
    from = from.Normalized();
    to = to.Normalized();
    const float dot = from.Dot(to);
    if (dot < -0.99999f) { // opposite: any axis across will do, the one out of the screen looks best
        const Vector3 axis = std::abs(from.z) < 0.9f ? Vector3(0, 0, 1) : Vector3(1, 0, 0);
        return AngleAxis(180, axis);
    }
    // The cross product is sin(a) long and 1 + dot is 1 + cos(a), which stand in the ratio of
    // sin(a/2) to cos(a/2); scaling to length 1 gives the half-angle form without trigonometry.
    // From x to y: c is (0, 0, 1), dot is 0, length is 1.414, so z and w are 0.707. Near opposite
    // directions both parts approach 0, hence the branch above.
    const Vector3 c = from.Cross(to);
    const float length = std::sqrt(c.Dot(c) + (1 + dot) * (1 + dot));
    return {c.x / length, c.y / length, c.z / length, (1 + dot) / length};
}

Quaternion Quaternion::Slerp(Quaternion a, Quaternion b, float t) {
    t = Clamp01(t);
    float dot = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    // q and -q are the same turn; flipping one makes the blend take the shorter way.
    if (dot < 0) {
        b = {-b.x, -b.y, -b.z, -b.w};
        dot = -dot;
    }
    float fa = 1 - t, fb = t;
    // For nearly equal turns sin(angle) approaches 0, so the plain linear weights stay and the
    // division by length below corrects the result.
    if (dot < 0.9995f) {
        const float angle = std::acos(dot);
        fa = std::sin(fa * angle) / std::sin(angle);
        fb = std::sin(fb * angle) / std::sin(angle);
    }
    Quaternion q{a.x * fa + b.x * fb, a.y * fa + b.y * fb, a.z * fa + b.z * fb, a.w * fa + b.w * fb};
    const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return {q.x / length, q.y / length, q.z / length, q.w / length};
}

Vector3 Quaternion::ToEuler() const {
    const float sinX = 2 * (w * x - y * z);
    Vector3 result;
    // This branch also catches a sinX that rounding has pushed past 1, for which asin has no
    // answer.
    if (std::abs(sinX) > 0.99999f) { // looking straight up or down: z is not told apart from y
        result = {std::copysign(Pi / 2, sinX), 2 * std::atan2(y, w), 0};
    } else {
        result = {std::asin(sinX), std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)),
                  std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z))};
    }
    const auto wrap = [](float radians) {
        // Adding 360 first brings negative angles into range: -90 becomes 270. A tiny negative
        // angle would land just under 360 and is returned as 0.
        const float degrees = std::fmod(radians / Degrees + 360, 360.0f);
        return degrees > 359.9999f ? 0 : degrees;
    };
    return {wrap(result.x), wrap(result.y), wrap(result.z)};
}

Matrix Matrix::Make(Vector3 position, Quaternion q, Vector3 scale) {
    return {q * Vector3(scale.x, 0, 0), q * Vector3(0, scale.y, 0), q * Vector3(0, 0, scale.z), position};
}

Matrix Matrix::Inverse() const {
    const Vector3 a = up.Cross(forward), b = forward.Cross(right), c = right.Cross(up);
    const float determinant = right.Dot(a);
    // The determinant is a volume, so a uniform scale below about 0.0001 counts as flattened too.
    // The empty braces are needed because a default Matrix is the identity.
    if (std::abs(determinant) < 1e-12f) return {{}, {}, {}, {}};
    const float f = 1 / determinant;
    // The three cross products are the rows of the inverse, so each axis collects one component
    // from each of them.
    Matrix inverse{{a.x * f, b.x * f, c.x * f}, {a.y * f, b.y * f, c.y * f}, {a.z * f, b.z * f, c.z * f}, {}};
    // Needs the finished axes: the old origin, sent through them and negated, makes Point(origin)
    // come out as zero.
    inverse.origin = -inverse.Direction(origin);
    return inverse;
}

}
