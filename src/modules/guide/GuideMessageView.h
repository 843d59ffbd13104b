#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace korvale {

struct GuideMessageVo;

// A speech bubble of a character, shown over everything else until it is tapped or its time is over. Several lines can
// follow each other.
class GuideMessageView : public BaseView {
public:
    GuideMessageView();
    ~GuideMessageView() override;

    static constexpr float defaultDim = 0.3f;
    // `done` is called once, after the last line, but not if another text replaces this one.
    void show(std::int32_t messageId, std::function<void()> done);
    void showText(const std::string& markup, std::function<void()> done, float dim = defaultDim);
    // Moves the compact box above this area, in design coordinates, if it covers the area. Lasts until the next line.
    void uncover(const rt::Rect& area);
    bool isShown() const { return content().onStage(); }
    void hide();  // without calling `done`

private:
    void speak(const GuideMessageVo& message);
    void appear(const std::string& markup, std::optional<float> dim);  // without `dim` the screen stays usable
    void showSpeaker(std::int32_t head, bool compact);
    std::shared_ptr<void> blockInput() const;
    void close();
    void closed();

    rt::TextField &normal_ = text("box1/txtMessage1"), &compact_ = text("box2/txtMessage2");
    rt::DisplayObject& hand_ = part("box1/mcHand");
    PictureSlot player_{picture("box1/player")};
    std::shared_ptr<rt::Shape> dim_ = rt::make<rt::Shape>();
    std::function<void()> done_;
    std::int32_t next_ = 0;
    bool tapCloses_ = true, open_ = false;
    rt::Scope talk_;  // the current line
};

}  // namespace korvale
