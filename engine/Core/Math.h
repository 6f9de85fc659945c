/*
 * Small value types for points, colours, rectangles, rotations and placements, with the arithmetic
 * that joins them. They are passed by value and operators return new values; the compound
 * assignments are written through the plain ones. A Quaternion turns vectors, Matrix::Make
 * combines it with a position and a scale, and matrices multiply so that the right one acts first.
 * Vector2 and Vector3 convert into each other implicitly, so z can be dropped or set to 0 without
 * a visible cast. Equality compares floats exactly, with no tolerance.
 */
#pragma once
#include <cmath>

namespace Engine {

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float Degrees = Pi / 180; // radians in one degree

// Expects low <= high. A NaN fails both comparisons and comes back unchanged.
inline float Clamp(float value, float low, float high) {
    return value < low ? low : value > high ? high : value;
}
inline float Clamp01(float value) {
    return Clamp(value, 0, 1);
}
// A t outside 0 to 1 stops at the nearer end: Lerp(0, 10, 1.5) is 10, where LerpUnclamped gives
// 15.
inline float Lerp(float a, float b, float t) {
    return a + (b - a) * Clamp01(t);
}
inline float LerpUnclamped(float a, float b, float t) {
    return a + (b - a) * t;
}

struct Vector2 {
    float x = 0, y = 0;

    constexpr Vector2() = default;
    constexpr Vector2(float x, float y) : x(x), y(y) {}
    bool operator==(const Vector2&) const = default;
    Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    // Component by component, as for a scale; this is not a dot product.
    Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    Vector2 operator*(float f) const { return {x * f, y * f}; }
    Vector2 operator/(float f) const { return {x / f, y / f}; }
    Vector2 operator-() const { return {-x, -y}; }
    Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    Vector2& operator*=(float f) { return *this = *this * f; }
    float Length() const { return std::sqrt(x * x + y * y); }
    // Length 1, or zero where there is no direction.
    Vector2 Normalized() const {
        const float length = Length();
        // The limit keeps a vector of almost no length from being divided by nearly 0, which would
        // blow rounding noise up into a direction.
        return length > 1e-5f ? *this / length : Vector2();
    }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    bool operator==(const Vector3&) const = default;
    // Drops z silently, so a Vector3 can be handed to whatever takes a Vector2.
    operator Vector2() const { return {x, y}; }
    Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vector3 operator*(Vector3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vector3 operator-() const { return {-x, -y, -z}; }
    Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    Vector3& operator-=(Vector3 o) { return *this = *this - o; }
    Vector3& operator*=(float f) { return *this = *this * f; }
    float Dot(Vector3 o) const { return x * o.x + y * o.y + z * o.z; }
    // Order matters, since swapping the two negates the result: x cross y is (0, 0, 1), y cross x
    // is (0, 0, -1).
    Vector3 Cross(Vector3 o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
    float Length() const { return std::sqrt(Dot(*this)); }
    Vector3 Normalized() const {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vector3();
    }
};

inline Vector2 Lerp(Vector2 a, Vector2 b, float t) {
    return a + (b - a) * Clamp01(t);
}
inline Vector3 Lerp(Vector3 a, Vector3 b, float t) {
    return a + (b - a) * Clamp01(t);
}
inline float Distance(Vector3 a, Vector3 b) {
    return (a - b).Length();
}
// Two Vector2 match this one exactly. A call with one Vector2 and one Vector3 is ambiguous,
// because each converts to the other; convert one of them first.
inline float Distance(Vector2 a, Vector2 b) {
    return (a - b).Length();
}
// One step of at most this length towards the target, never past it.
inline Vector3 MoveTowards(Vector3 from, Vector3 to, float step) {
    const Vector3 way = to - from;
    const float length = way.Length();
    // Returns the target itself on the last step, so a comparison with == then holds. The test for
    // 0 matters when step is negative, where the first test does not keep a zero length out of the
    // division.
    return length <= step || length == 0 ? to : from + way * (step / length);
}
inline float MoveTowards(float from, float to, float step) {
    // From 2 to 10 with a step of 3 gives 5, then 8, then exactly 10.
    return std::abs(to - from) <= step ? to : from + (to > from ? step : -step);
}

struct Vector2Int {
    int x = 0, y = 0;

    constexpr Vector2Int() = default;
    constexpr Vector2Int(int x, int y) : x(x), y(y) {}
    // Orders by x, then by y, which lets it be a key in sorted containers; the defaulted form
    // supplies == as well.
    auto operator<=>(const Vector2Int&) const = default;
    Vector2Int operator+(Vector2Int o) const { return {x + o.x, y + o.y}; }
    Vector2Int operator-(Vector2Int o) const { return {x - o.x, y - o.y}; }
};

// Red, green, blue and alpha from 0 to 1, not premultiplied.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color() = default;
    constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    bool operator==(const Color&) const = default;
    // Tints channel by channel: white leaves the other colour as it is. Nothing is clamped, so
    // factors above 1 can leave the range.
    Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

inline Color Lerp(Color a, Color b, float t) {
    // Clamped once for all four channels. Halfway from opaque red (1, 0, 0, 1) to clear blue (0,
    // 0, 1, 0) lies (0.5, 0, 0.5, 0.5).
    t = Clamp01(t);
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// An axis-aligned rectangle; x and y are its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr Rect() = default;
    constexpr Rect(float x, float y, float width, float height) : x(x), y(y), width(width), height(height) {}
    bool operator==(const Rect&) const = default;
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vector2 Min() const { return {x, y}; }
    Vector2 Max() const { return {x + width, y + height}; }
    Vector2 Size() const { return {width, height}; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    // The left and bottom edges belong to the rectangle, the right and top ones do not, so a point
    // on the border between two neighbours lies in just one of them. Without width or height it
    // contains nothing.
    bool Contains(Vector2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
    // Strict: rectangles that only touch do not overlap.
    bool Overlaps(const Rect& o) const {
        // A rectangle without size that lies strictly inside the other still passes, although
        // Overlap then has no size.
        return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top();
    }
    // What both cover; without size where they do not meet.
    Rect Overlap(const Rect& o) const {
        // The larger of the lower left corners, and below the smaller of the upper right ones. (0,
        // 0, 10, 10) and (6, 4, 10, 10) share (6, 4, 4, 6). Where they do not meet the difference
        // is negative and becomes 0.
        const float left = x > o.x ? x : o.x, low = y > o.y ? y : o.y;
        const float width = (Right() < o.Right() ? Right() : o.Right()) - left,
                    height = (Top() < o.Top() ? Top() : o.Top()) - low;
        return {left, low, width > 0 ? width : 0, height > 0 ? height : 0};
    }
};

// Left, bottom, right, top: the border of a nine-slice picture, the padding of a layout.
struct Border {
    float left = 0, bottom = 0, right = 0, top = 0;
    bool operator==(const Border&) const = default;
};

struct Quaternion {
    // The default is the identity, no turn at all.
    float x = 0, y = 0, z = 0, w = 1;

    // Compares components, so q and -q differ here although they turn alike.
    bool operator==(const Quaternion&) const = default;
    // Turns about z first, then x, then y.
    static Quaternion FromEuler(Vector3 degrees);
    static Quaternion AngleAxis(float degrees, Vector3 axis);
    // The turn that brings one direction onto another by the shortest way.
    static Quaternion FromTo(Vector3 from, Vector3 to);
    static Quaternion Slerp(Quaternion a, Quaternion b, float t);
    // Degrees from 0 to below 360.
    Vector3 ToEuler() const;
    // Flipping the axis undoes the turn only for a quaternion of length 1; there is no division by
    // the length.
    Quaternion Inverse() const { return {-x, -y, -z, w}; }
    // The right operand acts first: (a * b) * v equals a * (b * v), up to rounding. Swapping them
    // gives another turn in general.
    Quaternion operator*(Quaternion o) const {
        return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
                w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
    }
    // Gives the same as q * v * q.Inverse() with two cross products, and needs length 1. For 90
    // degrees about z and v = (1, 0, 0): t is (0, 1.414, 0), t * w is (0, 1, 0), u cross t is (-1,
    // 0, 0), and the sum is (0, 1, 0).
    Vector3 operator*(Vector3 v) const {
        const Vector3 u(x, y, z);
        const Vector3 t = u.Cross(v) * 2;
        return v + t * w + u.Cross(t);
    }
};

// A placement in space: three axes and an origin. What is drawn uses its x and y only.
struct Matrix {
    Vector3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1}, origin;

    static Matrix Make(Vector3 position, Quaternion rotation, Vector3 scale);
    // For positions, which the origin moves. Direction leaves the origin out, as a direction has
    // no place, but it does apply the scale.
    Vector3 Point(Vector3 p) const { return right * p.x + up * p.y + forward * p.z + origin; }
    Vector3 Direction(Vector3 d) const { return right * d.x + up * d.y + forward * d.z; }
    // Applies inner first, then this one, as for a child placed within its parent. The inner axes
    // are directions, while the inner origin is a position and so goes through Point.
    Matrix operator*(const Matrix& inner) const {
        return {Direction(inner.right), Direction(inner.up), Direction(inner.forward), Point(inner.origin)};
    }
    // A flattened matrix (a scale of 0) has no inverse; the answer then maps everything to the origin.
    Matrix Inverse() const;
    // The upright rectangle round a placed one.
    Rect Bounds(Rect rect) const {
        const Vector3 middle = Point(rect.Center());
        // Half the extent is the sum of what both sides reach along x; the absolute values keep
        // mirrored or turned axes from cancelling out. A 4 by 2 rectangle turned by 90 degrees has
        // |right.x| = 0 and |up.x| = 1, so x is 1 and y is 2: the result is 2 wide and 4 high.
        const float x = (std::abs(right.x) * rect.width + std::abs(up.x) * rect.height) / 2;
        const float y = (std::abs(right.y) * rect.width + std::abs(up.y) * rect.height) / 2;
        return {middle.x - x, middle.y - y, x * 2, y * 2};
    }
};

}
