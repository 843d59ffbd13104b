#pragma once

namespace korvale::server {

// Codes whose texts errcode.xml holds.
enum ErrorCode {
    kFault = 1,      // the request can't be carried out
    kLoggedOut = 2,  // the token is unknown
    kWrongPassword = 3,
    kNotEnoughGold = 104,
    kNotEnoughEuro = 105,
    kNotEnoughEnergy = 115,
    kNotEnoughStamina = 134,
};

}  // namespace korvale::server
