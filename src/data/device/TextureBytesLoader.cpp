/*
 * Works through queue_ one file at a time: loadNext() reads a file, its Reader decodes it on a
 * background thread, and take() stores the result and moves on. loadedCount_ is both the number of
 * finished items and the index of the next one, so the items before it are the loaded ones. The
 * first failure stops the run, but what was loaded stays in resources_ for the next
 * startLoading().
 */
#include "data/device/TextureBytesLoader.h"

#include "data/device/ResPathUtil.h"
#include "runtime/Background.h"
#include "runtime/net/UrlLoader.h"
#include "runtime/skin/Library.h"

#include <algorithm>

namespace korvale {
namespace {
constexpr rt::Millis progressPause{50};  // between two files, so that the progress is drawn
}

TextureBytesLoader::Resource TextureBytesLoader::readModel(const std::string&, rt::Data& file) {
    return std::move(file);
}

TextureBytesLoader::Resource TextureBytesLoader::readImage(const std::string&, rt::Data& file) {
    return rt::Image::decode(file);
}

TextureBytesLoader::Resource TextureBytesLoader::readBundle(const std::string& path, rt::Data& file) {
    return std::make_shared<const rt::Bundle>(path, std::move(file));
}

void TextureBytesLoader::add(const std::string& key, std::string_view path, Reader* read) {
    const bool queued = std::any_of(queue_.begin(), queue_.end(), [&](const Item& item) { return item.key == key; });
    // The cached copy or the package is chosen now, not when the file is read.
    if (!queued) queue_.push_back({key, ResPathUtil::instance().resolve(path), read});
}

void TextureBytesLoader::startLoading() {
    // Ends what an earlier run still has pending, so that two runs don't both advance
    // loadedCount_.
    scope_.end();
    loadedCount_ = 0;
    loadNext();
}

void TextureBytesLoader::loadNext() {
    while (loadedCount_ < count() && resources_.contains(queue_[loadedCount_].key)) ++loadedCount_;
    // Also true for an empty queue, which therefore reports success at once.
    if (loadedCount_ == count()) {
        if (done_) done_("");
        return;
    }
    const Item& item = queue_[loadedCount_];
    // The callbacks hold a copy of the item, because the queue may grow or shrink in the meantime
    // and leave the reference invalid.
    rt::UrlLoader::current().load(scope_, item.path, [this, item](rt::UrlResult& result) {
        if (!result) return fail(item, result.error);
        decoding_ =
            rt::runInBackground([item, file = std::move(result.data)]() mutable { return item.read(item.path, file); },
                                rt::bound(scope_, [this, item](auto resource) { take(item, std::move(resource)); }));
    });
}

void TextureBytesLoader::take(const Item& item, std::future<Resource> resource) {
    try {
        // get() rethrows an error of the decoding before anything is stored.
        const auto [at, fresh] = resources_.emplace(item.key, resource.get());
        if (const auto* bundle = std::get_if<BundlePtr>(&at->second)) rt::library().add(*bundle);
    } catch (const std::exception& e) {
        return fail(item, e.what());
    }
    ++loadedCount_;
    if (!progress_) return loadNext();
    // Files skipped by loadNext() count as well: if the first of four was already there, the next
    // one reports 2 / 4 = 0.5.
    progress_(double(loadedCount_) / double(count()));
    rt::frames().after(scope_, progressPause, [this] { loadNext(); });
}

void TextureBytesLoader::fail(const Item& item, const std::string& error) {
    if (done_) done_(item.key + ": " + error);
}

rt::ImagePtr TextureBytesLoader::image(std::string_view key) const {
    const auto* image = find<rt::ImagePtr>(key);
    return image ? *image : nullptr;
}

std::shared_ptr<const rt::Bundle> TextureBytesLoader::bundle(std::string_view key) const {
    const auto* bundle = find<BundlePtr>(key);
    return bundle ? *bundle : nullptr;
}

void TextureBytesLoader::disposeItem(const std::string& key) {
    if (!resources_.contains(key)) return;
    if (const auto held = bundle(key)) rt::library().unload(held);
    resources_.erase(key);
    const auto at = std::find_if(queue_.begin(), queue_.end(), [&](const Item& item) { return item.key == key; });
    if (at == queue_.end()) return;
    // Keeps the index on the same next item: with three of four loaded, removing the second moves
    // the fourth to index 2, and the count drops from 3 to 2.
    if (std::size_t(at - queue_.begin()) < loadedCount_) --loadedCount_;
    queue_.erase(at);
}

void TextureBytesLoader::dispose() {
    // Comes first, so that a running load can't add a resource after the release.
    scope_.end();
    for (const auto& [key, resource] : resources_)
        if (const auto* held = std::get_if<BundlePtr>(&resource)) rt::library().unload(*held);
    resources_.clear();
    loadedCount_ = 0;
}

}  // namespace korvale
