#pragma once

#include "ui/view/BaseView.h"

#include <string>

namespace korvale {

// The zip of the bag: it is closed as far as the bag is full.
class BagZip : public BaseView {
public:
    explicit BagZip(Skin skin) : BaseView(std::move(skin)) {}

    void show(const std::string& label, int count, int room);

private:
    void place();

    rt::Clip &pull_ = clip("pull"), &tag_ = clip("pull/tag");
    rt::Picture& closed_ = picture("closed");
    float share_ = 0;  // where the slider is, on its way as well
};

}  // namespace korvale
