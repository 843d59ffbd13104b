#pragma once

#include "runtime/base/Signal.h"

#include <memory>

namespace korvale {

struct Sponsor;

// The panels of a contract with a sponsor: selection of a star, selection of the length, progress.
class DaiYanPanels {
public:
    DaiYanPanels();
    ~DaiYanPanels();

    void choosePlayer(const Sponsor& sponsor);
    void showProgress(const Sponsor& sponsor);

    rt::Signal<> changed;  // a contract was signed or has ended

private:
    class Step;
    class Select;
    class Contract;
    class Progress;
    std::unique_ptr<Select> select_;
    std::unique_ptr<Contract> contract_;
    std::unique_ptr<Progress> progress_;
};

// Returns the elapsed fraction of the contract, 0 to 1.
float elapsedFraction(const Sponsor& sponsor);

}  // namespace korvale
