/*
 * Paints the captain's texture in memory, one chart after the other, and derives two smaller
 * levels from it. paintChart turns each sample of a chart into a point on the body part and asks a
 * painter, a function or an object, for the colour there. Painters therefore work with positions
 * on the body in metres, so stripes, prints and facial features do not depend on the layout of the
 * chart. Within a painter the order counts, since later layers cover earlier ones.
 */
#include "render3d/captain/KitPicture.h"

#include "render3d/Curves.h"
#include "render3d/Strand.h"
#include "render3d/captain/Body.h"
#include "render3d/captain/Charts.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <array>
#include <cmath>
#include <span>
#include <vector>

namespace korvale::captain {
namespace {

constexpr std::uint32_t night = 0x04101C, gold = 0xF9D906, green = 0x2BD98A, snow = 0xF4F7FA;

// A colour to blend with others, each channel from 0 to 1.
struct Tint {
    glm::vec3 rgb;

    explicit Tint(std::uint32_t colour)
        : rgb(float(colour >> 16 & 255), float(colour >> 8 & 255), float(colour & 255)) {
        rgb /= 255;
    }
    Tint& over(std::uint32_t colour, float alpha = 1) {
        // Skips the mix where the layer has no coverage, which holds for most points of a print.
        if (alpha > 0) rgb = glm::mix(rgb, Tint(colour).rgb, alpha);
        return *this;
    }
    // Adding .5 rounds to the nearest byte: .5 becomes 128. Channels must stay within 0 to 1, or a
    // byte would overflow into its neighbour.
    std::uint32_t colour() const {
        const glm::uvec3 bytes(rgb * 255.f + .5f);
        return bytes.r << 16 | bytes.g << 8 | bytes.b;
    }
};

// A point on a body part, and its position on the part's chart.
struct Spot {
    glm::vec3 at;  // forward, up and left
    float column, down;
};

// Paints a chart with supersampling: each pixel is the mean of samples × samples points.
template <class Paint>
void paintChart(Pixmap& picture, const Chart& chart, const Surface& part, int samples, Paint paint) {
    const int columns = int(chart.width) * samples, rows = int(chart.height) * samples;
    // Maps a sample to its share of the chart without the margins. Samples in a margin are clamped
    // to 0 or 1 and so repeat the colour of the edge, which keeps texture filtering near the edge
    // from picking up something else. With 2 samples per pixel, samples 0 and 1 lie at .25 and .75
    // of the first pixel.
    const auto share = [&](int sample, float length) {
        const float pixel = (float(sample) + .5f) / float(samples) - Chart::margin;
        return std::clamp(pixel / (length - 2 * Chart::margin), 0.f, 1.f);
    };
    // The turn depends on the column alone and the ring on the row alone, so each is computed once
    // and not for every sample.
    std::vector<float> turns;
    for (int i = 0; i < columns; ++i) turns.push_back(part.turn(share(i, chart.width)));
    std::vector<glm::vec3> sums;
    for (int row = 0; row < rows; ++row) {
        // One row of sums serves a whole row of pixels: it is cleared at the first sample row and
        // written to the picture after the last one.
        if (row % samples == 0) sums.assign(std::size_t(chart.width), {});
        const float down = share(row, chart.height);
        const Girth ring = part.outline.at(std::lerp(part.outline.first(), part.outline.last(), down));
        for (int i = 0; i < columns; ++i)
            sums[std::size_t(i / samples)] +=
                paint(Spot{part.place(turns[std::size_t(i)], ring), share(i, chart.width), down}).rgb;
        if (row % samples != samples - 1) continue;
        for (std::size_t x = 0; x < sums.size(); ++x) {
            Tint mean(0);
            mean.rgb = sums[x] / float(samples * samples);
            picture.blend(int(chart.x) + int(x), int(chart.y) + row / samples, mean.colour(), 1);
        }
    }
}

void paintPlain(Pixmap& picture, const Chart& chart, std::uint32_t colour) {
    picture.fill({chart.x, chart.y, chart.width, chart.height}, colour);
}

// The coverage of a point by text of this height around `middle`, readable from the front or from behind.
float printed(const Lettering& word, const glm::vec3& at, float middle, float height, float width) {
    // z points to the captain's left, which is on the right for a viewer in front of him and on
    // the left for one behind him. Without the change of sign the text on his back would be
    // mirrored.
    const float right = at.x > 0 ? at.z : -at.z;
    return word.at(right / width + .5f, (middle - at.y) / height + .5f);
}

bool inStar(float x, float y, float radius) {
    constexpr float fifth = twoPi / 5;
    // Folds the star into half a point: the angle is measured from the nearest tip, without sign,
    // and so runs from 0 to 36°. One straight edge, from the tip to the notch at half the radius,
    // then bounds the star.
    const float angle = std::abs(std::remainder(std::atan2(x, y), fifth)), away = std::hypot(x, y);
    const glm::vec2 tip(radius, 0), notch = radius * .5f * glm::vec2(std::cos(fifth / 2), std::sin(fifth / 2));
    const glm::vec2 side = notch - tip, point = away * glm::vec2(std::cos(angle), std::sin(angle)) - tip;
    // The cross product is positive on the side of the edge where the centre lies.
    return side.x * point.y - side.y * point.x > 0;
}

void paintCrest(Tint& tint, const glm::vec3& at) {
    const float x = at.z - .082f, top = 1.35f - at.y;
    const auto inside = [&](float rim) {
        constexpr float half = .025f, straight = .018f, height = .054f;
        // The shield has straight sides for 18 mm and then narrows along an ellipse. Without a
        // rim, a point 36 mm down has low = .5, which leaves .87 of the half width. The test low <
        // 1 comes first, so the root never sees a negative number.
        const float low = std::max(top - straight, 0.f) / (height - straight - rim);
        return top > rim && low < 1 && std::abs(x) < (half - rim) * std::sqrt(1 - low * low);
    };
    if (!inside(0)) return;
    tint.over(0xFFFFFF);
    // The same shape, smaller by 3.5 mm on its edges, leaves a white rim.
    if (inside(.0035f)) tint.over(x > 0 ? 0x1D3F8C : 0x2F6FE0);
    if (inStar(x, .025f - top, .014f)) tint.over(gold);
}

class ShirtPainter {
public:
    // Keeps references, so the outfit must outlive the painter.
    explicit ShirtPainter(const Outfit& outfit) : outfit_(outfit), kit_(outfit.kit) {}

    Tint operator()(const Spot& spot) const {
        const glm::vec3& at = spot.at;
        Tint tint(kit_.shirt);
        pattern(tint, at);
        if (at.x > 0)
            before(tint, at);
        else
            behind(tint, at);
        // The hem and the collar come last, as they also cover the pattern and the prints.
        if (at.y < .858f) tint.over(night, .35f);
        if (at.y > 1.474f)
            tint = Tint(kit_.stripe);
        else if (at.y > 1.469f)
            tint.over(night, .3f);
        return tint;
    }

private:
    void pattern(Tint& tint, const glm::vec3& at) const {
        // floor, unlike fmod, keeps the stripes regular across 0: way -.01 with a period of .084
        // gives .074, the plain half.
        const auto striped = [](float way, float every) { return way - every * std::floor(way / every) < every / 2; };
        // Stripes and hoops leave this field on the back plain, so that the number stays readable.
        const bool freeForNumber = at.x < 0 && std::abs(at.z) < .135f && at.y > 1.03f && at.y < 1.42f;
        switch (kit_.pattern) {
            case Kit::Stripes:
                // The shift by a quarter of the period centres one stripe on the middle of the
                // body.
                if (!freeForNumber && striped(at.z + .021f, .084f)) tint.over(kit_.stripe);
                break;
            case Kit::Hoops:
                if (!freeForNumber && striped(at.y, .11f)) tint.over(kit_.stripe);
                break;
            case Kit::Sash:
                // As .8² + .6² = 1, this is the true distance from the middle line of the sash,
                // which is thus 90 mm wide.
                if (at.x > 0 && std::abs(.8f * at.z + .6f * (at.y - 1.16f)) < .045f) tint.over(kit_.stripe);
                break;
            case Kit::Halves:
                if (at.x > 0 && at.z < 0) tint.over(kit_.stripe);
                break;
            default:
                if (striped(at.z + .47f * at.y, .112f)) tint.over(0xFFFFFF, .045f);
                // The angle is near 0 at the flanks, so this draws a stripe down each side.
                if (at.y < 1.3f && std::abs(std::atan2(at.x, std::abs(at.z))) < .1f) tint.over(kit_.stripe);
        }
    }

    void before(Tint& tint, const glm::vec3& at) const {
        paintCrest(tint, at);
        // Depends on the order of the enumerators: patterns after Trim have no number on the
        // chest.
        if (kit_.pattern > Kit::Trim) return;
        constexpr float height = .075f;
        tint.over(kit_.number, printed(outfit_.number, at, 1.235f, height, numberWidth(height)));
        // Moving the middle with the height makes the two small bars lean.
        const float up = at.y - 1.323f, along = at.z - .3f * up;
        if (std::abs(up) > .015f) return;
        if (std::abs(along + .075f) < .0045f) tint.over(kit_.number);
        if (std::abs(along + .09f) < .0045f) tint.over(kit_.number, .6f);
    }

    void behind(Tint& tint, const glm::vec3& at) const {
        constexpr float height = .25f, nameHeight = .046f, widest = .27f;
        // A long name keeps its height and is squeezed: an aspect of 8 would need .368 m and gets
        // .27 m. An empty name has width 0 and is skipped below, since printed divides by the
        // width.
        const float name = std::min(outfit_.name.aspect() * nameHeight, widest);
        tint.over(kit_.number, printed(outfit_.number, at, 1.19f, height, numberWidth(height)));
        if (name > 0) tint.over(kit_.number, printed(outfit_.name, at, 1.375f, nameHeight, name));
    }

    // The lower bound keeps the width above 0 for an empty number, because printed divides by it.
    float numberWidth(float height) const { return .82f * height * std::max(outfit_.number.aspect(), .01f); }

    const Outfit& outfit_;
    const Kit& kit_;
};

class HeadPainter {
public:
    HeadPainter(std::uint32_t skin, std::uint32_t hair) : skin_(skin), hair_(hair) {}

    Tint operator()(const Spot& spot) const {
        const glm::vec3& at = spot.at;
        Tint tint(skin_);
        // Counts downwards from 4 mm above the hairline. The hair colour fades out over the next
        // 34 mm, so that the edge of the hair does not end abruptly on the skin.
        const float under = hairlineOver(hairline, at) + .004f - at.y;
        tint.over(hair_, .55f * std::clamp(1 - under / .034f, 0.f, 1.f) * smoothStep(.26f, .4f, wayRoundHead(at)));
        // The face is painted with the distance from the middle, which mirrors it; the signed
        // value is passed along for the glint in the eyes.
        if (at.x > 0) face(tint, std::abs(at.z), at.y, at.z);
        return tint;
    }

private:
    static float ellipse(float x, float y, float width, float height) { return std::hypot(x / width, y / height); }

    void face(Tint& tint, float x, float y, float left) const {
        tint.over(0xE0603C, .16f * smoothStep(1, 0, ellipse(x - .062f, y - 1.662f, .03f, .022f)));
        tint.over(0xC8502F, .18f * smoothStep(1, 0, ellipse(x, y - 1.655f, .022f, .016f)));
        eye(tint, x, y, left);

        // b runs from 0 at the inner end of the brow to 1 at the outer end, where the half
        // thickness has shrunk from 7 to 2.1 mm.
        const float b = (x - .019f) / .054f;
        if (b > 0 && b < 1 && std::abs(y - 1.7355f - .0075f * std::sin(2.5f * b)) < .007f * (1 - .7f * b * b))
            tint.over(hair_);

        const float lip = std::abs(y - 1.6025f - 6 * x * x);
        if (x < .02f) tint.over(0xB8452F, .22f * smoothStep(.006f, .002f, lip));
        // The mouth line rises towards its corners and thins out there: .032² is just below
        // .00105, so the thickness is almost 0 at the limit of x.
        if (x < .032f && std::abs(y - 1.61f - 9 * x * x) < .0025f * (1 - x * x / .00105f)) tint.over(0x5A1712, .85f);
    }

    static void eye(Tint& tint, float x, float y, float left) {
        // e runs from -1 to 1 across the eye. The arch is 0 at both ends, so the lids meet in the
        // corners, and lean lifts the outer corner by 1.5 mm.
        const float e = (x - .045f) / .022f, lean = .0015f * e, arch = 1 - e * e;
        const float upper = 1.703f + .0135f * arch + lean, lower = 1.703f - .0102f * arch + lean;
        if (std::abs(e) < 1 && y < upper && y > lower) {
            const float fromIris = y - 1.7048f;
            tint = Tint(0xFBFCFD);
            if (ellipse(x - .044f, fromIris, .0118f, .0128f) < 1) tint.over(0x3A2114);
            if (ellipse(x - .044f, fromIris, .0064f, .007f) < 1) tint.over(0x0E0A08);
            // The glint sits to the same side in both eyes, as from a single light, and so needs
            // the signed position.
            const float middle = left > 0 ? .044f : -.044f;
            if (ellipse(left - middle - .0038f, fromIris - .0044f, .0028f, .0028f) < 1) tint.over(0xFFFFFF);
        }
        if (std::abs(e) < 1.08f && y >= upper && y < upper + .0036f) tint.over(0x24140D);
    }

    std::uint32_t skin_, hair_;
};

Tint paintBoot(const Spot& spot) {
    const glm::vec3& at = spot.at;
    const float side = std::abs(at.z - body().boot.aside),
                sole = std::lerp(.0125f, .0165f, smoothStep(.15f, .21f, at.x));
    if (at.y < sole) return Tint(gold);
    if (at.y < sole + .003f) return Tint(0xB9C2CB);
    Tint tint(snow);
    // The boot's outline runs along x, so its rings are looked up by x, and their forward value is
    // a height here.
    const bool before = at.y > body().boot.outline.at(at.x).forward;
    // Laces, 7 mm wide and 18 mm apart, on the upper side near the middle.
    if (before && side < .016f && at.x > .045f && at.x < .125f && std::fmod(at.x - .045f, .018f) < .007f)
        tint.over(green);
    const float slanted = at.x + .6f * at.y;
    if (side > .016f && (std::abs(slanted - .035f) < .0085f || std::abs(slanted - .068f) < .0085f)) tint.over(green);
    return tint;
}

// The corners have a length of nearly 1, so their dot product with a unit vector is the cosine of
// the angle between them.
std::array<glm::vec3, 12> icosahedron() {
    std::array<glm::vec3, 12> corners;
    std::size_t i = 0;
    for (const float a : {-.851f, .851f})
        for (const float b : {-.526f, .526f})
            for (const glm::vec3& corner : {glm::vec3(a, b, 0), glm::vec3(0, a, b), glm::vec3(b, 0, a)})
                corners[i++] = corner;
    return corners;
}

// The ball's pentagons lie on the corners of an icosahedron, with seams between them.
Tint paintBall(const Spot& spot) {
    static const std::array<glm::vec3, 12> corners = icosahedron();
    const glm::vec3 n = glm::normalize(spot.at - glm::vec3(0, .11f, 0));
    glm::vec3 v{}, w{};
    float nearest = -2, second = -2;
    for (const glm::vec3& corner : corners) {
        const float near = glm::dot(corner, n);
        // The former nearest corner becomes the second nearest; forgetting it would give a wrong
        // neighbour.
        if (near > nearest)
            w = v, second = nearest, v = corner, nearest = near;
        else if (near > second)
            w = corner, second = near;
    }
    const glm::vec3 toPoint = n - v * glm::dot(n, v), toNext = w - v * glm::dot(w, v);
    // In the centre of a pentagon toPoint vanishes, and the lower bound avoids dividing 0 by 0.
    const float lengths = std::max(glm::length(toPoint) * glm::length(toNext), 1e-6f);
    const float angle = std::acos(std::clamp(glm::dot(toPoint, toNext) / lengths, -1.f, 1.f));
    // The edge of a pentagon lies .291 from its centre at the middle of a side and .291 / cos 36°
    // = .36 at a corner. The corners point to the neighbouring pentagons, where the angle is 0.
    // The clamp keeps rounding errors out of acos.
    if (std::acos(std::clamp(nearest, -1.f, 1.f)) < .291f / std::cos(.628f - angle)) return Tint(0x10161D);
    // The seam follows the great circle through the centres of the two nearest pentagons.
    if (std::abs(glm::dot(n, glm::normalize(glm::cross(v, w)))) < .018f) return Tint(0x5B6874);
    return Tint(0xF7F9FB);
}

void paintShadow(Pixmap& picture) {
    const Chart& chart = chart::shadow;
    for (int y = 0; y < int(chart.height); ++y)
        for (int x = 0; x < int(chart.width); ++x) {
            const float half = chart.width / 2 - Chart::margin;
            const float away = std::hypot(float(x) + .5f - chart.width / 2, float(y) + .5f - chart.height / 2) / half;
            // Halfway to the rim the shadow has .6 * .5^1.5 = .21 of full black. The maximum keeps
            // pow from getting a negative base beyond the rim.
            picture.blend(int(chart.x) + x, int(chart.y) + y, 0, .6f * std::pow(std::max(1 - away, 0.f), 1.5f));
        }
}

void paintClothes(Pixmap& picture, const Kit& kit) {
    const Body& b = body();
    paintChart(picture, chart::shorts, b.shorts, 2, [&](const Spot& spot) {
        const bool seam = std::abs(spot.column - .5f)<.028f, line = spot.at.y> .622f && spot.at.y < .632f;
        return Tint(seam || line ? kit.socks : kit.shorts);
    });
    paintChart(picture, chart::sock, b.sock, 2,
               [&](const Spot& spot) { return Tint(spot.at.y > .375f && spot.at.y < .405f ? kit.stripe : kit.socks); });
    paintChart(picture, chart::sleeve, b.sleeve, 2,
               [&](const Spot& spot) { return Tint(spot.at.y < 1.215f ? kit.stripe : kit.shirt); });
    paintChart(picture, chart::band, b.band, 2,
               [](const Spot& spot) { return Tint(std::abs(spot.down - .5f) > .36f ? 0x0A1622 : gold); });
    paintChart(picture, chart::knit, b.collar, 2,
               [](const Spot& spot) { return Tint(spot.down < .12f ? green : snow); });
    paintChart(picture, chart::boot, b.boot, 2, paintBoot);
}

void paintBody(Pixmap& picture, const Kit& kit) {
    const Body& b = body();
    // Skin and hair are mixed once and shared by the charts, so that parts which meet on the body
    // match in colour.
    const std::uint32_t skin = Tint(kit.skin).over(0xE8803C, .3f).colour();
    const std::uint32_t hair = Tint(kit.hair).over(0x3A1E0A, .34f).colour();
    for (const Chart* plain : {&chart::arm, &chart::leg, &chart::hand, &chart::ear}) paintPlain(picture, *plain, skin);
    paintChart(picture, chart::neck, b.neck, 2, [&](const Spot& spot) {
        return Tint(skin).over(0x7A3418,
                               .5f * smoothStep(1.49f, 1.56f, spot.at.y) * smoothStep(-.01f, .05f, spot.at.x));
    });
    paintChart(picture, chart::head, b.head, 3, HeadPainter(skin, hair));
    paintChart(picture, chart::hair, b.head, 2, [&](const Spot& spot) {
        // Hair charts use column and down alone, which addHair sets from strand and step. 13
        // highlights go round the head, one for each lock of four strands; change this number
        // together with the strands.
        const float strand = std::abs(std::sin(twoPi / 2 * (13 * spot.column + .12f)));
        const float behind = smoothStep(.5f, .7f, std::abs(2 * spot.column - 1));
        return Tint(hair)
            .over(0x8A5A3A, .2f * strand * strand * strand)
            .over(skin, .45f * smoothStep(.7f, .97f, spot.down) * behind);
    });
}

}  // namespace

KitPicture paint(const Outfit& outfit) {
    Pixmap picture(Chart::pictureWidth, Chart::pictureHeight);
    paintChart(picture, chart::shirt, body().shirt, 2, ShirtPainter(outfit));
    paintClothes(picture, outfit.kit);
    paintBody(picture, outfit.kit);
    paintChart(picture, chart::ball, body().ball, 2, paintBall);
    paintShadow(picture);
    // Both levels must be made before the pictures are moved into the result.
    Pixmap half = picture.halved(), quarter = half.halved();
    return {std::move(picture), std::move(half), std::move(quarter)};
}

}  // namespace korvale::captain
