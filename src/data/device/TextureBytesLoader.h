#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/Image.h"
#include "runtime/files/Folder.h"

#include <functional>
#include <future>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <thread>
#include <variant>
#include <vector>

namespace rt {
class Bundle;
}

namespace korvale {

// Loads the files of a match one after the other, and keeps them by key until they are disposed of.
class TextureBytesLoader {
public:
    using Done = std::function<void(const std::string& error)>;  // empty on success
    using Progress = std::function<void(double fraction)>;

    explicit TextureBytesLoader(Done done = {}, Progress progress = {})
        : done_(std::move(done)), progress_(std::move(progress)) {}
    ~TextureBytesLoader() { dispose(); }

    // Do nothing if the key is queued already.
    void addModel(const std::string& key, std::string_view path) { add(key, path, &readModel); }
    void addImage(const std::string& key, std::string_view path) { add(key, path, &readImage); }
    void addBundle(const std::string& key, std::string_view path) { add(key, path, &readBundle); }
    // Skips loaded files. Can be called again after a failure.
    void startLoading();
    std::size_t count() const { return queue_.size(); }
    std::size_t loadedCount() const { return loadedCount_; }

    // Return null if the file isn't loaded, or is of another kind.
    const rt::Data* model(std::string_view key) const { return find<rt::Data>(key); }
    rt::ImagePtr image(std::string_view key) const;
    std::shared_ptr<const rt::Bundle> bundle(std::string_view key) const;

    void disposeItem(const std::string& key);  // also removes the key from the queue
    void dispose();                            // releases all files, but keeps the queue

private:
    using BundlePtr = std::shared_ptr<const rt::Bundle>;
    using Resource = std::variant<rt::Data, rt::ImagePtr, BundlePtr>;
    using Reader = Resource(const std::string& path, rt::Data& file);
    struct Item {
        std::string key, path;
        Reader* read;
    };

    static Reader readModel, readImage, readBundle;
    void add(const std::string& key, std::string_view path, Reader* read);
    void loadNext();
    void take(const Item& item, std::future<Resource> resource);
    void fail(const Item& item, const std::string& error);
    template <class T>
    const T* find(std::string_view key) const {
        const auto at = resources_.find(key);
        return at == resources_.end() ? nullptr : std::get_if<T>(&at->second);
    }

    Done done_;
    Progress progress_;
    std::vector<Item> queue_;
    std::size_t loadedCount_ = 0;
    std::map<std::string, Resource, std::less<>> resources_;
    rt::Scope scope_;
    std::jthread decoding_;
};

}  // namespace korvale
