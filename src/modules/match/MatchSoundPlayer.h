#pragma once

#include "data/match/MatchSegment.h"
#include "runtime/Frames.h"
#include "runtime/sound/Sounds.h"

#include <memory>
#include <string_view>

namespace korvale {

// The stadium as it sounds: a crowd that rises with the play, kicks, and the cheer at a goal.
class MatchSoundPlayer {
public:
    ~MatchSoundPlayer();  // nothing sounds on over the menus

    void start();                                   // when play begins
    void attachSegment(MatchSegment& segment);      // before it plays
    void updateFrame(const MatchSegment& segment);  // once a frame, while the client is in front
    void playGoalCheer();
    void stopAll();  // the crowd falls silent; who cheers does so to the end

private:
    using Channel = std::shared_ptr<rt::SoundChannel>;

    Channel play(std::string_view name, float volume);
    void playCrowdLoop();
    void playCrowdAmbience();
    void setExcited(bool excited);
    void scream();  // unless all have screamed just before, and draw breath

    static void fadeOut(Channel& channel);

    Channel crowdLoop_, ambience_, scream_, cheer_;
    bool crowdExcited_ = false, screamed_ = false;
    rt::Scope crowd_, breath_, segment_;
};

}  // namespace korvale
