#include "modules/mail/MailDetailView.h"

#include "runtime/motion/Tweens.h"
#include "ui/control/TextFieldTool.h"

namespace korvale {

using rt::Property;

MailDetailView::MailDetailView() : PopUpPanel("assets.mail.MailDetailSkin") {
    okBtn_.clicked.connect(scope_, [this] { confirm(); });
    corner_.clicked.connect(scope_, [this] { close(); });
}

void MailDetailView::open(const MailInfo& mail) {
    constexpr float bareLower = 120, bareButton = 192;
    mailId_ = mail.id;
    isRead_ = mail.isRead;
    const bool bare = mail.items.empty();
    const float lower = bare ? bareLower : 0;
    text("letter/titleTxt").setText(mail.title);
    page_.setViewport({page.x, page.y + lower});
    write(mail.content);
    goods_.setData(mail.items);
    part("pocket/taken").setVisible(mail.isRead && !bare);

    // Without goods the pocket is lower and the sheet longer. The sheet appears when the panel has opened.
    part("back").setY(lower);
    part("pocket").setY(pocketY_ + lower);
    part("pocket/okBtn").setY(bare ? bareButton : buttonY_);
    part("letter/longer").setVisible(bare);
    part("letter").setY(pocketY_);
    part("letter").setVisible(false);
    PopUpPanel::open();
}

void MailDetailView::onOpened() {
    part("letter").setVisible(true);
    rt::tweens().to(moving_, part("letter"), 0.3, {{Property::Y, letterY_}}, {.ease = rt::Ease::BackOut});
}

// Up to six lines are shown in large letters; longer texts are smaller, and can be scrolled.
void MailDetailView::write(const std::string& content) {
    content_.setAutoSize(rt::AutoSize::Left);
    content_.setText(content);
    TextFieldTool::fitLetters(content_, page_.view().height(), {{24, 38}, {20, 30}});
    page_.scrollTo({0, 0}, false);
}

// Taking the goods marks the mail as read. The panel closes even if that fails.
void MailDetailView::confirm() {
    if (isRead_) return close();
    MailData::instance().confirm(mailId_, rt::bound(openScope_, [this](Outcome outcome) {
                                     if (outcome.succeeded()) read.emit();
                                     close();
                                 }));
}

}  // namespace korvale
