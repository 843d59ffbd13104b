/*
 * Turns the Base64 text of a zone's notice into a GameNoticeInfo, reading the single values first
 * and then one UpdateInfo per entry of "describes".
 */
#include "modules/login/GameNotice.h"

#include "data/Json.h"
#include "runtime/base/Base64.h"

namespace korvale {

GameNoticeInfo GameNoticeInfo::read(std::string_view body) {
    const auto notice = parseJson(rt::fromBase64(body).value_or(""));
    GameNoticeInfo info{jsonInt(jsonMember(notice, "id")),
                        jsonText(jsonMember(notice, "version")),
                        jsonText(jsonMember(notice, "updateUrl")),
                        jsonInt(jsonMember(notice, "updateStatus")),
                        {}};
    const auto& paragraphs = jsonMember(notice, "describes");
    // Without an array of paragraphs the other values are kept, and GameNoticePanel shows its part
    // for empty notices.
    if (!paragraphs.is_array()) return info;
    for (const auto& paragraph : paragraphs)
        info.updateInfos.push_back(
            {jsonText(jsonMember(paragraph, "title")), jsonText(jsonMember(paragraph, "content"))});
    return info;
}

}  // namespace korvale
