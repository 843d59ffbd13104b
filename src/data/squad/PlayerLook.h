#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string_view>

namespace korvale {

// A random generator seeded with a name: the same name gives the same looks everywhere.
class SeededRandom {
public:
    explicit SeededRandom(std::string_view name) {
        for (unsigned char c : name) state_ = (state_ ^ c) * 1099511628211ull;
    }
    std::size_t nextBelow(std::size_t n) {
        state_ ^= state_ << 13, state_ ^= state_ >> 7, state_ ^= state_ << 17;
        return (state_ * 0x2545F4914F6CDD1Dull >> 33) % n;
    }
    template <class List>
    const auto& pick(const List& values) {
        return values[nextBelow(values.size())];
    }

private:
    std::uint64_t state_ = 14695981039346656037ull;
};

// Features of a player that are visible in the portrait and on the pitch.
struct PlayerFace {
    enum Hair : std::uint8_t { Black, DarkBrown, Brown, Red, Blond, Pale, Grey };
    enum Cut : std::uint8_t { Side, Crop, Curls, Quiff, Afro, Long, Bun, Hawk, Bald, Fringe, Locks, Slick };
    static constexpr std::size_t skins = 6, hairs = 7, cuts = 12;

    std::size_t skin;  // 0 is the lightest
    Hair hair;
    Cut cut;

    explicit PlayerFace(SeededRandom& random) {
        constexpr std::array<std::size_t, 14> skinWeights{0, 0, 0, 1, 1, 1, 1, 2, 2, 3, 3, 4, 4, 5};
        constexpr std::array hairOnLightSkin{Black, DarkBrown, DarkBrown, Brown, Brown, Red, Blond, Blond, Pale, Grey};
        constexpr std::array hairOnDarkSkin{Black, Black,     Black, DarkBrown, DarkBrown,
                                            Black, DarkBrown, Red,   Blond,     Grey};
        skin = random.pick(skinWeights);
        do {
            hair = random.pick(isDark() ? hairOnDarkSkin : hairOnLightSkin);
            cut = Cut(random.nextBelow(cuts));
        } while (!isPlausible());
    }

    bool isDark() const { return skin >= 2; }
    bool isDyed() const { return isDark() && hair > DarkBrown && hair < Grey; }
    bool hasLongHair() const { return cut == Long || cut == Locks; }

private:
    // Long hair comes with a beard, which would be invisible in the palest colour.
    bool isPlausible() const {
        if (hair == Pale) return !hasLongHair();
        return hair != Grey || cut == Side || cut == Slick || cut == Crop || cut == Curls || cut == Bald;
    }
};

// The looks of the player on the pitch.
struct PlayerLook {
    int skin;        // of MatchPlayerData::SKIN_COLOR
    int hairColour;  // 1 black, 2 brown, 3 blond, 4 red
    int hairStyle;   // 0 none, 1 short, 2 full

    static PlayerLook of(std::string_view portrait) {
        SeededRandom random(portrait);
        const PlayerFace face(random);
        constexpr int skinOf[PlayerFace::skins]{1, 1, 0, 0, 2, 2};
        constexpr int hairOf[PlayerFace::hairs]{1, 2, 2, 4, 3, 3, 1};
        constexpr int styleOf[PlayerFace::cuts]{1, 1, 2, 2, 2, 2, 1, 1, 0, 2, 2, 1};
        return {skinOf[face.skin], hairOf[face.hair], styleOf[face.cut]};
    }
};

}  // namespace korvale
