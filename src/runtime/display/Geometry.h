/*
 * Float arithmetic for points, axis-aligned rectangles and affine matrices, as plain values
 * without shared state. A matrix carries points from one coordinate system to another, bound()
 * does so for rectangles, and inverse() leads back. Rectangles are combined by their edges and
 * stored as corner and size again.
 */
#pragma once

#include <algorithm>
#include <cmath>

namespace rt {

struct Point {
    float x = 0, y = 0;
    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point a, float k) { return {a.x * k, a.y * k}; }
    friend bool operator==(const Point&, const Point&) = default;
};

inline float distance(Point a, Point b) {
    return std::hypot(a.x - b.x, a.y - b.y);
}

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float right() const { return x + width; }
    float bottom() const { return y + height; }
    Point middle() const { return {x + width / 2, y + height / 2}; }
    bool empty() const { return width <= 0 || height <= 0; }
    float area() const { return width * height; }
    // The right and bottom edges are excluded, so a point on the border of two adjoining
    // rectangles belongs to one of them: x = 0 with width 10 contains 0 but not 10.
    bool contains(Point p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
    bool overlaps(const Rect& r) const { return x < r.right() && r.x < right() && y < r.bottom() && r.y < bottom(); }
    Rect grown(float by) const { return {x - by, y - by, width + 2 * by, height + 2 * by}; }
    Rect moved(float dx, float dy) const { return {x + dx, y + dy, width, height}; }

    // A rectangle of size 0 is ignored.
    Rect united(const Rect& r) const {
        // Both sizes must be 0 to be skipped; a line of width 0 and height 5 still extends the
        // union.
        if (r.width == 0 && r.height == 0) return *this;
        if (width == 0 && height == 0) return r;
        const float l = std::min(x, r.x), t = std::min(y, r.y);
        return {l, t, std::max(right(), r.right()) - l, std::max(bottom(), r.bottom()) - t};
    }
    Rect intersected(const Rect& r) const {
        // Without a common part, the result is empty() but may keep one side: {0, 0, 10, 10} and
        // {20, 0, 5, 5} give {20, 0, 0, 5}.
        const float l = std::max(x, r.x), t = std::max(y, r.y);
        return {l, t, std::max(0.f, std::min(right(), r.right()) - l),
                std::max(0.f, std::min(bottom(), r.bottom()) - t)};
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

// Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct Matrix {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point operator*(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // Applies r first, then this.
    Matrix operator*(const Matrix& r) const {
        return {a * r.a + c * r.b, b * r.a + d * r.b,        a * r.c + c * r.d,
                b * r.c + d * r.d, a * r.tx + c * r.ty + tx, b * r.tx + d * r.ty + ty};
    }
    float determinant() const { return a * d - b * c; }
    // If there is no inverse, nothing is visible; then all points are mapped far away, so that none hits the object.
    Matrix inverse() const {
        const float det = determinant();
        if (det == 0) return {0, 0, 0, 0, -1e9f, -1e9f};
        // The translation is undone in the inverted scale: with a = d = 2 and tx = 10, det is 4, a
        // becomes 0.5 and tx -5, so 3 goes to 16 and back to 3.
        return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
    }
    // The axis-aligned bounds of a transformed rectangle.
    Rect bound(const Rect& r) const {
        const Point p = *this * Point{r.x, r.y};
        // The transformed sides are added to one corner, and negative parts move the left or top
        // edge. For a quarter turn (b = 1, c = -1, a = d = 0), {0, 0, 4, 2} becomes {-2, 0, 2, 4}.
        const float ax = a * r.width, cx = c * r.height, by = b * r.width, dy = d * r.height;
        return {p.x + std::min(ax, 0.f) + std::min(cx, 0.f), p.y + std::min(by, 0.f) + std::min(dy, 0.f),
                std::abs(ax) + std::abs(cx), std::abs(by) + std::abs(dy)};
    }
    static Matrix translation(float x, float y) { return {1, 0, 0, 1, x, y}; }
    static Matrix scaling(float x, float y) { return {x, 0, 0, y, 0, 0}; }
    friend bool operator==(const Matrix&, const Matrix&) = default;
};

}  // namespace rt
