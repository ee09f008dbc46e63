#pragma once

#include "engine/ui/Canvas.h"
#include "framework/screens/UIGroupHelper.h"

namespace Corvane
{

// Gives each group of screens its own band of sorting orders.
class UGuiGroupHelper : public framework::UIGroupHelper
{
public:
    static constexpr int DepthFactor = 10000;

    void SetDepth(int depth) override;
    void OnCreated() override;
    void OnStarted() override;

private:
    int m_Depth = 0;
    engine::Ref<engine::Canvas> m_CachedCanvas;
};

} // namespace Corvane
