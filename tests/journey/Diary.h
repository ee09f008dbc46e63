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
        double seconds, theirHouse, ownHouse;
        double minutes; // that he has played when it is over
    };

    explicit Diary(int day) : m_Before(day), m_DayOfLastFall(day) {}

    void BeginDay(int day);
    void Note(const std::string& what) const;
    void Fault(const std::string& what);
    void Write(const Battle& battle);
    void WriteDungeon(bool won) { ++(won ? m_DungeonsWon : m_DungeonsLost); }
    void CountDiamonds(const std::string& from, double diamonds) { m_Diamonds[from] += diamonds; }
    void LookForNews(); // screens that he sees for the first time, and features that open
    void EndDay(double minutes);
    std::string Table() const;
    std::string Summary() const; // how the story feels, in figures

    std::vector<std::string> faults;

private:
    struct Stage
    {
        int day = 0, home = 0, days = 0; // on which it fell, from which home, and how long he stood there
        int lost = 0, lostAlone = 0;     // with all soldiers, and before they were bought
        double strength = 0;

        int Lost() const { return lost + lostAlone; }
    };

    std::string FirstEvening() const;

    int m_Day = 0, m_Won = 0, m_Lost = 0, m_DungeonsWon = 0, m_DungeonsLost = 0;
    std::map<int, Stage> m_Stages;
    std::vector<Battle> m_Battles;
    const int m_Before; // days that somebody else has written down
    int m_DayOfLastFall;
    std::set<int> m_DaysWithVictory;
    std::map<std::string, double> m_Diamonds;
    std::set<std::string> m_Known;
};

} // namespace Corvane
