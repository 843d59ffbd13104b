#pragma once

#include "ui/image/PictureSlot.h"

#include <string>

namespace korvale {

// The large portrait or badge of a user, each in a picture of its own, since their sizes differ.
class UserPortrait {
public:
    UserPortrait(rt::Picture& face, rt::Picture& badge) : face_(face), badge_(badge) {}

    // Returns whether it is a portrait. An empty icon clears both pictures.
    bool show(const std::string& icon);

private:
    PictureSlot face_, badge_;
};

}  // namespace korvale
