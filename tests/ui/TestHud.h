#pragma once

#include "runtime/files/Package.h"
#include "runtime/skin/Library.h"
#include "ui/TestScreen.h"
#include "ui/module/PopLayerManager.h"

// The engine with the bundle that all screens share, as after start-up.
struct TestHud : TestScreen {
    rt::Library library;
    korvale::PopLayerManager popLayer;

    TestHud() { bundle("HUD.swf"); }

    std::shared_ptr<const rt::Bundle> bundle(const std::string& name) {
        return library.load(name, rt::readFile(rt::builtPackage() / "swfAssets" / name).value());
    }

    // Clicks the middle of an object.
    void touch(const rt::DisplayObject& object) {
        const rt::Point middle = object.stageMatrix() * object.localBounds().middle();
        click(middle.x, middle.y);
    }
    rt::Container& top() { return director.getLayer(korvale::layer::top); }
};
