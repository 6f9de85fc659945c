/*
 * Measures a drag by its angle from straight up; one without length counts as 0 degrees.
 */
#include "app/Widgets/InputGestures.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Snorb {

float InputGestures::Angle(float dx, float dy) {
    const double length = std::hypot(double(dx), double(dy));
    if (length < 1e-15) return 0;
    return float(std::acos(std::clamp(dy / length, -1.0, 1.0)) * 180 / std::numbers::pi);
}

bool InputGestures::VerticalDrag(float dx, float dy) {
    const float angle = Angle(dx, dy);
    // A drag of (10, 5) has about 63 degrees and passes; (5, 10) has about 27 and does not.
    return std::hypot(dx, dy) < 0.01f || (angle > 45 && angle < 135);
}

}
