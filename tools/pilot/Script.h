#pragma once

#include <istream>
#include <string>
#include <string_view>
#include <vector>

namespace korvale::pilot {

// A line of a script: a command and its arguments.
struct ScriptLine {
    int number = 0;
    std::string text;
    std::string command;
};

// Skips empty lines and comments, which begin with "#".
std::vector<ScriptLine> readScript(std::istream& script);

// Reads the arguments of a line in order. Arguments with blanks are quoted.
class Arguments {
public:
    explicit Arguments(std::string_view text);

    std::string next(std::string_view what);  // throws "WHAT is missing"
    double number(std::string_view what);
    double number(std::string_view what, double otherwise) { return left_.empty() ? otherwise : number(what); }
    std::string path();  // an optional path before a number; may return an empty text
    std::string rest();  // the rest of the line; quotation marks preserve blanks at its ends
    bool empty() const { return left_.empty(); }

private:
    std::string_view left_;
};

// Whether the text matches the pattern, in which "*" stands for any characters.
bool matchesWildcard(std::string_view text, std::string_view pattern);

}  // namespace korvale::pilot
