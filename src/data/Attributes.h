#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace korvale {

// A player's nine attributes, in the order of all screens.
enum class Attr { Shooting, Pass, Power, Help, Inter, Steal, Capacity, Speed, Mentality };

inline constexpr std::array allAttributes{Attr::Shooting, Attr::Pass,     Attr::Power, Attr::Help,     Attr::Inter,
                                          Attr::Steal,    Attr::Capacity, Attr::Speed, Attr::Mentality};

// The three groups whose sums the screens show.
inline constexpr std::span attackAttributes = std::span(allAttributes).first<3>();
inline constexpr std::span defenceAttributes = std::span(allAttributes).subspan<3, 3>();
inline constexpr std::span playAttributes = std::span(allAttributes).last<3>();

const char* attributeKey(Attr attribute);   // "shooting", as in tables and messages
const char* attributeName(Attr attribute);  // "射门", the text on screens
std::optional<Attr> attributeOf(std::string_view keyOrName);

// A value for each attribute. Arithmetic works per attribute.
template <class T>
struct AttrSet {
    std::array<T, allAttributes.size()> values{};

    T& operator[](Attr a) { return values[std::size_t(a)]; }
    const T& operator[](Attr a) const { return values[std::size_t(a)]; }
    friend bool operator==(const AttrSet&, const AttrSet&) = default;

    template <class U>
    AttrSet& operator+=(const AttrSet<U>& more) {
        for (const Attr a : allAttributes) (*this)[a] += T(more[a]);
        return *this;
    }
    AttrSet& operator+=(T everywhere) {
        for (T& value : values) value += everywhere;
        return *this;
    }
    AttrSet& operator*=(const AttrSet& factors) {
        for (const Attr a : allAttributes) (*this)[a] *= factors[a];
        return *this;
    }
    AttrSet& operator*=(T factor) {
        for (T& value : values) value *= factor;
        return *this;
    }
    friend AttrSet operator+(AttrSet a, const AttrSet& b) { return a += b; }
    friend AttrSet operator+(AttrSet a, T everywhere) { return a += everywhere; }
    friend AttrSet operator*(AttrSet a, const AttrSet& b) { return a *= b; }
    friend AttrSet operator*(AttrSet a, T factor) { return a *= factor; }
};

using PlayerProperty = AttrSet<double>;

// A bonus of a piece of equipment or an endorsement card.
struct AttributeGrowth {
    Attr attribute;
    std::string value;  // the part from its level: points, or a percentage like "+150%"
    std::int32_t refined;
};

PlayerProperty truncated(PlayerProperty set);          // rounded toward zero, as on screens
std::int32_t truncatedSum(const PlayerProperty& set);  // the sum of the truncated values

}  // namespace korvale
