/*
 * Sends the request and reduces its result to a failure flag and a text.
 */
#include "data/device/HttpRequest.h"

#include "runtime/net/UrlLoader.h"

namespace korvale {

void HttpRequest::load(rt::Scope& scope, Callback callback) const {
    std::string address = url_;
    // With the data "b=2", "/x" becomes "/x?b=2" and "/x?a=1" becomes "/x?a=1&b=2".
    if (!data_.empty()) address += (url_.find('?') == url_.npos ? '?' : '&') + data_;
    rt::UrlLoader::current().load(scope, address, [callback = std::move(callback)](rt::UrlResult& result) {
        if (callback) callback(!result, result ? std::string(result.text()) : "");
    });
}

}  // namespace korvale
