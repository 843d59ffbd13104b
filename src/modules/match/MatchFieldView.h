#pragma once

#include "modules/match/MatchPlayback.h"
#include "modules/match/PlayerMark.h"
#include "render3d/Camera.h"
#include "render3d/MatchScene.h"
#include "runtime/display/Picture.h"
#include "runtime/gpu/Canvas.h"

#include <array>
#include <memory>
#include <optional>
#include <vector>

namespace korvale {

// The pitch on the screen: the 3D scene, the marks over the players, and the camera control by touch. It fills the
// stage at any aspect ratio.
class MatchFieldView {
public:
    MatchFieldView(MatchPlayback& playback, MatchData& match);

    rt::Container& content() const { return *content_; }

    void bindSegment(MatchSegment& segment);
    void zoomIn() { camera_.followView(); }
    void zoomOut() { camera_.wideView(); }
    void showBreak();  // at the end of a half: shows the whole pitch while the players walk off
    void reset() { camera_.reset(); }
    void celebrate(int side);  // animates the crowd and hides all names

    // Shows the names of all players for some seconds; 0: until hideNameTags().
    void showNameTags(double seconds = 5);
    void hideNameTags();
    // Shows the whole pitch. From then on, the marks keep their drawing order.
    void freeze();
    bool isFrozen() const { return isFrozen_; }

    // The player in a slot of the segment, or null.
    const MatchPlayerData* playerAt(int slot) const;
    // Call it after a substitution.
    void refreshPlayers();

private:
    void fit();
    void draw();
    void listen();
    void move(double seconds);
    void updateMarks();
    void clearNames();
    void updateBones();
    MatchPlayerData* findPlayer(int team, const std::string& position);
    void assignScorer(const MatchSegment& segment);
    void dress(int slot);

    MatchPlayback& playback_;
    MatchData& match_;
    std::shared_ptr<rt::Container> content_ = rt::make<rt::Container>();
    std::shared_ptr<rt::Picture> picture_ = rt::make<rt::Picture>();
    std::shared_ptr<rt::Container> marks_ = rt::make<rt::Container>();
    std::array<PlayerMark, playerSlots> players_;
    std::array<MatchPlayerData*, playerSlots> who_{};
    std::vector<int> order_;  // of the marks, from the top of the screen to the bottom

    MatchCameraControl camera_{16.f / 9};
    MatchScene scene_;
    std::optional<rt::gpu::Canvas> canvas_;
    rt::Rect area_;  // in design units
    FrameData frame_;
    std::vector<Bones> bones_;
    glm::vec3 ball_{};
    BallFlight flight_;
    Mood mood_;
    double sinceStep_ = 0;    // seconds
    bool preparing_ = false;  // the scene isn't completely prepared
    bool hasBegun_ = false;   // the presentation of the teams no longer covers the pitch
    int control_ = -1;
    bool wide_ = true;  // players are shown as markers
    bool isFrozen_ = false;
    std::optional<rt::Point> dragged_;
    rt::Scope scope_, dragging_, naming_;
};

}  // namespace korvale
