#pragma once

#include <cstdint>

namespace engine {

struct Point {
    float x = 0, y = 0;
    friend Point operator+(Point a, Point b) { return { a.x + b.x, a.y + b.y }; }
    friend Point operator-(Point a, Point b) { return { a.x - b.x, a.y - b.y }; }
    friend Point operator*(Point a, float factor) { return { a.x * factor, a.y * factor }; }
    friend bool operator==(Point, Point) = default;
};

struct Size {
    float width = 0, height = 0;
    friend bool operator==(Size, Size) = default;
};

// Origin at the left and the bottom.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    Rect() = default;
    Rect(float x, float y, float width, float height)
        : x(x)
        , y(y)
        , width(width)
        , height(height)
    {
    }
    Rect(Point origin, Size size)
        : Rect(origin.x, origin.y, size.width, size.height)
    {
    }
    float right() const { return x + width; }
    float top() const { return y + height; }
    Point origin() const { return { x, y }; }
    Size size() const { return { width, height }; }
    Point centre() const { return { x + width / 2, y + height / 2 }; }
    bool contains(Point p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
    // Empty when they do not meet.
    Rect common(const Rect& other) const;
    // The smallest one that holds both.
    Rect around(const Rect& other) const;
    friend bool operator==(const Rect&, const Rect&) = default;
};

// As large as a machine word can copy at once.
struct alignas(4) Color {
    std::uint8_t r = 255, g = 255, b = 255;
    friend bool operator==(Color, Color) = default;
};

// x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point apply(Point p) const { return { a * p.x + c * p.y + tx, b * p.x + d * p.y + ty }; }
    // The upright rectangle around the transformed one.
    Rect apply(const Rect& rect) const;
    // First `inner`, then this one.
    Transform after(const Transform& inner) const
    {
        return { a * inner.a + c * inner.b, b * inner.a + d * inner.b, a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty };
    }
    // A transform without an inverse (a scale of 0) maps everything back to finite points near its origin.
    Transform inverse() const;
};

} // namespace engine
