#pragma once

#include "data/tables/squad/ManualConfig.h"
#include "render3d/Mesh.h"
#include "render3d/figure/Kit.h"
#include "render3d/stadium/Stadium.h"

#include <algorithm>
#include <cstdlib>

namespace korvale {

// Converts a club's kit for a figure.
inline Kit kitOf(const PlayerClothVo& cloth, bool keeper = false) {
    Kit kit;
    kit.keeper = keeper;
    kit.shirt = keeper ? cloth.gkClothColor : cloth.clothColor;
    kit.stripe = keeper ? cloth.gkStripeColor : cloth.stripeColor;
    kit.shorts = keeper ? cloth.gkPantsColor : cloth.pantsColor;
    kit.socks = keeper ? cloth.gkSockColor : cloth.sockColor;
    kit.number = keeper ? cloth.gkClothNumColor : cloth.clothNumColor;
    kit.pattern = std::max<int>(Kit::Trim, std::atoi((keeper ? cloth.gkStripeIndex : cloth.stripeIndex).c_str()));
    return kit;
}

// The colours that represent a club in the dark stadium. A dark shirt colour comes second, because it would make the
// stands look empty.
inline ClubColours coloursOf(const PlayerClothVo& cloth) {
    constexpr float dark = 60;
    if (brightness(cloth.clothColor) < dark) return {cloth.stripeColor, cloth.clothColor};
    return {cloth.clothColor, cloth.stripeColor};
}

}  // namespace korvale
