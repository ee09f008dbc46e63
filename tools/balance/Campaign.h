#pragma once

#include "Battle.h"

#include <string>
#include <vector>

namespace balance
{

// One battle of somebody who never pays for a building that he can win, and saves for soldiers before all else.
struct CampaignBattle
{
    Setup setup;
    Result result;
    double coins = 0;   // afterwards, before he buys
    int soldiers = 0;   // that he buys then
    std::string bought; // in words
};

struct Campaign
{
    std::vector<CampaignBattle> battles;
    bool finished = false; // the last stage of the last chapter is beaten
};

// From the third building on cards are for sale; these are the totals of somebody who draws what the king pays for.
Setup WithFirstCards(Setup setup);

// Collections of a strength of √(damage × health) × food, which grows by its three parts as players' purses do.
Setup WithCollections(Setup setup, double strength);

// The whole story as a thrifty player fights it.
Campaign PlayCampaign(const Tables& tables, const Setup& collections, uint32_t seed);

} // namespace balance
