/*
 * Announces made-up gains through ObtainNotifier and leaves it to the listeners to show them, so
 * the pages don't use their sheet.
 */
#include "data/Notifiers.h"
#include "data/bags/Gains.h"
#include "tools/pilot/gallery/Gallery.h"

namespace korvale::pilot {
namespace {
void give(const std::vector<std::pair<std::int32_t, std::uint32_t>>& goods) {
    Obtained obtained;
    for (const auto& [id, count] : goods) obtained.goods.emplace_back(id, count);
    ObtainNotifier::e().onObtain.emit(obtained);
}
}  // namespace

void showRewards(Sheet&) {
    give({{9000002, 20000}, {2000057, 12}, {39900105, 8}, {2000003, 5}, {2000004, 3}});
}

void showOneReward(Sheet&) {
    give({{9000002, 20000}});
}

void showManyRewards(Sheet&) {
    std::vector<std::pair<std::int32_t, std::uint32_t>> goods{{39900001, 20}};
    // Adds the ids 2000001 to 2000011 in the quantities 1 to 11, twelve goods with the first.
    for (int i = 1; i < 12; ++i) goods.emplace_back(2000000 + i, i);
    give(goods);
}

}  // namespace korvale::pilot
