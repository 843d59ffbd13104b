/*
 * Plays one movie per kind, created on first use and then kept. play() puts it on the pop layer;
 * at its last frame end() stops it, lifts it to the top layer and emits done_.
 */
#include "ui/tips/PlayerUpgradeEffect.h"

#include "engine/LayerManager.h"
#include "runtime/skin/Library.h"

#include <array>

namespace korvale {

namespace {

constexpr std::array skins{"assets.player.UpLvTextMovie", "assets.player.UpStarSuccessTextMovie",
                           "assets.player.UpStageTextMovie", "assets.player.UpStarFailureTextMovie",
                           "assets.player.UpEvolveTextMovie"};
constexpr int lightsOut = 28;

// Counts up from light0 and ends at the first name that is missing.
void stopLights(rt::Clip& movie) {
    for (int i = 0; auto* light = movie.findAs<rt::Clip>("light" + std::to_string(i)); ++i) light->gotoAndStop(1);
}

}  // namespace

void PlayerUpgradeEffect::play(rt::Scope& scope, Kind kind, std::function<void()> done) {
    // Drops the callback of an earlier play(), so that only the newest one is told.
    done_.disconnectAll();
    done_.once(scope, std::move(done));
    std::shared_ptr<rt::Clip>& movie = movies_[kind];
    if (!movie) {
        // The skins must keep the order of Kind: UPTYPE_EVOLVE is 5 and takes index 4.
        movie = rt::library().skin(skins.at(std::size_t(kind - UPTYPE_LV)));
        movie->setTakesPointer(false);
        // Captures a plain pointer, since a shared one in the movie's own action would keep the
        // movie alive.
        movie->setAction(lightsOut, [movie = movie.get()] { stopLights(*movie); });
        movie->setAction(movie->totalFrames(), [this] { end(); });
    }
    LayerManager::instance().addToLayer(layer::pop, movie);
    movie->playAll(true);
}

void PlayerUpgradeEffect::end() {
    for (const auto& [kind, movie] : movies_) {
        movie->stopAll();
        // Movies that clear() has removed have no parent and stay away.
        if (movie->parent()) LayerManager::instance().addToLayer(layer::top, movie);
    }
    done_.emit();
}

void PlayerUpgradeEffect::clear() {
    done_.disconnectAll();
    for (const auto& [kind, movie] : movies_) {
        movie->stopAll();
        movie->removeFromParent();
    }
}

}  // namespace korvale
