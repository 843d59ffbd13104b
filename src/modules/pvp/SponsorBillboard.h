#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <cstdint>

namespace korvale {

struct AdCardMatchVo;

// A sponsor's hoarding in the street. While a star works for him, his face is on it.
class SponsorBillboard : public BaseView {
public:
    explicit SponsorBillboard(Skin skin) : BaseView(std::move(skin)) {}

    enum class Place { Dark, Plain, Free, Taken, Done };  // what is to be seen where the star's face goes
    void show(const AdCardMatchVo& sponsor, Place place, std::int32_t playerId = 0);

    void flicker();  // its lamps, as they go on
    void greet();    // and he comes up behind the strip with the name

private:
    void turnRays();
    void light(bool on);

    PictureSlot star_{picture("scene/him/star")}, sign_{picture("scene/sign")};
    Place place_ = Place::Dark;
    rt::Scope greeting_, turning_;
};

}  // namespace korvale
