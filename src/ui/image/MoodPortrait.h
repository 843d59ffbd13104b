#pragma once

#include "ui/image/PictureSlot.h"

#include <string>
#include <string_view>

namespace korvale {

// Shows a player with an expression, or his normal portrait if there is no picture of it. These pictures are wider than
// normal portraits.
class MoodPortrait {
public:
    // The size of the place in the skin: that of a picture with an expression, or that of a normal portrait.
    enum class Size { Wide, Normal };
    MoodPortrait(rt::Picture& place, Size size);

    // `icon`: see PlayerConfigInfo; empty: nobody. `mood`: "warm", "reads", "laugh" or "grim"; empty: the normal
    // portrait. A laughing player wears the user's shirt. The player's last picture stays until the new one is loaded.
    void show(const std::string& icon, std::string_view mood = {});

private:
    void showNormal();
    void showMood(const rt::ImagePtr& image);

    rt::Picture& place_;
    const Size size_;
    const float x_ = place_.x(), width_ = place_.width(), height_ = place_.height();
    PictureSlot normal_{place_};
    std::string icon_, mood_;
    bool isNormal_ = false;  // shows the normal portrait, or its placeholder
    rt::Scope loading_;
};

}  // namespace korvale
