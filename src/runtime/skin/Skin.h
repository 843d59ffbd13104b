#pragma once

#include "runtime/display/Clip.h"
#include "runtime/skin/Artwork.h"
#include "runtime/text/TextField.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace rt {

class Library;

// One object of a skin and what it holds: read once from the skin's file, made as often as it is wanted.
struct SkinPart {
    // Of the picture, at which it keeps its distance.
    struct Edge {
        Point side{};          // -1 left or top, 1 right or bottom, and what lies between
        bool reaches = false;  // from the upper edge to the lower one, as much higher as the picture is
        bool operator==(const Edge&) const = default;
    };
    struct Text {
        TextStyle style;
        std::optional<Point> size;  // none: as large as the text, which stands around its place
        std::string text;
        bool markup = false, manyLines = false, middle = true, cut = false;
    };
    struct Input {  // a field that is typed into
        Text words;
        std::string prompt, allowed;
        unsigned longest = 0;
        bool masked = false;
        std::string focusMark;  // a neighbour that shows that the field is typed into
        Colour caret{};
    };
    struct Image {
        ImageRegion image;
        std::optional<Point> size;
    };
    struct Canvas {};  // an empty shape that code draws on
    struct Other {     // a skin of its own
        std::string name;
    };
    struct Group {
        int frames = 1;
        bool plays = false;
        std::string rest;  // the label of the frame on which it stands at first; none: the first one
        std::map<int, std::string> labels;
        std::vector<SkinPart> children;
    };

    std::string name;
    Clip::Keyframe stand;  // place, scale, rotation, opacity
    std::vector<Clip::Keyframe> keys;
    int from = 0, to = 0;  // the frames on which it exists; 0: all
    bool visible = true, isInteractive = true, coversStage = false;
    std::optional<Rect> hit, scroll;
    Edge edge;
    float tall = 1;  // the scale at which it stands on a picture of 4:3, around its middle
    Point middle{};
    std::string mask;  // the name of a neighbour
    std::variant<std::shared_ptr<const Art>, Text, Input, Image, Canvas, Other, Group> kind;
};

std::shared_ptr<DisplayObject> make(const SkinPart& part, const Library& library);

}  // namespace rt
