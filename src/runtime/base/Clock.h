#pragma once

#include <chrono>
#include <cstdint>
#include <ctime>

namespace rt {

using Millis = std::chrono::milliseconds;
using Seconds = std::chrono::duration<double>;
using Nanos = std::chrono::nanoseconds;

// The client's time source. Tests and the pilot use a clock that they advance themselves.
class Clock {
public:
    virtual ~Clock() = default;
    virtual Nanos now() const = 0;                                   // since the start; never runs backwards
    virtual std::chrono::system_clock::time_point wall() const = 0;  // the device's date and time
    std::int64_t millis() const { return std::chrono::duration_cast<Millis>(now()).count(); }
    std::int64_t wallMillis() const { return std::chrono::duration_cast<Millis>(wall().time_since_epoch()).count(); }
};

class SystemClock final : public Clock {
public:
    Nanos now() const override { return uptime() - start_; }
    std::chrono::system_clock::time_point wall() const override { return std::chrono::system_clock::now(); }

private:
    // Includes the time that the device was suspended. On Linux and Android, steady_clock stops meanwhile.
    static Nanos uptime() {
#ifdef CLOCK_BOOTTIME
        std::timespec time{};
        clock_gettime(CLOCK_BOOTTIME, &time);
        return std::chrono::seconds(time.tv_sec) + Nanos(time.tv_nsec);
#else
        return std::chrono::steady_clock::now().time_since_epoch();
#endif
    }

    Nanos start_ = uptime();
};

class ManualClock final : public Clock {
public:
    explicit ManualClock(std::chrono::system_clock::time_point wallStart = std::chrono::system_clock::now())
        : wallStart_(wallStart) {}
    Nanos now() const override { return now_; }
    std::chrono::system_clock::time_point wall() const override {
        return wallStart_ + std::chrono::duration_cast<std::chrono::system_clock::duration>(now_);
    }
    void advance(Nanos by) { now_ += by; }
    void setWall(std::chrono::system_clock::time_point wall) { wallStart_ += wall - this->wall(); }

private:
    std::chrono::system_clock::time_point wallStart_;
    Nanos now_{0};
};

}  // namespace rt
