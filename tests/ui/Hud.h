#pragma once

#include "runtime/skin/Library.h"
#include "startup/PopLayerManager.h"
#include "ui/Screen.h"

#include <filesystem>

// The engine with the bundle that all screens share, as start-up leaves them.
struct Hud : Screen {
    rt::Library library;
    korvale::PopLayerManager popLayer;

    Hud() {
        const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../package/swfAssets";
        library.load("HUD.swf", rt::readFile(folder / "HUD.swf").value());
    }

    // Touches an object in its middle.
    void touch(const rt::DisplayObject& object) {
        const rt::Point middle = object.stageMatrix() * object.ownBounds().middle();
        click(middle.x, middle.y);
    }
    rt::Container& top() { return director.getLayer(korvale::layer::top); }
};
