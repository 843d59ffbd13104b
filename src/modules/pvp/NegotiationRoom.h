#pragma once

#include "ui/view/BaseView.h"

namespace korvale {

// One of the five people who own the pieces of a contract, with a facial expression.
class Negotiator : public BaseView {
public:
    enum class Mood { Calm, Warm, Doubts, Sad };

    explicit Negotiator(Skin skin) : BaseView(std::move(skin)) {}

    void show(int person, Mood mood);  // person: 1 to 5
};

// The final scene of the talks: the person stays at the desk or leaves.
class NegotiationRoom : public BaseView {
public:
    enum class Ending { Stays, Wavers, Leaves };

    explicit NegotiationRoom(Skin skin) : BaseView(std::move(skin)) {}

    void play(int person, Ending ending);

private:
    void nod();
    void leave(int person);

    Negotiator him_{clip("seat/him")};
    const float seat_ = him_.y();
    float nods_ = 0;
    rt::Scope playing_;
};

}  // namespace korvale
