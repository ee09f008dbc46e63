#pragma once

#include "journey/Diary.h"
#include "journey/Hands.h"

#include <functional>

namespace Corvane
{

// Somebody who plays the whole story as people do, by taps and real battles. Twice a day he takes what is free, spends
// what he has, goes into the dungeons, and fights until he has lost twice in a row or his time is over.
class Traveller : private Hands
{
public:
    struct Habits
    {
        std::string data; // the folder of his saves
        int day = 0;      // on which these were kept
        uint64_t seed = 1;
        bool things = false;  // every other time his diamonds buy things for heroes, not cards
        bool offers = false;  // he takes them all, and watches each film
        double minutes = 20;  // of a visit
        std::string pictures; // a folder for each age's first and last home, the end and faults; none: no pictures
        std::string states;   // a folder for his saves at each age's beginning; none: they are not kept
    };
    explicit Traveller(const Habits& habits) : diary(habits.day), m_Habits(habits), m_Day(habits.day) {}

    void LiveADay();
    static bool HasFinished();

    Diary diary;

private:
    void Visit(double hour);
    void Start(double hour);
    double MinutesPlayed() const;

    // --- what opens by itself
    void Settle();
    bool Close(bool onlyPrizes);
    void TurnPrizes();
    void Open(std::string_view tab);
    bool OpenPage(std::string_view toggle);
    bool TakeForFilm(std::string_view button);

    // --- what he gets, and what he buys for it
    void Count(const std::string& what, const std::function<void()>& take);
    void TakeWhatShines();
    void TakeGifts();
    void TakeOffers();
    void SpendCollections();
    void BuyCards();
    void TrainSkills();
    void CarveRunes();
    void BuyHeroes();
    void DressHero();
    void RaiseIn(const std::string& screen);
    void MoveOn();
    void SpendCoins();
    bool Buy(std::string_view offer);
    bool Evolve();

    // --- battles
    void PlayDungeons();
    void PlayDungeon(const std::string& name, int (*keys)(), int (*films)());
    bool FightStage(bool again);
    void Fight();
    void TakeChoice();
    void Send();
    void Learn(int age, bool hasWon);

    void Picture(const std::string& name) const;
    void KeepState() const;

    struct Memory
    {
        double success, battles;
    };

    const Habits m_Habits;
    int m_Day, m_Frame = 0;
    double m_Began = 0;                    // this visit
    double m_MinutesBefore = 0;            // of all visits before it
    std::vector<std::string> m_Complaints; // of the log, which he has told already
    std::map<std::string, int> m_Guided;
    int m_Purchases = 0, m_LostInARow = 0, m_LostAlone = 0, m_Sent = 0, m_LastLines = 0;
    bool m_IsNewHome = false;
    std::string m_Album; // the home whose fight belongs there
    size_t m_Rule = 0;
    std::map<int, std::vector<Memory>> m_Learnt; // of each age's crowds
    double m_TheirHouse = 1, m_OwnHouse = 1;
};

} // namespace Corvane
