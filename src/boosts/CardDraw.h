#pragma once

#include "boosts/CardColor.h"
#include "boosts/Chance.h"
#include "engine/base/EnumNames.h"

#include <array>
#include <vector>

// Which card comes next, as a rule of copies, odds and chance.
namespace Corvane
{

// The odds of a draw level in percent.
struct CardBuyLevel
{
    int BuyLevel = 1;
    float Gray = 0, Blue = 0, Purple = 0, Orange = 0;
};

using CardsByColor = std::array<std::vector<int>, engine::EnumNames::Count<CardColor>()>; // their ids

// What the player owns when a batch begins. It decides all draws of the batch.
struct CardsBefore
{
    int Copies = 0; // of all cards, free ones too
    CardsByColor Owned;
};

// Answers with a card of the catalogue, which must not be empty.
int DrawCard(const CardsByColor& catalogue, const CardsBefore& before, const CardBuyLevel& odds, const Chance& chance);

// Whether the odds decide at all: they don't before a new player has some copies of his first cards.
bool IsDrawnByOdds(const CardsBefore& before, int buyLevel);

// The colour that a number from 0 to 100 stands for, by the upper ends of the first three.
CardColor GetCardColorByProbability(float number, float gray, float blue, float purple);

} // namespace Corvane
