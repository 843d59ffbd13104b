#pragma once

#include "ui/image/IconBitmap.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <memory>

namespace korvale {

// A row for an item or a player, with the icon behind the rest of the skin.
class PlayerIconItemBase : public BaseView {
public:
    explicit PlayerIconItemBase(Skin skin);

    void show(std::int32_t srcID, std::int32_t evolve = 0) { icon_->show(srcID, evolve); }
    virtual void clean() { icon_->clean(); }

    std::int32_t iconId() const { return icon_->propID(); }
    bool highlighted() const { return icon_->highlight(); }
    void setHighlighted(bool highlighted) { icon_->setHighlight(highlighted); }

protected:
    static void showMark(rt::Clip* mark, std::int32_t frame);  // 0: none

private:
    std::shared_ptr<IconBitmap> icon_ = rt::make<IconBitmap>();
};

}  // namespace korvale
