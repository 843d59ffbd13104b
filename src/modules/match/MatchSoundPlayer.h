#pragma once

#include "data/match/MatchSegment.h"
#include "runtime/sound/Sounds.h"

#include <memory>
#include <string_view>

namespace korvale {

// The sounds of the stadium: a crowd that gets louder during attacks, kicks, and the cheer after a goal.
class MatchSoundPlayer {
public:
    ~MatchSoundPlayer();  // fades out all sounds

    void start();                                   // at the first kick-off
    void attachSegment(MatchSegment& segment);      // before the segment is played
    void updateFrame(const MatchSegment& segment);  // once per frame, while the client is in the foreground
    void playGoalCheer();
    void stopAll();  // fades out the crowd; a goal cheer plays to its end

private:
    using Channel = std::shared_ptr<rt::SoundChannel>;

    Channel play(std::string_view name, float volume);
    void playCrowdLoop();
    void playCrowdAmbience();
    void setExcited(bool excited);
    void scream();  // at most once every few seconds

    static void fadeOut(Channel& channel);

    Channel crowdLoop_, ambience_, scream_, cheer_;
    bool crowdExcited_ = false, screamed_ = false;
    rt::Scope crowd_, breath_, segment_;
};

}  // namespace korvale
