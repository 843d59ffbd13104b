#pragma once

#include "data/Goods.h"
#include "data/Model.h"

#include <cstdint>
#include <string>
#include <vector>

namespace wire {
class MailInfoMsg;
}

namespace korvale {

struct MailInfo {
    explicit MailInfo(const wire::MailInfoMsg& message);

    std::int32_t id;
    std::string title, content;
    std::int64_t date;  // when it was sent, server time
    bool isRead;        // also: its goods are taken
    std::vector<GoodsInfo> items;

    bool hasGoodsToTake() const { return !isRead && !items.empty(); }
};

// The mailbox. Its list comes when the player first opens it; until then only new mail counts.
class MailData : public Model<MailData> {
public:
    MailData();

    bool isLoaded() const { return loaded_; }
    const std::vector<MailInfo>& mails() const { return mails_; }  // the newest first
    std::int32_t unread = 0;                                       // told at log-in; pushed mail adds to it

    std::vector<std::int32_t> readMailIds() const;
    std::vector<std::int32_t> takeableMailIds() const;

    void requestUnreadCount(Done done = {});
    void requestMails(Done done = {});
    void confirm(std::int32_t id, Done done = {});  // reads a mail and takes its goods

    // All mails of a kind as they are now; what arrives meanwhile is left alone.
    void takeAllGoods(Done done = {});
    void removeReadMails(Done done = {});

private:
    void markRead(const std::vector<std::int32_t>& ids);

    std::vector<MailInfo> mails_;
    bool loaded_ = false;
};

}  // namespace korvale
