/*
 * Loads the guide's asset bundle and shows a movie or a backdrop from it on the top layer. A movie
 * goes from show through the load callback to play; a failed load and a normal finish both reach
 * end, which calls `done` one frame later. Callbacks are tied to scope_, so remove and hide end it
 * before they take the content off the stage.
 */
#include "modules/guide/GuideMovie.h"

#include "data/device/SWFBytesLoader.h"
#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "runtime/Frames.h"
#include "runtime/base/Log.h"
#include "runtime/skin/Library.h"
#include "ui/control/ClickSound.h"

#include <utility>

namespace korvale {
namespace {
constexpr const char* bundle = "swfAssets/GuideAssets.swf";
}

void GuideMovie::show(const std::string& name, std::function<void()> done) {
    // Comes before done_ is set, because remove would clear the new callback too.
    remove();
    done_ = std::move(done);
    SWFBytesLoader::instance().load(scope_, bundle, [this, name](const std::string& error) {
        if (error.empty()) return play(name);
        rt::logWarning("guide: movie {} not loaded: {}", name, error);
        end();
    });
}

void GuideMovie::play(const std::string& name) {
    movie_ = rt::library().skin("assets.guide." + name);
    movie_->setHitArea(design::fullBleed);
    rt::DisplayObject* enter = movie_->findPath("mcEnter");
    onTap(scope_, enter ? *enter : *movie_, [this] { end(); });
    for (const char* scene : {"page", "story"})
        if (auto* clip = movie_->findAs<rt::Clip>(scene))
            clip->setAction(clip->totalFrames(), [this, clip, isEnd = scene == std::string_view("story")] {
                clip->stop();
                if (isEnd) end();
            });
    rt::Container& top = LayerManager::instance().getLayerByName(layer::top);
    top.add(movie_);
    // Objects added to the layer later would cover the movie, so it is raised again; its own
    // objects are skipped.
    top.added.connect(scope_, [this, &top](rt::DisplayObject& object) {
        if (!object.isInside(*movie_)) top.bringToTop(*movie_);
    });
}

// Deferred to the next frame, because the movie's own clip may be the caller.
void GuideMovie::end() {
    rt::frames().next(scope_, [this] {
        // Taken out before remove, which clears done_, and called last so that it can start
        // another movie.
        const auto done = std::exchange(done_, nullptr);
        remove();
        if (done) done();
    });
}

void GuideMovie::remove() {
    scope_.end();
    done_ = nullptr;
    if (const auto movie = std::exchange(movie_, nullptr)) movie->removeFromParent();
}

void GuideBackground::show() {
    hide();
    LayerManager::instance().addToLayer(layer::top, place_);
    SWFBytesLoader::instance().load(scope_, bundle, [this](const std::string& error) {
        if (error.empty()) place_->add(rt::library().skin("assets.guide.GuideBackground"));
    });
}

void GuideBackground::hide() {
    scope_.end();
    place_->removeFromParent();
    place_->removeAll();
}

}  // namespace korvale
