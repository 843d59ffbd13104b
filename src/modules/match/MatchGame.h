#pragma once

#include "modules/match/MatchCommentary.h"
#include "modules/match/MatchFieldView.h"
#include "modules/match/MatchHud.h"
#include "modules/match/MatchPlayback.h"
#include "modules/match/MatchSoundPlayer.h"
#include "modules/match/SubstitutionTip.h"
#include "modules/match/TeamIntroReport.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>

namespace korvale {

class HalfTimePanel;

// A match on the screen, from the presentation of the teams to the final whistle. It covers everything else.
class MatchGame : public rt::Current<MatchGame> {
public:
    explicit MatchGame(std::unique_ptr<MatchData> match);
    ~MatchGame();
    static MatchGame& instance() { return current(); }

    rt::Signal<int> minuteChanged;
    rt::Signal<> firstHalfEnded;
    rt::Signal<> complete;  // can be destroyed

    const MatchPlayback& playback() const { return playback_; }
    // Null before the kick-off and after the end.
    MatchControlBar* controlBar() { return controlBar_ ? &*controlBar_ : nullptr; }
    [[nodiscard]] MatchPlayback::Pause pause() { return playback_.pause(); }
    bool isAnnouncingSubstitution() const { return changes_ && changes_->visible(); }
    void startSecondHalf();
    void skipToEnd() { playback_.skipToEnd(); }
    // Substitutes players of the home side; ids as in PlayerConfig.
    void substitute(std::span<const std::int32_t> in, std::span<const std::int32_t> out);

private:
    void load();
    void playStartReport();
    void begin();
    void listen();
    void report(MatchSegment& segment);
    void showGoal(int side);
    void showHalfTime();
    void finish();
    void leave();

    std::unique_ptr<MatchData> match_;
    MatchPlayback playback_{*match_};
    std::shared_ptr<rt::Container> content_ = rt::make<rt::Container>();
    std::optional<MatchFieldView> field_;
    std::optional<TeamIntroReport> report_;
    std::optional<MatchHeadInfo> head_;
    std::optional<MatchControlBar> controlBar_;
    std::optional<MatchEventOverlay> events_;
    std::optional<SubstitutionTip> changes_;
    std::unique_ptr<HalfTimePanel> halfTime_;
    MatchSoundPlayer sound_;
    std::optional<MatchCommentary> commentary_;
    int minute_ = 0, halfLength_ = 0;  // as announced
    rt::Scope segment_, scope_;
};

}  // namespace korvale
