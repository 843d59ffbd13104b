#pragma once

#include "ui/view/BaseView.h"

#include <string>

namespace korvale {

// Shows the used capacity of the bag as a zip.
class BagZip : public BaseView {
public:
    explicit BagZip(Skin skin) : BaseView(std::move(skin)) {}

    void show(const std::string& label, int count, int capacity);

private:
    void place();

    rt::Clip &pull_ = clip("pull"), &tag_ = clip("pull/tag");
    rt::Picture& closed_ = picture("closed");
    float fraction_ = 0;  // current position of the slider, 0 to 1
};

}  // namespace korvale
