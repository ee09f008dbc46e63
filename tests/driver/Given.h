#pragma once

class Driver;

// What a player has when a play or a test begins. It goes into the store through the store's own operations, before the
// first screen looks at it.
class Given
{
public:
    explicit Given(Driver& driver); // the start goes on until the tables are there

    static int LastChapter(); // where the story ends

    void Stage(int chapter, int building) const; // the enemy's furthest, and the one that is shown
    void Camp(int chapter, int building) const;  // the player's own
    void Card(int id, int copies) const;
    void Bottles(int count) const; // blue ones, for skills
    void Skill(int id, int copies) const;
    void SkillSlot(int slot, int id) const;      // 0 to 2, of the group for main levels
    void RedBottles(int count) const;
    void Trophies(int count) const; // of this week
    void Rune(int id, int level) const;
    void Hero(int id, int star, int slot) const; // 3 to 5 stars; slot 1 to 3, or 0 for one who stays at home
};
