/*
 * Fetches the segments of a match in order with one request at a time: each file that setRawData
 * accepts leads to the request for the next, and a failed one is repeated after a pause until the
 * attempts run out.
 */
#include "modules/match/SegmentDownloader.h"

#include "runtime/base/Log.h"
#include "runtime/net/UrlLoader.h"

#include <exception>
#include <string>

namespace korvale {
namespace {

constexpr rt::Millis idleTimeout{8000}, segmentRetryDelay{500};

// An exception from setRawData becomes an error text, so unusable data is retried like a failed
// request; an empty text means success.
std::string take(MatchSegment& segment, rt::UrlResult& file) {
    if (!file) return file.error;
    try {
        segment.setRawData({file.data.begin(), file.data.end()});
        return "";
    } catch (const std::exception& fault) {
        return fault.what();
    }
}

}  // namespace

void SegmentDownloader::loadNext() {
    if (nextIndex_ >= match_.segments.size()) return;
    MatchSegment& segment = *match_.segments[nextIndex_];
    const auto arrived = [this, &segment](rt::UrlResult& file) {
        const std::string error = take(segment, file);
        if (error.empty()) {
            ++nextIndex_;
            // Failures are counted per segment: the first two are each followed by a retry, the
            // third gives up.
            attempts_ = 0;
            loadNext();
            loaded.emit();
        } else if (++attempts_ < maxAttempts) {
            rt::frames().after(scope_, segmentRetryDelay, [this] { loadNext(); });
        } else {
            rt::logWarning("a match segment could not be loaded: {}", error);
            failed_ = true;
            failed.emit();
        }
    };
    rt::UrlLoader::current().load(scope_, segment.url, arrived, {.idleTimeout = idleTimeout});
}

}  // namespace korvale
