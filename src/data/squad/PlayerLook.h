#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

namespace korvale {

// A number made from a name, handed out in small draws: what is drawn for a name is the same everywhere.
class NameDice {
public:
    explicit NameDice(std::string_view name) {
        for (unsigned char c : name) state_ = (state_ ^ c) * 1099511628211ull;
    }
    std::size_t below(std::size_t n) {
        state_ ^= state_ << 13, state_ ^= state_ >> 7, state_ ^= state_ << 17;
        return (state_ * 0x2545F4914F6CDD1Dull >> 33) % n;
    }
    template <class List>
    const auto& of(const List& values) {
        return values[below(values.size())];
    }

private:
    std::uint64_t state_ = 14695981039346656037ull;
};

// The features of a footballer in his portrait, each one of a few.
struct PlayerFace {
    static constexpr std::size_t skins = 4, hairColours = 5, cuts = 5;
    std::size_t skin, hairColour, cut;

    explicit PlayerFace(NameDice& dice)
        : skin(dice.below(skins)), hairColour(dice.below(hairColours)), cut(dice.below(cuts)) {}
};

// The looks of the same man from afar, on the pitch.
struct PlayerLook {
    int skin;        // of MatchPlayerData::SKIN_COLOR
    int hairColour;  // 1 black, 2 brown, 3 blond
    int hairStyle;   // 1 short, 2 full

    static PlayerLook of(std::string_view portrait) {
        NameDice dice(portrait);
        const PlayerFace face(dice);
        constexpr int skinOf[]{1, 0, 2, 1}, hairOf[]{1, 2, 3, 2, 1}, styleOf[]{1, 2, 1, 1, 2};
        return {skinOf[face.skin], hairOf[face.hairColour], styleOf[face.cut]};
    }
};

}  // namespace korvale
