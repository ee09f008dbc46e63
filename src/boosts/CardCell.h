#pragma once

#include "engine/anim/Skeleton.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <string>

namespace Corvane
{

// A cell of a collection whose things grow by copies: its picture, its level, and the copies on the way to the next
// one.
class CardCell : public engine::Component
{
public:
    void ShowNewMark(bool shown);

    void Describe(engine::Fields& f) override;

protected:
    void ShowLevel(int level, int copies, int needed);
    void ShowLastLevel(int level); // which takes no more copies
    void PlayLevelUp(const std::string& animation);

    engine::Ref<engine::Image> icon, color;

private:
    void ShowBar(const std::string& text, float filled, bool canRise);

    engine::Ref<engine::Image> levelBar, levelUp;
    engine::Ref<engine::Text> levelText, levelBarText;
    engine::Ref<engine::SceneObject> firstGet;
    engine::Ref<engine::Skeleton> levelUpSkeleton;
};

} // namespace Corvane
