#pragma once

#include "data/squad/PlayerLook.h"
#include "server/pictures/Footballer.h"

#include <string>
#include <string_view>

namespace korvale::server {

// SVG elements of the pictures. A part takes one or two colours, and more attributes.
std::string use(std::string_view part, std::string_view first = "", std::string_view second = "",
                std::string_view more = "");

struct Colours {
    std::string_view first, second;
};
// The first draw from a club's number: its crest and its shirts have the same.
Colours clubColours(SeededRandom& club);
Colours badgeColours(std::string_view badge);  // of a user

// All pictures of one number show the same man, on 96 by 96.
std::string face(std::string_view picture, const Footballer& man);
std::string cup(std::string_view chapter);  // of the career, on 200 by 236
std::string thing(std::string_view icon);
std::string equipment(std::string_view icon);

}  // namespace korvale::server
