#pragma once

#include "engine/draw/DrawList.h"
#include "engine/draw/Layer.h"
#include "engine/scene/Component.h"

#include <span>
#include <string>

namespace engine
{

// A component that can be seen. Below a screen canvas the order of the tree decides; in the world layer and depth do.
class Drawable : public Component
{
public:
    virtual void Draw(DrawList& list) = 0;

    Layer GetLayer() const { return m_Layer; }
    void SetLayer(Layer layer) { m_Layer = layer; }

    // All that can be seen, in the order in which they were enabled, with gaps.
    static std::span<Drawable* const> Visible();

    // Derived classes that override these call them first.
    void OnEnabled() override;
    void OnDisabled() override;

protected:
    void DescribeLayer(Fields& f); // `layer: Units`

    Layer m_Layer = Layer::Effects;

private:
    int m_Place = -1; // in the list of visible things
};

} // namespace engine
