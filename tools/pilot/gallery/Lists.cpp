/*
 * Builds a page with three scrolling areas: a row of player cards that centres on the card
 * clicked, a news list that mixes two kinds of rows, and a long wrapped text. The lists create or
 * fill their items through callbacks that receive an index. These callbacks outlive the function,
 * so the sheet keeps the lists and the scope of their handlers. The areas have names by which
 * paths can find them.
 */
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/text/TextField.h"
#include "tools/pilot/gallery/Gallery.h"
#include "ui/cells/ItemCell.h"
#include "ui/list/HDisplayObjectList.h"
#include "ui/list/ListView.h"
#include "ui/tips/SimpleTips.h"

#include <fmt/format.h>

namespace korvale::pilot {
namespace {

struct Headline : BaseView {
    Headline() : BaseView("sheet.headline") {}
};
struct Result : BaseView {
    Result() : BaseView("sheet.widgetRow") {}
};

}  // namespace

// A row of cards, a list with two kinds of rows, and a long text.
void showLists(Sheet& sheet) {
    auto& holder = sheet.add<BaseView>(40, 40, Skin(rt::make<rt::Clip>()));
    holder.content().setName("cards");
    const auto cards = std::make_shared<HDisplayObjectList>(holder.content(), rt::Point{1200, 200});
    cards->look.pageSize = 7;
    const auto& players = PlayerConfig::instance().players();
    // Makes the card for an index on request. The handlers below also read players after this
    // function has returned, so the collection must outlive the cards.
    cards->show(int(players.size()), [&players](int index) {
        auto cell = std::make_shared<ItemCell>();
        cell->show(playerLook(*(players.begin() + index)));
        return cardOf(std::move(cell));
    });
    const auto scope = std::make_shared<rt::Scope>();
    // The handlers refer to the list without owning it. A shared pointer inside them would let the
    // list keep itself alive through its own signals.
    cards->clickItem.connect(*scope, [&list = *cards](int index) { list.centerOnIndex(index); });
    cards->changeItem.connect(
        *scope, [&list = *cards, &players] { SimpleTips::showTips((players.begin() + list.centerIndex())->name); });
    sheet.keep(cards);
    sheet.keep(scope);

    const auto news = std::make_shared<ListView>(rt::Point{500, 400});
    news->view().setName("news");
    news->view().setPosition(40, 290);
    // The division relies on the pattern of four set up below: rows 0 to 3 belong to day 1, and
    // the headline in row 8 says day 3.
    news->registerRow<Headline>(
        "day", [](Headline& row, int index) { row.text("txt").setText(fmt::format("第{}天", index / 4 + 1)); });
    news->registerRow<Result>("match", [](Result& row, int index) {
        row.text("rank").setText(std::to_string(index));
        row.text("name").setText(index % 3 == 0 ? "战平" : "获胜");
        row.part("chosen").setVisible(false);
    });
    std::vector<ListView::Row> rows;
    // Each headline is followed by three results, which makes 100 headlines and 300 results.
    for (int i = 0; i < 400; ++i) rows.push_back(i % 4 == 0 ? ListView::Row{44, "day"} : ListView::Row{76, "match"});
    news->setRows(std::move(rows));
    sheet.ground().add(news->view().shared_from_this());
    sheet.keep(news);

    const auto words = rt::make<rt::TextField>(rt::TextStyle{.size = 20, .colour = 0xF4F7FA}, rt::Point{600, 20});
    words->setWrap(true);
    words->setAutoSize(rt::AutoSize::Left);
    std::string text;
    for (int i = 1; i <= 40; ++i)
        text += fmt::format("{}. 球队每赢下一场比赛，俱乐部都会获得经验和金币，等级越高，能签下的球员越好。\n", i);
    words->setText(text);
    // The view is 10 wider than the text field, so the wrapped lines fit into its width.
    const auto article = std::make_shared<ScrollView>(rt::Point{610, 400});
    article->view().setName("article");
    article->view().setPosition(620, 290);
    article->content().add(words);
    sheet.ground().add(article->view().shared_from_this());
    sheet.keep(article);
}

}  // namespace korvale::pilot
