#pragma once

#include <istream>
#include <string>
#include <string_view>
#include <vector>

namespace korvale::pilot {

// A line of a script: a command and what it is given.
struct ScriptLine {
    int number = 0;
    std::string text;
    std::string command;
};

// Lines that say something; "#" begins a remark.
std::vector<ScriptLine> readScript(std::istream& script);

// Takes a line's words one after the other. Words with blanks stand in quotation marks.
class Arguments {
public:
    explicit Arguments(std::string_view text);

    std::string next(std::string_view what);  // throws "WHAT is missing"
    double number(std::string_view what);
    double number(std::string_view what, double otherwise) { return left_.empty() ? otherwise : number(what); }
    std::string path();  // that may be left out before a number; empty then
    std::string rest();  // all that is left, as it stands; quotation marks about it keep blanks at its ends
    bool empty() const { return left_.empty(); }

private:
    std::string_view left_;
};

// Whether a text is as the pattern says, in which "*" stands for any run of letters.
bool matchesWildcard(std::string_view text, std::string_view pattern);

}  // namespace korvale::pilot
