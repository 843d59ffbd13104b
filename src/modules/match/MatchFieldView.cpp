/*
 * Renders the running match into a canvas that covers the stage and lays the player marks over it.
 * The constructor connects the view to the playback and the display. A step of the match restarts
 * the interpolation time, and move() then runs per display frame: it poses the players between two
 * steps, moves the camera, places the marks and asks for a redraw. bindSegment() has to run when a
 * segment begins, because it fills who_, the table from slot to player through which kits, marks
 * and names are found.
 */
#include "modules/match/MatchFieldView.h"

#include "render3d/figure/ClothKit.h"
#include "runtime/Frames.h"
#include "runtime/base/Random.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/Renderer.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <numeric>
#include <utility>

namespace korvale {
namespace {

constexpr double frameTime = 1.0 / frameRate;
constexpr float cheerTime = 9;  // seconds
constexpr int samples = 4;

// Rolled once, when the constructor builds the scene, so the stadium and the grass stay the same
// for the whole match.
Stadium chooseStadium(const MatchData& match) {
    return {rt::randomBetween(0, stadiumCount - 1), rt::randomBetween(1, grassPatterns), coloursOf(match.homeTeam.kit),
            coloursOf(match.awayTeam.kit)};
}

// The codes 1 to 3 pick from the table, shifted by one: 2 gives colours[1], 0x573400. Any other
// code, including 0 and negative ones, gets the fallback colour and doesn't index the table.
std::uint32_t hairColour(int colour) {
    constexpr std::uint32_t colours[]{0x000000, 0x573400, 0xFFCC00};
    return colour >= 1 && colour <= 3 ? colours[colour - 1] : 0xD2521E;
}

Kit kitOf(const MatchPlayerData& player, const MatchTeamData& team) {
    const bool keeper = player.isKeeper();
    Kit kit = kitOf(team.kit, keeper);
    kit.boots = keeper ? KitColorManager::homeKeeperColor : team.color();
    // The remainder is taken on an unsigned value, so a colour outside the table, even a negative
    // one, still gives a valid index.
    kit.skin = MatchPlayerData::SKIN_COLOR[std::size_t(player.color) % MatchPlayerData::SKIN_COLOR.size()];
    kit.hair = hairColour(player.hairColor);
    kit.hairStyle = player.hairStyle;
    kit.shirtNumber = player.teamPlayerNo;
    return kit;
}

}  // namespace

MatchFieldView::MatchFieldView(MatchPlayback& playback, MatchData& match)
    : playback_(playback),
      match_(match),
      order_(playerSlots),
      scene_(rt::gpu::Renderer::current().device(), chooseStadium(match)) {
    std::iota(order_.begin(), order_.end(), 0);
    content_->setName("MatchFieldView");
    content_->add(picture_);
    content_->add(marks_).setInteractive(false);
    for (PlayerMark& mark : players_) mark.placeIn(*marks_);
    marks_->setVisible(false);
    // fit() does nothing without a stage, so it has to run again on entering one.
    content_->enteredStage.connect(scope_, [this] { fit(); });
    rt::stage().resized.connect(scope_, [this] { fit(); });
    rt::frames().displayFrame.connect(scope_, [this](double seconds) { move(seconds); });
    // A new step restarts the interpolation. This relies on a segment being loaded whenever the
    // playback steps.
    playback.stepped.connect(scope_, [this] {
        sinceStep_ = 0;
        flight_.step(playback_.segment()->ballPos, mood_.clock);
    });
    // The match has begun without its first recording: shows the empty pitch.
    playback.waiting.connect(scope_, [this](bool) {
        hasBegun_ = true;
        if (canvas_) canvas_->redraw();
    });
    listen();
}

// The scene fills the whole stage, even where that is larger than the design.
void MatchFieldView::fit() {
    if (!content_->onStage()) return;
    const rt::Stage& stage = rt::stage();
    // Maps the stage rectangle into the content's own units. If the content is scaled by 0.5, a
    // stage 1000 wide becomes 2000 units, the width the picture needs to cover it.
    const rt::Matrix back = content_->stageMatrix().inverse();
    area_ = back.bound({0, 0, float(stage.stageWidth()), float(stage.stageHeight())});
    // A canvas has a fixed size, so each fit builds a new one, and the picture must then be given
    // its image. Before the first fit there is no canvas, which is why move() and the handler of
    // `waiting` test for it.
    canvas_.emplace(
        rt::gpu::Canvas::Shape{.width = stage.stageWidth(), .height = stage.stageHeight(), .samples = samples},
        [this](rt::gpu::Device&) { draw(); });
    picture_->setImage(canvas_->image());
    picture_->setBox(rt::Point{area_.width, area_.height});
    picture_->setPosition(area_.x, area_.y);
    camera_.fit(area_.width / area_.height);
}

// Prepares the scene step by step: most of it while the teams are presented, the detailed kits before the camera zooms
// in.
void MatchFieldView::draw() {
    const MatchSegment* segment = playback_.segment();
    preparing_ = scene_.prepare();
    // Until the match has begun, an unfinished scene stays undrawn. Afterwards it is drawn even
    // while parts are still being prepared, since the pitch is now in view.
    if (preparing_ && !segment && !hasBegun_) return;
    scene_.draw({.camera = &camera_,
                 .bones = bones_,
                 .ball = ball_,
                 .ballSpinX = segment ? segment->ballSpinX : 0,
                 .ballSpinZ = segment ? segment->ballSpinZ : 0,
                 .flight = flight_,
                 .mood = mood_});
}

void MatchFieldView::listen() {
    picture_->pressed.connect(scope_, [this](rt::PointerEvent& press) {
        dragged_ = press.stage;
        // Drops the handlers of a drag that hasn't ended, so that movements aren't applied twice.
        dragging_.end();
        // Follows the pointer on the stage and not on the picture, so that a drag goes on when the
        // pointer leaves the picture.
        rt::stage().moved.connect(dragging_, [this](rt::PointerEvent& event) {
            // Converts stage distances to design units: 30 on the stage at a scale of 1.5 moves
            // the camera by 20. dragged_ advances with each event, so the camera gets increments
            // and not the total distance.
            const float scale = content_->stageMatrix().a;
            camera_.drag((event.stage.x - dragged_->x) / scale, (event.stage.y - dragged_->y) / scale);
            dragged_ = event.stage;
        });
        rt::stage().released.connect(dragging_, [this](rt::PointerEvent&) {
            camera_.release();
            dragging_.end();
        });
    });
    picture_->doubleClicked.connect(scope_, [this](rt::PointerEvent&) {
        camera_.viewStatus() == MatchCameraControl::follow ? zoomOut() : zoomIn();
    });
}

void MatchFieldView::showBreak() {
    zoomOut();
    playback_.decoder().lib.dismiss();
    clearNames();
}

void MatchFieldView::clearNames() {
    for (PlayerMark& mark : players_) mark.clear();
    // Goes together with clearing the marks: updateMarks() compares against control_, so without
    // the reset it wouldn't mark the same player again.
    control_ = -1;
}

void MatchFieldView::celebrate(int side) {
    // Zero starts the cheering, and move() counts it up to cheerTime; -1 means that there is no
    // goal to celebrate.
    mood_.sinceGoal = 0;
    mood_.forGuests = side == side::Away;
    clearNames();
}

void MatchFieldView::showNameTags(double seconds) {
    // Cancels the timer of an earlier call. If names are shown for 5 seconds and again 3 seconds
    // later, they disappear after 8 seconds and not after 5.
    naming_.end();
    for (PlayerMark& mark : players_) mark.showTag();
    if (seconds > 0)
        rt::frames().after(naming_, std::chrono::duration_cast<rt::Millis>(rt::Seconds(seconds)),
                           [this] { hideNameTags(); });
}

void MatchFieldView::hideNameTags() {
    naming_.end();
    for (PlayerMark& mark : players_) mark.releaseTag();
}

void MatchFieldView::freeze() {
    // Just the first call moves the camera; repeated calls leave the view as the user has set it
    // since.
    if (!std::exchange(isFrozen_, true)) zoomOut();
}

const MatchPlayerData* MatchFieldView::playerAt(int slot) const {
    return slot >= 0 && slot < playerSlots ? who_[slot] : nullptr;
}

// The result points into the match data, so a substitution that rewrites the entry in place is
// visible through who_ without a new search.
MatchPlayerData* MatchFieldView::findPlayer(int team, const std::string& position) {
    auto& players = (team == side::Home ? match_.homeTeam : match_.awayTeam).players;
    const auto at = std::ranges::find(players, position, &MatchPlayerData::position);
    return at == players.end() ? nullptr : &*at;
}

// A slot whose position isn't found keeps its player from the segment before. The scorer is
// assigned ahead of refreshPlayers(), because that may change who stands in a slot and the kits
// must follow.
void MatchFieldView::bindSegment(MatchSegment& segment) {
    for (int i = 0; i < playerSlots; ++i)
        if (MatchPlayerData* player = findPlayer(segment.playerTeamIds[i], segment.playerPositions[i]))
            who_[i] = player;
    assignScorer(segment);
    refreshPlayers();
    clearNames();
    marks_->setVisible(true);
    flight_.begin();
    mood_.sinceGoal = -1;
    updateBones();
}

// Puts the scorer named by the record into the slot that scores in the segment.
void MatchFieldView::assignScorer(const MatchSegment& segment) {
    const KickEvent* goal = segment.events.goal();
    if (!goal || !goal->hasPlayer()) return;
    const int team = segment.playerTeamIds[goal->playerId];
    // The goal isn't counted yet, so the score before it is also its index in the team's record:
    // at 2 goals, index 2 names the third scorer.
    const int before = team == side::Home ? playback_.homeScore() : playback_.awayScore();
    const std::int32_t id = match_.scorer(team, std::size_t(before));
    const auto named = std::ranges::find_if(
        who_, [&](const MatchPlayerData* p) { return p && p->teamId == team && p->playerId == id; });
    MatchPlayerData*& man = who_[goal->playerId];
    // Swapping keeps both players on the pitch. If the scorer stands in slot 9 and slot 7 scores,
    // the two trade places and nobody appears twice.
    if (named != who_.end()) return std::swap(*named, man);
    // A replay starts with the first eleven, so the scorer may be a substitute.
    if (match_.isReplay && team == side::Home && id != 0) MatchTeamFactory::introduce(*man, {id, 0});
}

void MatchFieldView::refreshPlayers() {
    for (int i = 0; i < playerSlots; ++i) dress(i);
}

void MatchFieldView::dress(int slot) {
    if (!who_[slot]) return;
    const MatchTeamData& team = match_.team(who_[slot]->teamId);
    players_[slot].show(*who_[slot], team);
    scene_.setKit(std::size_t(slot), kitOf(*who_[slot], team));
}

// Runs at the display's frame rate and interpolates between two frames of the match.
void MatchFieldView::move(double seconds) {
    if (!canvas_ || !content_->onStage()) return;
    // While the match rests, the clock of the mood and the resting animation go on, but
    // updateBones() doesn't interpolate.
    const bool plays = playback_.isMoving(), stands = playback_.isResting() && playback_.segment();
    sinceStep_ += seconds;
    if (plays || stands) {
        mood_.clock += float(seconds);
        if (mood_.cheers()) mood_.sinceGoal += float(seconds);
        if (mood_.sinceGoal > cheerTime) mood_.sinceGoal = -1;
        if (stands) playback_.decoder().lib.rest(float(seconds));
        updateBones();
    }
    const bool glides = camera_.update(seconds, playback_.segment() ? &ball_ : nullptr);
    // Saves the redraw when nothing changes. An unfinished scene must keep redrawing, because its
    // preparation advances in draw().
    if (!plays && !stands && !glides && !preparing_) return;
    updateMarks();
    canvas_->redraw();
}

void MatchFieldView::updateBones() {
    if (!playback_.segment()) return;
    // The share of the current step that has passed, 0.5 after half a frame time. The limit of 1
    // holds the pose when the next step is late. Shares below 0.1 count as 0 in the next line.
    const float delta = playback_.isMoving() ? float(std::clamp(sinceStep_ / frameTime, 0.0, 1.0)) : 0;
    playback_.decoder().lib.getFrameData(delta < 0.1f ? 0 : delta, frame_);
    ball_ = frame_.ball();
    bones_.resize(playerSlots);
    for (int slot = 0; slot < playerSlots; ++slot) bones_[slot] = frame_.bones(slot);
}

void MatchFieldView::updateMarks() {
    const MatchSegment* segment = playback_.segment();
    if (!segment) return;
    const int control = segment->namedPlayerId();
    // -1 stands for no player, so the old and the new slot are both checked before they index the
    // marks.
    if (playback_.isMoving() && control != control_) {
        if (control_ >= 0) players_[control_].setBallControl(false);
        control_ = control;
        if (control_ >= 0) players_[control_].setBallControl(true);
    }
    const bool wide = camera_.sight().bowl;
    if (std::exchange(wide_, wide) != wide)
        for (PlayerMark& mark : players_) mark.setWide(wide);
    for (int i = 0; i < playerSlots; ++i) {
        const glm::vec2 seen = camera_.project(frame_.player(i));
        // The projection runs from -1 to 1 with y upwards, the marks with y downwards. In an area
        // of 960 by 640 at the origin, (0, 0.5) lands at x 480, y 160.
        players_[i].moveTo({area_.x + (seen.x + 1) / 2 * area_.width, area_.y + (1 - seen.y) / 2 * area_.height}, area_,
                           playback_.isCheering());
    }
    if (isFrozen_) return;
    const auto height = [&](int i) { return players_[i].y(); };
    // Rearranging the marks is skipped while their order still holds. The stable sort keeps marks
    // of equal height in their order, so they don't flicker.
    if (std::ranges::is_sorted(order_, {}, height)) return;
    std::ranges::stable_sort(order_, {}, height);
    // Raising them from the top of the screen to the bottom leaves the nearest player's mark in
    // front.
    for (const int i : order_) marks_->bringToTop(players_[i].content());
}

}  // namespace korvale
