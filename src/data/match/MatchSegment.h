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

// The decoder of a match, and the last frame that it has decoded.
struct MatchDecoder {
    GameLib lib;
    FrameData frame;
};

// A segment of a match, from a kick-off to a goal or to the end of the half. Positions are metres from the centre of
// the pitch: x along it, towards the away side's goal, y down, z across.
class MatchSegment {
public:
    struct Plan {
        std::string url;
        std::string statsText;
        int frameCount = 200;  // an estimate until the file is loaded
        int kickOffTeam = side::Home;
        int half = 1;
        int halfFrames = 0;  // frames of the whole half
    };
    explicit MatchSegment(Plan plan);

    const std::string url;
    SegmentEvents events;  // available before the file
    const int half, halfFrames;
    int kickOffTeam;

    // Throws if the file is invalid.
    void setRawData(std::vector<std::uint8_t> file);
    bool hasRawData() const { return !rawData_.empty(); }
    void dropRawData() { rawData_ = {}; }

    // From the file, once it is loaded:
    int goalSide = 0;  // the goal at the segment's end; -1: by the side that kicked off, 1: by the other
    int frameCount;
    int duration = 0;  // match minutes; 0 while unknown
    int scorer() const { return goalSide == 0 ? 0 : goalSide < 0 ? kickOffTeam : -kickOffTeam; }
    std::array<int, playerSlots> playerTeamIds{};
    std::array<std::string, playerSlots> playerPositions{};

    bool isInGoal() const;  // whether the ball of the final shot is in the goal

    // Starts playing: reads the first frame into the decoder.
    void initRawData(MatchDecoder& decoder);
    // Reads the next frame. Returns false if there is none.
    bool nextFrame(MatchDecoder& decoder);

    int frame = 0;  // number of frames read
    bool finished = false;
    glm::vec3 ballPos{}, prevBallPos{}, ballDelta{};
    float ballSpinX = 0, ballSpinZ = 0;  // rotation about x and z in degrees
    float ballSpeedChange = 0;           // along the ground, per frame
    std::array<glm::vec3, playerSlots> playerPos{};
    int ballNearestPlayerAId = -1, ballNearestPlayerBId = -1;
    int ballControlPlayerId = -1;  // -1: nobody
    int possessionSide = 0;
    // The slot of the player whose name is shown: who has the ball and, once it is in the goal, the scorer. -1: nobody.
    int namedPlayerId() const;

    MatchEventAnalyzer analyzer{*this};

private:
    void readFrame(MatchDecoder& decoder);
    void findControl();

    std::vector<std::uint8_t> rawData_;
};

}  // namespace korvale
