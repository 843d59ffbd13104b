/*
 * Shows the image in one slot and clears the other with an empty path; an icon without a number is
 * judged as 1.
 */
#include "ui/image/UserPortrait.h"

#include "data/user/UserInfo.h"
#include "runtime/base/Numbers.h"

namespace korvale {

bool UserPortrait::show(const std::string& icon) {
    const std::string path = icon.empty() ? "" : UserInfo::getPortraitUrl(icon);
    const bool isFace = UserInfo::isFace(rt::parseInt(icon).value_or(1));
    face_.show(isFace ? path : "");
    badge_.show(isFace ? "" : path);
    return isFace;
}

}  // namespace korvale
