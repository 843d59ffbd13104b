#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace korvale {

// The function that a screen is opened for.
struct SystemOpenData {
    std::int32_t tab = 0;
    std::string child;  // the function's id, where it has the screen to itself
};

// Opens the screen of a function (functions::ladder) at its tab, or says why it can't be opened yet.
namespace SystemOpenUtil {

void backToMain();
// Opens the function alone, over the main screen.
void switchModule(std::string_view systemId);
// Opens it from a screen, which closes and is returned to; small windows leave it open. Says whether anything opened.
bool openModule(std::string_view systemId, std::string_view currentModuleId = {});

// The screen of a function; empty: it has none.
std::string_view moduleIdOf(std::string_view systemId);
// The screen that shows this function and nothing else; empty: there is none.
std::string_view childModuleId(std::string_view systemId);

}  // namespace SystemOpenUtil
}  // namespace korvale
