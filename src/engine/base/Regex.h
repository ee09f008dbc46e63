#pragma once

#include <regex.h>
#include <string>

namespace engine
{

// An extended regular expression. <regex> would take the compiler some seconds in each file that uses it.
class Regex
{
public:
    explicit Regex(const char* expression, bool anyCase = false);
    ~Regex() { regfree(&m_Expression); }
    Regex(const Regex&) = delete;
    Regex& operator=(const Regex&) = delete;

    bool IsIn(const std::string& text) const;

    // The text with something before and after each match.
    std::string Wrap(const std::string& text, const std::string& before, const std::string& after) const;

private:
    regex_t m_Expression;
};

} // namespace engine
