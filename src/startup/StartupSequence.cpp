/*
 * Runs the steps in order: go() starts the current one, and its answer leads to end(), which goes
 * on to the next or, after an error, leaves current_ where it is for a repeat.
 */
#include "startup/StartupSequence.h"

#include "runtime/base/Log.h"

namespace korvale {

void StartupSequence::go() {
    if (current_ == steps_.size()) return finished.emit();
    const StartupStep& step = steps_[current_];
    begun.emit(step, double(current_) / double(steps_.size()));
    attempt_ = std::make_shared<int>();
    // The weak pointer expires when end() has taken an answer or go() has begun a new attempt, so
    // late and second answers do nothing.
    const StartupStep::Done done = [this, attempt = std::weak_ptr(attempt_)](const std::string& error) {
        if (!attempt.expired()) end(error);
    };
    try {
        step.run(done);
    } catch (const std::exception& e) {
        done(std::string("exception: ") + e.what());
    }
}

void StartupSequence::end(const std::string& error) {
    attempt_.reset();
    const StartupStep& step = steps_[current_];
    if (!error.empty()) {
        rt::logWarning("{}: {}", step.failure, error);
        return failed.emit(step, error);
    }
    ++current_;
    go();
}

}  // namespace korvale
