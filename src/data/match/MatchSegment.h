#pragma once

#include "data/match/GameLib.h"
#include "data/match/MatchEventAnalyzer.h"
#include "data/match/SegmentEvents.h"

#include <glm/vec3.hpp>

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The decoder of a match and the frame that it has written last.
struct MatchDecoder {
    GameLib lib;
    FrameData frame;
};

// A segment of a match, from a kick-off to a goal or to the end of a half. Places are metres from the middle of the
// pitch: x along it, towards the away side's goal, y down, z across.
class MatchSegment {
public:
    struct Plan {
        std::string url;
        std::string statsText;
        int frameCount = 200;  // until the file is there
        int kickOffTeam = side::Home;
        int half = 1;
        int halfFrames = 0;  // of the whole half
    };
    explicit MatchSegment(Plan plan);

    const std::string url;
    SegmentEvents events;  // known before the file is
    const int half, halfFrames;
    int kickOffTeam;

    // Throws when the file can't be played.
    void setRawData(std::vector<std::uint8_t> file);
    bool hasRawData() const { return !rawData_.empty(); }
    void dropRawData() { rawData_ = {}; }

    // Of the file, once it has come.
    int goalSide = 0;  // -1: who kicked off has scored at its end, 1: the others
    int frameCount;
    int duration = 0;  // match minutes; 0 while they aren't known
    int scorer() const { return goalSide == 0 ? 0 : goalSide < 0 ? kickOffTeam : -kickOffTeam; }
    std::array<int, playerSlots> playerTeamIds{};
    std::array<std::string, playerSlots> playerPositions{};

    bool isInGoal() const;  // the ball, by the shot that ends the segment

    // Begins to play it: its first frame stands in the decoder.
    void initRawData(MatchDecoder& decoder);
    // False, without a step, once the last frame has been read.
    bool nextFrame(MatchDecoder& decoder);

    int frame = 0;  // frames read
    bool finished = false;
    glm::vec3 ballPos{}, prevBallPos{}, ballDelta{};
    float ballSpinX = 0, ballSpinZ = 0;  // degrees rolled about x and z
    float ballSpeedChange = 0;           // along the ground, within a frame
    std::array<glm::vec3, playerSlots> playerPos{};
    int ballNearestPlayerAId = -1, ballNearestPlayerBId = -1;
    int ballControlPlayerId = -1;  // -1: nobody
    int possessionSide = 0;

    MatchEventAnalyzer analyzer{*this};

private:
    void readFrame(MatchDecoder& decoder);
    void findControl();

    std::vector<std::uint8_t> rawData_;
};

}  // namespace korvale
