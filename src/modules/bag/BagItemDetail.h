#pragma once

#include "modules/bag/BagEntry.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

// The details of the selected entry: a large picture and its values.
class BagItemDetail : public BaseView {
public:
    explicit BagItemDetail(Skin skin);

    void show(const BagEntry* entry);  // null: nothing is selected
    void flyFrom(rt::Point stage);     // moves the picture there from this stage position

private:
    void showThing(const BagEntry* entry);
    void showGrowth(const std::vector<AttributeGrowth>& growth);
    void showValues(const BagEntry* entry);

    rt::Clip &thing_ = clip("thing"), &stars_ = clip("mcStars");
    rt::Point home_;  // final position of the picture
    PictureSlot item_{picture("thing/item")}, man_{picture("thing/man")};
};

}  // namespace korvale
