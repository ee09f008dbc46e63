#pragma once

#include "engine/scene/SceneObject.h"

namespace engine
{

// A row of picture, name and value: `ReadingRow: {}`. It begins on the side where people begin to read: in a language
// that reads from right to left its children change sides, and their texts with them. `arrow: Way` names one that
// turns.
class ReadingRow : public Component
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    Ref<SceneObject> m_Arrow;
};

} // namespace engine
