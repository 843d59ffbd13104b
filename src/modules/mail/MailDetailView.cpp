#include "modules/mail/MailDetailView.h"

#include "runtime/motion/Tweens.h"

namespace korvale {

using rt::Property;

MailDetailView::MailDetailView() : PopUpPanel("assets.mail.MailDetailSkin") {
    okBtn_.clicked.connect(scope_, [this] { confirm(); });
    corner_.clicked.connect(scope_, [this] { close(); });
}

void MailDetailView::open(const MailInfo& mail) {
    mailId_ = mail.id;
    isRead_ = mail.isRead;
    text("letter/titleTxt").setText(mail.title);
    write(mail.content);
    goods_.setData(mail.items);
    part("pocket/taken").setVisible(mail.isRead && !mail.items.empty());

    // Without goods the pocket is lower; the letter comes out of it once it stands.
    const float lower = mail.items.empty() ? 120 : 0;
    part("back").setY(lower);
    part("pocket").setY(300 + lower);
    part("letter").setY(300);
    part("letter").setVisible(false);
    PopUpPanel::open();
}

void MailDetailView::onOpened() {
    part("letter").setVisible(true);
    rt::tweens().to(moving_, part("letter"), 0.3, {{Property::Y, 40}}, {.ease = rt::Ease::BackOut});
}

// Up to six lines are written large; more are smaller, and scroll.
void MailDetailView::write(const std::string& content) {
    constexpr std::pair<float, float> large{24, 38}, small{20, 30};  // letters, lines
    content_.setAutoSize(rt::AutoSize::Left);
    content_.setText(content);
    for (const auto& [letters, line] : {large, small}) {
        rt::TextStyle style = content_.style();
        style.size = letters;
        style.lineHeight = line;
        content_.setStyle(style);
        if (content_.textHeight() <= page_.view().height()) break;
    }
    page_.scrollTo({0, 0}, false);
}

// Taking what it brings reads a letter; however that ends, the envelope closes.
void MailDetailView::confirm() {
    if (isRead_) return close();
    MailData::instance().confirm(mailId_, rt::bound(onStage_, [this](std::int32_t errCode) {
                                     if (errCode == 0) read.emit();
                                     close();
                                 }));
}

}  // namespace korvale
