#pragma once

#include "runtime/base/Current.h"

#include <nlohmann/json_fwd.hpp>

#include <list>
#include <string>

namespace korvale {

// Reports purchases to the game's payment server, in channels whose platform doesn't. A purchase is stored on the
// device until the server has accepted or refused it. Its report is repeated with growing pauses, and after a restart
// from the next log-in on. The server recognises repeated reports by their id.
class PurchaseReports : public rt::Current<PurchaseReports> {
public:
    PurchaseReports();
    ~PurchaseReports();
    static PurchaseReports& instance() { return current(); }

    // `data`: the platform's report on the purchase, as JSON text.
    void add(const std::string& data);
    // Continues the reports of earlier runs.
    void resume();

private:
    struct Report;

    void store(Report& report);  // unless it is already stored
    void send(Report& report);
    void onAnswer(Report& report, bool failed, const std::string& answer);

    std::list<Report> reports_;
};

}  // namespace korvale
