/*
 * Shows five movies in rows, each stopped at four frames in columns, so that their course can be
 * seen in a still picture.
 */
#include "runtime/skin/Library.h"
#include "tools/gallery/Gallery.h"

namespace korvale::gallery {

namespace {

// The movies of trained players at a few of their moments.
const Page movies("upgrade-movies", [](Sheet& sheet) {
    const char* skins[] = {"assets.player.UpLvTextMovie", "assets.player.UpStarSuccessTextMovie",
                           "assets.player.UpStageTextMovie", "assets.player.UpStarFailureTextMovie",
                           "assets.player.UpEvolveTextMovie"};
    const int moments[] = {3, 7, 16, 40};
    for (int row = 0; row < 5; ++row)
        for (int column = 0; column < 4; ++column) {
            // Each cell needs a movie of its own, since one object can't stand at several places
            // and frames.
            const auto movie = rt::library().skin(skins[row]);
            sheet.ground().add(movie);
            movie->gotoAndStop(moments[column]);
            // The nested lights are stopped at the same frame as their movie; a movie without them
            // is left as it is.
            if (auto* light = movie->findAs<rt::Clip>("light0")) light->gotoAndStop(moments[column]);
            if (auto* light = movie->findAs<rt::Clip>("light1")) light->gotoAndStop(moments[column]);
            movie->setScale(0.24f);
            // Columns start at x = 8, 326, 644 and 962, and rows run from y = -30 to 530.
            movie->setPosition(8 + float(column) * 318, float(row) * 140 - 30);
        }
});

}  // namespace

}  // namespace korvale::gallery
