#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <array>
#include <string>

namespace Corvane
{

// One player on a board. The first three stand out by size, colour and a cup or medal.
class RankingInformationForm : public engine::Component
{
public:
    struct Place
    {
        size_t index; // from the top
        int rank;
        std::string name, score;
        std::string reward; // where the row has room for one
    };
    using Icons = std::array<const char*, 3>;
    static constexpr Icons Cups{"goldcup", "Silvercup", "Coppercup"}, Medals{"medal1", "medal2", "medal3"};

    void Show(const Place& place, const Icons& icons);

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Text> rankingNum, playerName, playerLevel, rewardNum;
    engine::Ref<engine::Image> Back, pattern, cup;
};

} // namespace Corvane
