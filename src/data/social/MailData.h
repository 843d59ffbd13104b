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
    std::int64_t date;  // server time of sending
    bool isRead;        // also means that its goods were taken
    std::vector<GoodsInfo> items;

    bool hasGoodsToTake() const { return !isRead && !items.empty(); }
};

// The mailbox. The list is loaded when the player first opens it; until then, only unread mails are counted.
class MailData : public Model<MailData> {
public:
    MailData();

    bool isLoaded() const { return loaded_; }
    const std::vector<MailInfo>& mails() const { return mails_; }  // the newest first
    std::int32_t unread = 0;                                       // number at log-in, increased by new mail

    std::vector<std::int32_t> readMailIds() const;
    std::vector<std::int32_t> takeableMailIds() const;

    void requestUnreadCount(Done done = {});
    void requestMails(Done done = {});
    void confirm(std::int32_t id, Done done = {});  // marks a mail as read and takes its goods

    // Send the ids of the mails currently listed, so that newly arriving ones stay untouched.
    void takeAllGoods(Done done = {});
    void removeReadMails(Done done = {});

private:
    void markRead(const std::vector<std::int32_t>& ids);

    std::vector<MailInfo> mails_;
    bool loaded_ = false;
};

}  // namespace korvale
