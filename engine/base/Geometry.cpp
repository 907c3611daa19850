/*
 * Works out new rectangles and transforms from given ones, which stay as they are.
 */
#include "engine/base/Geometry.h"

#include <algorithm>
#include <cmath>

namespace engine {

Rect Rect::common(const Rect& other) const
{
    // Ranges 0 to 10 and 20 to 30 give left 20 and a width of 10 - 20, raised to 0.
    const float left = std::max(x, other.x), bottom = std::max(y, other.y);
    return { left, bottom, std::max(0.0f, std::min(right(), other.right()) - left),
        std::max(0.0f, std::min(top(), other.top()) - bottom) };
}

Rect Rect::around(const Rect& other) const
{
    const float left = std::min(x, other.x), bottom = std::min(y, other.y);
    return { left, bottom, std::max(right(), other.right()) - left, std::max(top(), other.top()) - bottom };
}

Rect Transform::apply(const Rect& rect) const
{
    // A turned rectangle can have any corner outermost, so all four count.
    const Point corners[] = { apply({ rect.x, rect.y }), apply({ rect.right(), rect.y }),
        apply({ rect.x, rect.top() }), apply({ rect.right(), rect.top() }) };
    const auto [left, right] = std::minmax({ corners[0].x, corners[1].x, corners[2].x, corners[3].x });
    const auto [bottom, top] = std::minmax({ corners[0].y, corners[1].y, corners[2].y, corners[3].y });
    return { left, bottom, right - left, top - bottom };
}

Transform Transform::inverse() const
{
    const float determinant = a * d - b * c;
    // Dividing by 0 would give infinities; the zero transform sends every point to 0, 0.
    if (std::abs(determinant) < 1e-12f)
        return { 0, 0, 0, 0, 0, 0 };
    const float f = 1 / determinant;
    // Scale 2 with tx 10 has determinant 4 and gives scale 0.5 with tx -5, so 14 goes back to 2.
    return { d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f };
}

} // namespace engine
