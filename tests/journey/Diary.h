#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

namespace Corvane
{

// What a traveller tells of his days: a line for each battle and each thing that is new, one in the evening, and at the
// end a table of all stages.
class Diary
{
public:
    struct Battle
    {
        int stage, home; // chapter × 100 + building
        int soldiers;
        std::string_view rule;
        bool won;
        double seconds, theirHouse;
    };

    void BeginDay(int day);
    void Note(const std::string& what) const;
    void Fault(const std::string& what);
    void Write(const Battle& battle);
    void WriteDungeon(bool won) { ++(won ? m_DungeonsWon : m_DungeonsLost); }
    void CountDiamonds(const std::string& from, double diamonds) { m_Diamonds[from] += diamonds; }
    void LookForNews(); // screens that he sees for the first time, and features that open
    void EndDay(double minutes);
    std::string Table() const;

    std::vector<std::string> faults;

private:
    struct Stage
    {
        int day = 0, lost = 0, lostAlone = 0; // on which it fell; with all soldiers, and before they were bought
        double strength = 0;
    };

    int m_Day = 0, m_Won = 0, m_Lost = 0, m_DungeonsWon = 0, m_DungeonsLost = 0;
    std::map<int, Stage> m_Stages;
    std::map<std::string, double> m_Diamonds;
    std::set<std::string> m_Known;
};

} // namespace Corvane
