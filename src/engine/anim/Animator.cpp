/*
 * Turns the state of a unit into weighted moments of clips and gives them to the skeleton beside
 * it. In each frame Step moves the clocks on and Evaluate poses: Collect supplies the moments of
 * the present state, and those frozen in m_Before are mixed in while a change runs. Play merely
 * swaps state and clip, so its effect shows with the next Evaluate. Rebind has to find a skeleton
 * with a figure first; until then m_Clip is null and nothing is posed.
 */
#include "engine/anim/Animator.h"

#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

namespace engine
{

REGISTER_COMPONENT(Animator);

namespace
{

constexpr float ChangeTime = 0.1f;  // from one state to the next
constexpr float SettleTime = 0.12f; // from walking to standing
constexpr float ThrownSpeed = 6;    // whoever is faster is pushed and does not walk

} // namespace

void Animator::Describe(Fields& f)
{
    f("unscaled", m_Unscaled);
}

void Animator::OnEnabled()
{
    Rebind();
}

void Animator::Rebind()
{
    m_Skeleton = Object().Get<Skeleton>();
    m_CanHit = false;
    m_PlaceKnown = false;
    m_Walking = 0;
    m_State.clear();
    // Without a clip the next Play starts at full share, so nothing of an earlier figure is
    // blended in.
    m_Clip = nullptr;
    if (!m_Skeleton || !m_Skeleton->Figure())
        return;
    m_Idle = m_Skeleton->Figure()->FindClip("idle");
    SetPhase(m_Number);
    if (!Play("initial"))
        Play("walk");
    Evaluate();
}

void Animator::SetPhase(int number)
{
    m_Number = number;
    // Spreads neighbours over two seconds: number 1 starts at 1.238, 2 at 0.476, 3 at 1.714.
    m_Breath = m_Steps = static_cast<float>(number * 619 % 1000) / 500;
}

bool Animator::Play(std::string_view state)
{
    if (state == "Initial")
        state = "initial";
    const SkeletonClip* clip = m_Skeleton && m_Skeleton->Figure() ? m_Skeleton->Figure()->FindClip(state) : nullptr;
    if (!clip)
        return false;
    if (!m_Clip)
        m_Change = 1;
    else if (m_Change > 0) { // of several changes in one frame only the first has been seen
        // Collect reads m_State and m_Clip, so the old moments must be taken before both are
        // replaced below.
        m_BeforeCount = Collect(m_Before.data(), 1);
        m_Change = 0;
    }
    m_State = state;
    m_Clip = clip;
    m_Time = 0;
    return true;
}

void Animator::Cut()
{
    m_Change = 1;
    Evaluate();
}

void Animator::SetCanHit(bool canHit)
{
    // Only the step from true to false during a blow ends it; a repeated false leaves the state
    // alone.
    const bool ends = m_CanHit && !canHit && (m_State == "attack" || m_State == "skill");
    m_CanHit = canHit;
    if (ends)
        Play("walk");
}

void Animator::SetBlow(std::string_view state, float contact, float duration)
{
    (state == "skill" ? m_Skill : m_Attack) = {contact, duration};
}

void Animator::OnAnimate()
{
    if (!m_Clip)
        return;
    Step((m_Unscaled ? Clock::UnscaledDelta() : Clock::Delta()) * m_Speed);
    Evaluate();
}

void Animator::Step(float seconds)
{
    m_Time += seconds;
    m_Breath += seconds;
    m_Change = std::min(1.0f, m_Change + seconds / ChangeTime);
    Walk(seconds);
    if (m_State == "initial" && m_Time >= m_Clip->Length())
        Play("walk");
}

void Animator::Walk(float seconds)
{
    const Matrix& world = Object().WorldMatrix();
    const Vec2 way = m_PlaceKnown ? world.origin.XY() - m_Place : Vec2();
    // Noted in every state, so that the first walking frame after a blow measures one frame's way
    // and not everything since.
    m_Place = world.origin.XY();
    m_PlaceKnown = true;
    if (seconds <= 0 || m_State != "walk")
        return;

    // The distance that one round of the clip covers in the world. With a stride of 2 and a clip
    // of 1 second, a way of 0.5 moves the legs on by 0.25 seconds.
    const float stride = m_Clip->Stride() * m_Skeleton->Figure()->Size() * std::abs(world.x.x);
    const float distance = way.Length(), speed = distance / seconds;
    const bool walks = stride == 0 || (speed > 0.05f && speed < ThrownSpeed);
    m_Walking = std::clamp(m_Walking + (walks ? seconds : -seconds) / SettleTime, 0.0f, 1.0f);
    if (stride == 0)
        m_Steps += seconds;
    else if (walks) // backwards when it is drawn away from where it looks
        m_Steps += (way.x * world.x.x < -0.5f * distance ? -distance : distance) / stride * m_Clip->Length();
}

float Animator::BlowTime() const
{
    // Stretches the clip so that its hit falls on the contact and its end on the duration. With
    // strike 0.3, hit 0.4 and contact 1, aiming takes 0.9 seconds: after 0.45 the clip stands at
    // 0.15, after 0.9 at 0.3, and from there it runs at its own speed to 0.4.
    const Blow& blow = m_State == "skill" ? m_Skill : m_Attack;
    if (blow.duration <= 0 || (m_State != "attack" && m_State != "skill"))
        return m_Time;
    const float hit = m_Clip->Hit();
    if (m_Time >= blow.contact) {
        const float rest = std::max(blow.duration - blow.contact, 0.01f);
        return hit + (m_Time - blow.contact) / rest * (m_Clip->Length() - hit);
    }
    // A slow attack takes its time to aim; the blow itself stays as fast as it is.
    const float strike = hit - m_Clip->Strike(), aim = blow.contact - strike;
    // Too little time for a longer aim: the whole way to the hit is scaled evenly. A contact of 0
    // never gets here, as the branch above takes it.
    if (aim <= m_Clip->Strike())
        return m_Time / blow.contact * hit;
    return m_Time < aim ? m_Time / aim * m_Clip->Strike() : m_Clip->Strike() + m_Time - aim;
}

size_t Animator::Collect(Skeleton::Moment* moments, float share) const
{
    if (m_State == "walk" && m_Idle) {
        moments[0] = {m_Idle, m_Breath, share * (1 - m_Walking)};
        moments[1] = {m_Clip, m_Steps, share * m_Walking};
        return 2;
    }
    moments[0] = {m_Clip, BlowTime(), share};
    return 1;
}

void Animator::Evaluate()
{
    if (!m_Clip)
        return;
    std::array<Skeleton::Moment, 4> moments;
    size_t count = 0;
    if (m_Change < 1)
        for (; count < m_BeforeCount; ++count) {
            moments[count] = m_Before[count];
            moments[count].share *= 1 - m_Change;
        }
    // The present state goes last, because Pose takes the visibility of the parts from the last
    // moment. Collect writes two at most, so four places are enough.
    count += Collect(&moments[count], m_Change);
    m_Skeleton->Pose({moments.data(), count});
}

} // namespace engine
