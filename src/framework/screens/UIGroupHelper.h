#pragma once

#include "engine/scene/Component.h"

namespace framework
{

// Sits on the object of a group of screens and gives it its place among the groups.
class UIGroupHelper : public engine::Component
{
public:
    virtual void SetDepth(int depth) = 0;
};

} // namespace framework
