#pragma once

#include "data/squad/PlayerLook.h"
#include "server/pictures/PictureTables.h"

#include <string>
#include <string_view>

namespace korvale::server {

// Returns an SVG element that uses a part of art/library, with one or two colours and further attributes.
std::string use(std::string_view part, std::string_view first = "", std::string_view second = "",
                std::string_view more = "");

struct Colours {
    std::string_view first, second;
};
// Must be the first random draw for a club, so that its crest and its shirts get the same colours.
Colours clubColours(SeededRandom& club);
Colours badgeColours(std::string_view badge);  // of a user

// Draws a face of 96 by 96 units. All pictures with the same number show the same face. `kit` is the kit of the
// player's club, if it is known.
std::string face(std::string_view picture, const Footballer& player, const ClubKit* kit = nullptr);
std::string cup(std::string_view chapter);  // a career trophy, 200 by 236 units
std::string thing(std::string_view icon);
std::string card(std::string_view icon);  // an experience card or a universal card
std::string equipment(std::string_view icon);

}  // namespace korvale::server
