/*
 * Loads the notice of the current zone and stacks its paragraphs in a scrolling list. onOpen()
 * starts the request, and show() builds one UpdateItem per paragraph, placing each below the one
 * before. The panel owns the items, while the list shows their content.
 */
#include "modules/login/GameNoticePanel.h"

#include "data/device/GameLog.h"
#include "data/device/HttpRequest.h"
#include "data/tables/GameConfigManager.h"
#include "modules/login/GameNotice.h"

namespace korvale {

struct GameNoticePanel::UpdateItem final : BaseView {
    static constexpr float betweenTextAndLine = 10;

    UpdateItem(const UpdateInfo& info, std::size_t index) : BaseView("assets.GameNoticeListItemSkin") {
        text("indexTxt").setText(std::to_string(index));
        text("titleTxt").setMarkup(info.title);
        rt::TextField& content = text("contentTxt");
        content.setAutoSize(rt::AutoSize::Left);
        content.setMarkup(info.content);
        // Has to follow setMarkup(), which decides the text height. With the text at 40 and 60
        // high, the line lies at 110.
        part("partingLine").setY(content.y() + content.textHeight() + betweenTextAndLine);
        setSize();
    }
};

GameNoticePanel::GameNoticePanel()
    : PopUpPanel("assets.GameNoticePanel"),
      list_(part("listHolder"), {part("listHolder").width(), part("listHolder").height()}) {}

GameNoticePanel::~GameNoticePanel() = default;

void GameNoticePanel::onCloseClick() {
    close();
    closed.emit();
}

void GameNoticePanel::onOpen() {
    const HttpRequest question(GameConfigManager::instance().currentZone().gameNoticeURL);
    question.load(scope_, [this](bool failed, const std::string& text) {
        // A failure is only logged here. The text still goes through read(), which gives an empty
        // notice for invalid input.
        if (failed) GameLog::Error("更新公告加载失败");
        show(GameNoticeInfo::read(text));
    });
}

void GameNoticePanel::show(const GameNoticeInfo& notice) {
    part("empty").setVisible(notice.updateInfos.empty());
    constexpr float between = 2;
    float y = 0;
    for (const UpdateInfo& info : notice.updateInfos) {
        // The number is computed before the item is added, so the first one gets 0 + 1 = 1.
        UpdateItem& item = *items_.emplace_back(std::make_unique<UpdateItem>(info, items_.size() + 1));
        item.setPosition(0, y);
        list_.content().add(item.content().shared_from_this());
        // Items of height 50 and 30 start at 0 and 52, and a third would start at 84.
        y += item.height() + between;
    }
}

}  // namespace korvale
