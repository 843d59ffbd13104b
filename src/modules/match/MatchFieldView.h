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

// The pitch as the player sees it: the scene, what lies over its players, and the hand that turns it. It fills the
// stage, whatever its proportions.
class MatchFieldView {
public:
    MatchFieldView(MatchPlayback& playback, MatchData& match);

    rt::Container& content() const { return *content_; }

    void bindSegment(MatchSegment& segment);
    void zoomIn() { camera_.followView(); }
    void zoomOut() { camera_.wideView(); }
    void showBreak();  // the half is over: all of the pitch, which the men leave
    void reset() { camera_.reset(); }
    void celebrate(int side);  // the crowd

    // Who stands in a slot of the segment; null for none.
    const MatchPlayerData* playerAt(int slot) const;
    // After a change of who plays.
    void refreshPlayers();

private:
    void fit();
    void draw();
    void listen();
    void move(double seconds);
    void updateMarks();
    void takeBones();
    MatchPlayerData* findPlayer(int team, const std::string& position);
    void nameScorer(const MatchSegment& segment);
    void dress(int slot);

    MatchPlayback& playback_;
    MatchData& match_;
    std::shared_ptr<rt::Container> content_ = rt::make<rt::Container>();
    std::shared_ptr<rt::Picture> picture_ = rt::make<rt::Picture>();
    std::shared_ptr<rt::Container> marks_ = rt::make<rt::Container>();
    std::array<PlayerMark, playerSlots> players_;
    std::array<MatchPlayerData*, playerSlots> who_{};
    std::vector<int> order_;  // of the marks, those further up the screen first

    MatchCameraControl camera_{16.f / 9};
    MatchScene scene_;
    std::optional<rt::gpu::Canvas> canvas_;
    rt::Rect area_;  // in the design's units
    FrameData frame_;
    std::vector<Bones> bones_;
    glm::vec3 ball_{};
    BallFlight flight_;
    Mood mood_;
    double sinceStep_ = 0;  // seconds
    bool makes_ = false;    // the scene has pieces to come
    int control_ = -1;
    bool wide_ = true;  // men are counters
    std::optional<rt::Point> dragged_;
    rt::Scope scope_, dragging_;
};

}  // namespace korvale
