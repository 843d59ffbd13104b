#pragma once

#include "runtime/display/Clip.h"
#include "runtime/skin/Artwork.h"
#include "runtime/text/TextField.h"

#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace rt {

class Library;

// An object of a skin with its children. It is read once from the skin's file, and used to create any number of display
// objects.
struct SkinPart {
    // The screen edge or edges that the object is anchored to.
    struct Edge {
        Point side{};            // -1: left or top, 1: right or bottom, or any value between
        bool stretches = false;  // stretched between the top and bottom of the screen
        bool operator==(const Edge&) const = default;
    };
    struct Text {
        TextStyle style;
        std::optional<Point> size;  // none: the size of the text, centred around the position
        std::string text;
        bool markup = false, manyLines = false, middle = true, cut = false;
    };
    struct Input {  // a text field for typing
        Text text;
        std::string prompt, allowed;
        unsigned maxLength = 0;
        bool masked = false;
        std::string focusMark;  // name of a sibling that is visible while the field has the focus
        Colour caret{};
    };
    struct Image {
        ImageRegion image;
        std::optional<Point> size;
    };
    struct Canvas {};  // an empty shape for code to draw on
    struct Other {     // another skin
        std::string name;
    };
    struct Group {
        int frames = 1;
        bool plays = false;
        std::string initialLabel;  // label of the initial frame; empty: the first frame
        std::map<int, std::string> labels;
        std::vector<SkinPart> children;
    };

    std::string name;
    Clip::Keyframe initial;  // position, scale, rotation, alpha
    std::vector<Clip::Keyframe> keys;
    int from = 0, to = 0;  // frames on which the object exists; 0: all
    bool visible = true, isInteractive = true, coversStage = false;
    std::optional<Rect> hit, scroll;
    Edge edge;
    float tall = 1;  // scale around the middle on a 4:3 screen
    Point middle{};
    std::string mask;  // name of a sibling
    std::variant<std::shared_ptr<const Art>, Text, Input, Image, Canvas, Other, Group> kind;
};

std::shared_ptr<DisplayObject> make(const SkinPart& part, const Library& library);

// How tall a screen is, by the height that it shows above the design: from 0 for 16:9 to 1 for 4:3.
inline float tallness(float extraHeight) {
    constexpr float tabletExtraHeight = 120;
    return std::clamp(extraHeight / tabletExtraHeight, 0.0f, 1.0f);
}

}  // namespace rt
