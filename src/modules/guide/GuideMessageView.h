#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace korvale {

struct GuideMessageVo;

// The speech of somebody who turns to the manager, over everything else, until it is tapped or its time is over. A line
// may be followed by others.
class GuideMessageView : public BaseView {
public:
    GuideMessageView();
    ~GuideMessageView() override;

    // `done` is told once, after the last line; not when another talk takes the place of this one.
    void show(std::int32_t messageId, std::function<void()> done);
    void showText(const std::string& markup, std::function<void()> done, float dim);
    bool isShown() const { return content().onStage(); }
    void hide();  // without a word

private:
    void speak(const GuideMessageVo& message);
    void appear(const std::string& markup, std::optional<float> dim);  // no dim leaves the screen open
    void showSpeaker(std::int32_t head, bool compact);
    void close();
    void closed();

    rt::TextField &normal_ = text("box1/txtMessage1"), &compact_ = text("box2/txtMessage2");
    rt::DisplayObject& hand_ = part("box1/mcHand");
    PictureSlot player_{picture("box1/player")};
    std::shared_ptr<rt::Shape> dim_ = rt::make<rt::Shape>();
    std::function<void()> done_;
    std::int32_t next_ = 0;
    bool tapCloses_ = true;
    rt::Scope talk_;  // the line that is shown
};

}  // namespace korvale
