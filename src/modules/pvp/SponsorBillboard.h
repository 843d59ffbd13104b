#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <cstdint>

namespace korvale {

struct AdCardMatchVo;

// A sponsor's billboard, which shows the star who works for him.
class SponsorBillboard : public BaseView {
public:
    explicit SponsorBillboard(Skin skin) : BaseView(std::move(skin)) {}

    enum class Place { Dark, Plain, Free, Taken, Done };  // the content of the star's area
    void show(const AdCardMatchVo& sponsor, Place place, std::int32_t playerId = 0);

    void flicker();  // as the lamps are switched on
    void greet();    // flickers, then the star rises from behind the name

private:
    void turnRays();
    void light(bool on);

    PictureSlot star_{picture("scene/him/star")}, sign_{picture("scene/sign")};
    Place place_ = Place::Dark;
    rt::Scope greeting_, turning_;
};

}  // namespace korvale
