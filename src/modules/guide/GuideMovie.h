#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/Clip.h"

#include <functional>
#include <memory>
#include <string>

namespace korvale {

// A movie of the guide, from a bundle of its name, over everything else. A button "mcEnter" ends it where it has one,
// else any tap; also the last frame of "story", where it has that. One that can't be had is over at once.
class GuideMovie {
public:
    ~GuideMovie() { remove(); }

    void show(const std::string& name, std::function<void()> done);
    void remove();  // without a word

private:
    void play(const std::string& name);
    void end();

    std::shared_ptr<rt::Clip> movie_;
    std::function<void()> done_;
    rt::Scope scope_;
};

}  // namespace korvale
