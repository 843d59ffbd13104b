#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <string_view>

namespace korvale {

// A player's nine attributes, in the order in which every screen lists them.
enum class Attr { Shooting, Pass, Power, Help, Inter, Steal, Capacity, Speed, Mentality };

inline constexpr std::array allAttributes{Attr::Shooting, Attr::Pass,     Attr::Power, Attr::Help,     Attr::Inter,
                                          Attr::Steal,    Attr::Capacity, Attr::Speed, Attr::Mentality};

const char* attributeKey(Attr attribute);   // "shooting", as tables and messages write it
const char* attributeName(Attr attribute);  // "射门", as the player reads it
std::optional<Attr> attributeOf(std::string_view keyOrName);

// One value for each attribute.
template <class T>
struct AttrSet {
    std::array<T, allAttributes.size()> values{};

    T& operator[](Attr a) { return values[static_cast<std::size_t>(a)]; }
    const T& operator[](Attr a) const { return values[static_cast<std::size_t>(a)]; }
    friend bool operator==(const AttrSet&, const AttrSet&) = default;
};

}  // namespace korvale
