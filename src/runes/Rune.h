#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "runes/RuneShop.h"

namespace Corvane
{

// A rune as it lies in the tree and on its own screen. While it is closed a lock lies on it.
class Rune : public engine::Component
{
public:
    void Show(const RuneBO& rune);
    void UpgradeButtonCallBack(); // opens its screen

    bool IsOpen() const;

    void Describe(engine::Fields& f) override;

private:
    int id = 0;
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> levelBarText, gain;
    engine::Ref<engine::SceneObject> unopen;
};

} // namespace Corvane
