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

// Loads what a match is played with, one file after the other, and keeps it under its key until it is disposed of.
class TextureBytesLoader {
public:
    using Done = std::function<void(const std::string& error)>;  // empty when all is there
    using Progress = std::function<void(double share)>;

    explicit TextureBytesLoader(Done done = {}, Progress progress = {})
        : done_(std::move(done)), progress_(std::move(progress)) {}
    ~TextureBytesLoader() { dispose(); }

    // A key that is queued already keeps its file.
    void addModel(const std::string& key, std::string_view path) { add(key, path, &readModel); }
    void addImage(const std::string& key, std::string_view path) { add(key, path, &readImage); }
    void addBundle(const std::string& key, std::string_view path) { add(key, path, &readBundle); }
    // Skips what is there. After a failure it can be called again.
    void startLoading();
    std::size_t count() const { return queue_.size(); }
    std::size_t loadedCount() const { return loadedCount_; }

    // Null for what isn't loaded or is of another kind.
    const rt::Data* model(std::string_view key) const { return find<rt::Data>(key); }
    rt::ImagePtr image(std::string_view key) const;
    std::shared_ptr<const rt::Bundle> bundle(std::string_view key) const;

    void disposeItem(const std::string& key);  // it can be queued and loaded again
    void dispose();                            // of all; the queue stays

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
    std::jthread unpacking_;
};

}  // namespace korvale
