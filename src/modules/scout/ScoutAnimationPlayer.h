#pragma once

#include "modules/scout/PlayerChipCard.h"
#include "ui/celebration/CelebrationStage.h"

#include <functional>
#include <memory>
#include <vector>

namespace korvale {

struct PlayerInfo;

struct ScoutFind {
    std::shared_ptr<PlayerInfo> player;
    bool isChip = false;  // a piece of him
};

// The scene that reveals whom scouts have found: a card spins in and opens on the first one, then the others are dealt
// beside him. They stand on the stage of joy, whose lamps say how good the first one is before he is seen, and then how
// good the best one is. A tap brings them all at once, the next one leaves.
class ScoutAnimationPlayer {
public:
    ScoutAnimationPlayer();
    ~ScoutAnimationPlayer() { stop(); }

    // `shown` is called when every card lies there, `left` when the player has tapped them away.
    void play(const std::vector<ScoutFind>& finds, std::function<void()> shown, std::function<void()> left);
    void stop();  // without a word

private:
    class Back : public BaseView {
    public:
        Back();
        void turnParts(float by);
        void close();
        void open(PlayerChipCard& card);
        void setWhite(double white);

        rt::Clip &body = clip("back"), &shine = clip("shine");

    private:
        rt::Clip &loadIcon_ = clip("back/loadIcon"), &ball_ = clip("back/ball");
    };

    void show(const std::vector<ScoutFind>& finds);
    void enterStage();
    void tryLamp(int lamp, rt::Millis from, rt::Millis until);
    void lightLamps(int lamps);
    void greetFirst();
    void greetGolden(std::size_t index);
    void lightDealt(std::size_t dealt);
    void spinIn();
    void whiteOut();
    void showFirstCard();
    void showOneCard();
    void setOneWhite(double white) const;
    void layOutFirstCard();
    void showNextCard(std::size_t index);
    void place(std::size_t index);  // where it lies in the end
    void finish();
    void tap();
    void leave();

    std::shared_ptr<rt::Container> container_ = rt::make<rt::Container>();
    Back back_;
    std::vector<std::unique_ptr<PlayerChipCard>> cards_;
    std::vector<bool> isGolden_;
    std::vector<int> qualities_;  // 1 to 5
    std::shared_ptr<CelebrationStage> stage_ = CelebrationStage::shared();
    BaseView one_{"assets.scoutAni.One"};
    int quality_ = 0;  // of the first one
    bool isChip_ = false, isSeen_ = false;
    std::size_t count_ = 0;
    double white_ = 0;
    bool allShown_ = false, mayLeave_ = false;
    std::function<void()> shown_, left_;
    rt::Scope scope_, playing_, scene_;  // the last is that of the stage
};

}  // namespace korvale
