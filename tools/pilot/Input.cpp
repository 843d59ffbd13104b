/*
 * Turns the commands of a script into pointer, text and key input, with frames in between so that
 * the game can respond. Commands that take a path find a touchable point through reach(), which
 * leaves the pointer there; later steps press or let go at that place. click() and followGuide()
 * share a pause, so that taps on buttons don't follow each other too soon.
 */
#include "engine/LayerManager.h"
#include "runtime/display/Stage.h"
#include "tools/pilot/Pilot.h"
#include "tools/pilot/Tree.h"

#include <SDL.h>

#include <stdexcept>

namespace korvale::pilot {

using namespace std::chrono_literals;

namespace {

// Returns the point that the guide wants to be tapped: on its speaker, on its page, or inside the highlighted frame.
rt::Point placeOfGuide() {
    // The difference of the two points is the length of one view unit on the stage. At 2 pixels
    // per unit and a height of 720, the point is at 720 - 60 * 2 = 600.
    const auto foot = [](const rt::Container& view) {  // the bottom edge of the picture, where the speaker stands
        const float unit = view.toStage({0, 1}).y - view.toStage({}).y;
        return rt::Point{float(rt::stage().stageWidth()) / 2, float(rt::stage().stageHeight()) - 60 * unit};
    };
    const auto layer = LayerManager::instance().getLayerByName(layer::top).children();
    // Goes from the topmost view down. Testing before the decrement keeps the unsigned index from
    // wrapping, also when the layer is empty.
    for (std::size_t i = layer.size(); i-- > 0;) {
        const auto* view = dynamic_cast<const rt::Container*>(layer[i].get());
        if (!view || !isVisible(*view)) continue;
        const rt::DisplayObject *begin = view, *end = view;
        if (view->name() == "GuideRectSkin") {
            begin = view->find("leftTop"), end = view->find("rightBottom");
            // A hidden corner means that no frame is shown, so a view below may be the one that
            // counts.
            if (!begin->visible()) continue;
        } else if (view->name() == "GuideMessageView" || view->name().starts_with("GuidePlayer")) {
            begin = end = nullptr;
        } else {
            continue;
        }
        // The middle of the frame: corners at (100, 200) and (300, 260) give (200, 230).
        const rt::Point at = begin ? (begin->toStage({}) + end->toStage({})) * 0.5f : foot(*view);
        // The highlighted frame lets the pointer through, and screens of a match are in the same layer.
        const rt::DisplayObject* hit = rt::stage().hitTest(at);
        // Accepts the point only if what it hits isn't inside a view above this one. If something
        // covers it, the search goes on below.
        if (hit && std::ranges::none_of(layer.subspan(i + 1), [hit](auto& over) { return hit->isInside(*over); }))
            return at;
    }
    throw std::runtime_error("the guide expects no action");
}

}  // namespace

rt::Point Pilot::reach(const std::string& path) {
    rt::Point at;
    await([&] {
        // Takes the first match that can be touched: in a stack of windows, that of the topmost one.
        std::string why;
        for (rt::DisplayObject* object : findAll(rt::stage(), path)) {
            if (!isVisible(*object)) continue;
            try {
                at = pointOn(rt::stage(), *object);
                return;
            } catch (const std::runtime_error& e) {
                // Keeps the reason of the first visible match, which is the one reported if none
                // can be touched.
                if (why.empty()) why = e.what();
            }
        }
        if (why.empty()) firstVisible(path);
        throw std::runtime_error(why);
    });
    rt::stage().pointerMove(at);
    stepFrames(1);
    return at;
}

void Pilot::click(Arguments& words) {
    while (clock_.now() < buttonsPauseUntil_) stepFrames(1);
    press(words);
    rt::stage().pointerUp(rt::stage().pointer());
    stepFrames(1);
    // Counts from the release, in the time of clock_, which the waiting loops compare with.
    buttonsPauseUntil_ = clock_.now() + 500ms;
}

void Pilot::followGuide(Arguments& words) {
    for (int taps = int(words.number("N", 1)); taps > 0; --taps) {
        while (clock_.now() < buttonsPauseUntil_) stepFrames(1);
        rt::Point at;
        // The place is looked up anew for each tap, since the guide may have moved on after the
        // last one.
        await([&] { at = placeOfGuide(); });
        rt::stage().pointerMove(at);
        rt::stage().pointerDown(at);
        stepFrames(1);
        rt::stage().pointerUp(at);
        stepFrames(1);
        buttonsPauseUntil_ = clock_.now() + 500ms;
    }
}

void Pilot::doubleClick(Arguments& words) {
    click(words);
    // Goes straight to the stage, because a second click() would first wait out the pause.
    rt::stage().pointerDown(rt::stage().pointer());
    rt::stage().pointerUp(rt::stage().pointer());
    stepFrames(1);
}

void Pilot::press(Arguments& words) {
    rt::stage().pointerDown(reach(words.next("PATH")));
    stepFrames(1);
}

void Pilot::release(Arguments& words) {
    // Without a path, lets go where the pointer already is.
    if (!words.empty()) reach(words.next("PATH"));
    rt::stage().pointerUp(rt::stage().pointer());
    stepFrames(1);
}

// Moves in equal steps, one each frame: with 4 frames and a DX of 100, the pointer is at 25, 50,
// 75 and 100. Then it rests before letting go.
void Pilot::slide(Arguments& words, int frames, int rest) {
    const rt::Point from = reach(words.next("PATH"));
    const rt::Point by{float(words.number("DX")), float(words.number("DY"))};
    rt::stage().pointerDown(from);
    for (int i = 1; i <= frames; ++i) {
        stepFrames(1);
        rt::stage().pointerMove(from + by * (float(i) / float(frames)));
    }
    stepFrames(rest);
    rt::stage().pointerUp(from + by);
    stepFrames(1);
}

// The pointer stands still for 10 frames at the end, so it has no speed when it lets go.
void Pilot::drag(Arguments& words) {
    slide(words, 10, 10);
}

// Lets go right after the last move, while the pointer is still fast.
void Pilot::fling(Arguments& words) {
    slide(words, 4, 0);
}

void Pilot::carry(Arguments& words) {
    const rt::Point from = reach(words.next("PATH"));
    const std::string target = words.next("PATH");
    rt::stage().pointerDown(from);
    stepFrames(10);  // lists start a drag only after a long press
    // Covers a tenth of the way, then a ninth of the rest, and so on: of 100 pixels, 10 each time.
    // The target is measured again in each round, as it may move; the last round covers all that
    // is left.
    for (int left = 10; left > 0; --left) {
        const rt::Point at = rt::stage().pointer();
        const rt::Point to = firstVisible(target).boundsIn(rt::stage()).middle();
        rt::stage().pointerMove(at + (to - at) * (1 / float(left)));
        stepFrames(1);
    }
    rt::stage().pointerUp(rt::stage().pointer());
    stepFrames(1);
}

void Pilot::type(Arguments& words) {
    const std::string path = words.next("PATH");
    // Quotes keep a path with blanks together when it is read again as an argument.
    const std::string quoted = "\"" + path + "\"";
    Arguments target(quoted);
    click(target);
    if (!rt::stage().focus()) throw std::runtime_error(path + " takes no text");
    // Control+A and Backspace clear the field, so that the new text replaces the old.
    rt::KeyEvent all{.code = 'A', .control = true}, erase{.code = rt::key::Backspace};
    rt::stage().keyDown.emit(all);
    rt::stage().keyDown.emit(erase);
    rt::stage().textInput.emit(words.rest());
    stepFrames(1);
}

void Pilot::key(Arguments& words) {
    // Takes all that is left of the line, since names such as "AC Back" contain blanks.
    const std::string name = words.rest();
    SDL_Event event{};
    event.key.keysym.sym = SDL_GetKeyFromName(name.c_str());
    if (event.key.keysym.sym == SDLK_UNKNOWN) throw std::runtime_error("no such key");
    // Goes through SDL's queue, unlike type(). Pressing and letting go get a frame each.
    for (const auto type : {SDL_KEYDOWN, SDL_KEYUP}) {
        event.type = type;
        SDL_PushEvent(&event);
        stepFrames(1);
    }
}

}  // namespace korvale::pilot
