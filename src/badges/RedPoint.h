#pragma once

#include "badges/RedPointId.h"
#include "engine/ui/Image.h"

namespace Corvane
{

// Shows the picture of a badge while something waits behind its button:
//
//   Badge: { components: { FirstLevelRedPoint: { redPointId: WheelSpin, IsIndependent: true } } }
//
// An independent one shows its own state, any other whether one of its children is due.
class FirstLevelRedPoint : public engine::Component
{
public:
    void SetRedPointVisible(int visible);

    void Describe(engine::Fields& f) override;
    void OnStarted() override;

protected:
    void Show(bool visible);

    RedPointId redPointId{};
    bool IsIndependent = false;

private:
    void Update();

    engine::Ref<engine::Image> redPointImage; // its own object's, unless the template names another
};

// The badge of a page inside a tab. It begins with its own state, whether or not it is independent.
class SecondLevelRedPoint : public FirstLevelRedPoint
{
public:
    SecondLevelRedPoint() { IsIndependent = true; }

    void OnStarted() override;
};

} // namespace Corvane
