#pragma once

#include "modules/bag/BagEntry.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

// What was taken out of the bag, under its light: the thing itself, and what it is good for.
class BagItemDetail : public BaseView {
public:
    explicit BagItemDetail(Skin skin);

    void show(const BagEntry* entry);  // null: nothing is in the hand
    void flyFrom(rt::Point stage);     // from its place in the bag

private:
    void showThing(const BagEntry* entry);
    void showGrowth(const std::vector<AttributeGrowth>& growth);
    void showValues(const BagEntry* entry);

    rt::Clip &thing_ = clip("thing"), &stars_ = clip("mcStars");
    rt::Point home_;  // where it flies to
    PictureSlot item_{picture("thing/item")}, man_{picture("thing/man")};
};

}  // namespace korvale
