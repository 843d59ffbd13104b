/*
 * Declares what is drawn over a match: two views built from a MatchData, and an overlay that plays
 * event animations in a container it is given. The control bar and the overlay keep references to
 * the match, and the overlay one to its container, so these must outlive them. Goal and half-time
 * animations go into the same place, event_, while the wipe has its own and so leaves event_
 * alone.
 */
#pragma once

#include "data/match/MatchData.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"

#include <memory>
#include <optional>

namespace korvale {

// The scoreboard: team names, score, clock and stoppage time.
class MatchHeadInfo : public BaseView {
public:
    explicit MatchHeadInfo(const MatchData& match);

    void setScore(int home, int away);
    void updateClock(int minute, int second);
    void showInjuryTime(int minutes);
    void hideInjuryTime();

private:
    std::optional<BaseView> injury_;
};

// The buttons during a match, in a bar that slides out.
class MatchControlBar : public BaseView {
public:
    explicit MatchControlBar(const MatchData& match);

    rt::Signal<> skipped;
    rt::Signal<> unfolded;  // the bar has slid out

    void setMinute(int minute);
    void allowSubstitutions(bool allowed) { btnReplace_.setEnabled(allowed); }
    // Calls toggle() only from the folded state, so asking for a bar that is already out changes
    // nothing.
    void unfold() {
        if (!expanded_) toggle();
    }
    void toggle();

private:
    float place() const;
    void skip();
    void replace();
    // Tests isReplay first, so a replay gives 0 even if isNonPvp is set too. Otherwise a non-PvP
    // match gives 5 and the rest give 10.
    int skipFrom() const { return match_.isReplay ? 0 : match_.isNonPvp ? 5 : 10; }  // in match minutes

    const MatchData& match_;
    HButton btnJump_{clip("btnJump")}, btnReplace_{clip("btnReplace")};
    HButton btnChange_{clip("btnChange")}, replaceEnabled_{clip("ReplaceEnabled")};
    rt::Scope openingScope_;  // the screen for substitutions is loading
    bool expanded_ = true;
    int minute_ = 0;
};

// Animations for events, over the pitch.
class MatchEventOverlay {
public:
    MatchEventOverlay(rt::Container& ground, const MatchData& match) : ground_(ground), match_(match) {}

    void showKickOff();
    void showGoal() { play("Skin_Game_GoalAnimation"); }
    void showScorer(const MatchPlayerData& player, const std::string& time);
    void wipe() { play("assets.match.Wipe", wipe_); }
    void showFirstHalfEnd() { play("Skin_Game_Event_FirstHalfEnd"); }
    void showGameFinish();
    void setRoundLoading(bool shown);

private:
    BaseView& play(const char* skin) { return play(skin, event_); }
    BaseView& play(const char* skin, std::unique_ptr<BaseView>& place);
    void showPicture(rt::Picture& place, const std::string& path);

    rt::Container& ground_;
    const MatchData& match_;
    std::unique_ptr<BaseView> event_, wipe_, banner_, loading_;
    std::vector<std::unique_ptr<PictureSlot>> pictures_;
    rt::Scope showing_;
};

}  // namespace korvale
