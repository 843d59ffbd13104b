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
    bool isChip = false;  // a piece of the player
};

// Reveals the players found by scouts: a card spins in and opens on the first one, then the others are dealt. The lamps
// of the celebration stage show the quality of the first player, later that of the best one. A tap reveals all cards,
// another one closes the animation.
class ScoutAnimationPlayer {
public:
    ScoutAnimationPlayer();
    ~ScoutAnimationPlayer() { stop(); }

    // `shown` is called when all cards are visible, `left` when the player closes the animation.
    void play(const std::vector<ScoutFind>& finds, std::function<void()> shown, std::function<void()> left);
    void stop();  // without calling `shown` or `left`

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
    void place(std::size_t index);  // puts the card at its final position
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
    int quality_ = 0;  // of the first player
    bool isChip_ = false, isSeen_ = false;
    std::size_t count_ = 0;
    double white_ = 0;
    bool allShown_ = false, mayLeave_ = false;
    std::function<void()> shown_, left_;
    rt::Scope scope_, playing_, scene_;  // connections; animation; celebration stage
};

}  // namespace korvale
