#pragma once

#include <string>

#include "driver/Driver.h"

// A script that plays the game: one step a line, `#` starts a comment. `corvane-play --help` lists the steps.
class Play
{
public:
    explicit Play(const std::string& file);

    static std::string Help();

    // What the game must be started with.
    const std::vector<int>& Open() const { return m_Open; }
    bool IsNewcomer() const { return m_IsNewcomer; }
    bool HasCloud() const { return m_HasCloud; }

    // What a play with the line `cloud` has of its server.
    class Backend
    {
    public:
        virtual ~Backend() = default;
        virtual std::string Address() const = 0;
        virtual void SetLine(const std::string& state) = 0;
        virtual void SetTime(double utc) = 0;
    };

    struct Result
    {
        std::string failure; // "line N: why"; empty when all went well
        int restartAt = 0;   // the line with which a new process goes on; 0 at the end
        std::string device;  // on which it does; empty for the same
    };
    Result Run(Driver& driver, Backend* cloud, int fromLine) const;

private:
    std::vector<std::string> m_Lines;
    std::vector<int> m_Open;
    bool m_IsNewcomer = false, m_HasCloud = false;
};
