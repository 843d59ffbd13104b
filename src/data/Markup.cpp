#include "data/Markup.h"

#include <fmt/format.h>

namespace korvale {

std::string colorText(std::string_view markup, std::uint32_t rgb) {
    return fmt::format("<font color='#{:x}'>{}</font>", rgb, markup);
}

}  // namespace korvale
