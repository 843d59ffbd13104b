#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace korvale {

// The data with which a game function opens its screen.
struct SystemOpenData {
    std::int32_t tab = 0;
    std::string child;  // id of the function, if the screen shows nothing else
};

// Opens the screen of a game function (functions::ladder) at its tab, or tells the user that it isn't unlocked yet.
namespace SystemOpenUtil {

void backToMain();
// Closes all screens, and opens one that shows only this function.
void switchModule(std::string_view systemId);
// Opens the function from a screen, which closes and is returned to. Overlays leave it open. Returns whether a screen
// was opened.
bool openModule(std::string_view systemId, std::string_view currentModuleId = {});

// Returns the screen of a function; empty: none.
std::string_view moduleIdOf(std::string_view systemId);
// Returns the screen that can show only this function; empty: none.
std::string_view childModuleId(std::string_view systemId);

}  // namespace SystemOpenUtil
}  // namespace korvale
