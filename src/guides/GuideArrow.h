#pragma once

#include "engine/ui/Canvas.h"

namespace Corvane
{

// The arrow that points at a control. There are a few of them, lent by CommonItemComponent.
class GuideArrow : public engine::Component
{
public:
    // How high it hangs so that what it points at can be read, in the target's own space.
    static float Above(const engine::SceneObject& target);
    static float Below(const engine::SceneObject& target); // where something stands above it that has to be read

    void Init(engine::SceneObject& parent, float x, float y, float scaleY, int sortOrder);
    void PointFromRight(const engine::SceneObject& target); // where that is so on both sides
    void Reset();                                           // hides it

    // Not through a screen that opens above what it points at.
    void HideWhileCovered();

    uint32_t Loan() const { return m_Loan; }

    void Describe(engine::Fields& f) override;

private:
    engine::Routine FollowCover();

    engine::Ref<engine::Canvas> canvase;
    uint32_t m_Loan = 0; // counts its users
};

// What the one who showed an arrow keeps. An arrow that was hidden may be lent to somebody else, and is then not his.
class GuideArrowLoan
{
public:
    GuideArrowLoan() = default;
    explicit GuideArrowLoan(GuideArrow& arrow) : m_Arrow(&arrow), m_Loan(arrow.Loan()) {}

    GuideArrow* Get() const { return m_Arrow && m_Arrow->Loan() == m_Loan ? m_Arrow.Get() : nullptr; }
    bool IsShown() const { return Get() && Get()->Object().IsActiveSelf(); }

    // Whether there was one to hide.
    bool Reset();

private:
    engine::Ref<GuideArrow> m_Arrow;
    uint32_t m_Loan = 0;
};

} // namespace Corvane
