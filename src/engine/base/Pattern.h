#pragma once

#include <regex.h>
#include <string>

namespace engine
{

// An extended regular expression. <regex> would take the compiler some seconds in each file that uses it.
class Pattern
{
public:
    explicit Pattern(const char* expression, bool anyCase = false);
    ~Pattern() { regfree(&m_Expression); }
    Pattern(const Pattern&) = delete;
    Pattern& operator=(const Pattern&) = delete;

    bool IsIn(const std::string& text) const;

    // The text with something before and after each match.
    std::string Wrap(const std::string& text, const std::string& before, const std::string& after) const;

private:
    regex_t m_Expression;
};

} // namespace engine
