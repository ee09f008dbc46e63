/*
 * Changes scale, position, alpha or a free value of scene objects over time. Each tween is a Run
 * at a place in s_Runs, and a handle holds only that place and its life. Start lists the run in
 * s_Order; once a frame Tweens::Step begins what is new and then moves each run through Step, GoTo
 * and Show until End. A sequence is a Run too, of kind Wait, whose GoTo drives its chained parts.
 * Ended runs keep their places until Tidy, which must not run while a loop goes over s_Order.
 */
#include "engine/ui/Tween.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

#include <algorithm>
#include <deque>
#include <limits>
#include <vector>

namespace engine
{
namespace
{

enum class Kind : uint8_t
{
    Wait, // intervals, calls, and sequences, which wait for their parts
    Scale,
    Slide,
    Move,
    Jump,
    FadeImage,
    FadeGroup,
    Value,
};

constexpr uint32_t None = std::numeric_limits<uint32_t>::max();

struct Run
{
    // Starts at 1, because Find takes 0 for a handle that refers to nothing.
    uint32_t life = 1; // of its place, to tell whether a handle still means it
    Kind kind = Kind::Wait;
    Easing easing = Easing::OutQuad;
    bool unscaled = false, endless = false;
    // A free place counts as ended, so the loops over s_Runs pass it by.
    bool begun = false, ended = true;
    bool isPart = false; // the sequence steps it

    // In a part, the delay counts from the beginning of its sequence. In a sequence, the seconds
    // grow with each part and interval.
    float delay = 0, seconds = 0;
    double elapsed = 0;
    Ref<SceneObject> object;
    Ref<Component> faded;
    // Fades and values use only x.
    Vec3 from, to;
    float height = 0;
    int jumps = 0;

    std::function<void(float)> set;
    std::function<void()> complete, end;

    // Parts of a sequence, in the order of their times.
    uint32_t firstPart = None, lastPart = None, nextPart = None;
    float lastStart = 0;
};

// Runs stay where they are while they exist, and are reused only between two steps: a callback may kill its own tween.
std::deque<Run> s_Runs;
std::vector<uint32_t> s_FreePlaces;
std::vector<uint32_t> s_Order; // those that are stepped, oldest first
bool s_UntidyRuns = false;

template <class T>
T Between(const T& from, const T& to, float share)
{
    // At 1 this gives the target itself, so that no rounding in Lerp keeps a tween from arriving
    // exactly.
    return share == 1 ? to : Lerp(from, to, share);
}

// Slide, Move and Jump all change the position, so each of them replaces the others on the same
// object. Comparing what is faded lets two images of one object fade side by side.
bool MoveTheSame(const Run& a, const Run& b)
{
    const auto property = [](Kind kind) { return kind == Kind::Slide || kind == Kind::Jump ? Kind::Move : kind; };
    return property(a.kind) == property(b.kind) && a.object == b.object && a.faded == b.faded;
}

// Ends a run once. It is marked as ended and its life is raised before any callback, so a callback
// that kills the same tween does nothing and its handles already find it gone.
void End(Run& run, bool arrived)
{
    if (std::exchange(run.ended, true))
        return;
    ++run.life;
    s_UntidyRuns = true;
    // Parts that have arrived return at once; the others get their OnEnd but not their OnComplete.
    for (uint32_t part = run.firstPart; part != None; part = s_Runs[part].nextPart)
        End(s_Runs[part], false);
    if (arrived && run.complete)
        run.complete();
    if (run.end)
        run.end();
}

// Takes over the property from whatever moves it, and remembers where it stands.
void Begin(Run& run)
{
    run.begun = true;
    // Waits and values own no property and so replace nothing. The count is taken beforehand
    // because callbacks in End may add runs; growing a deque at its end leaves references to the
    // others valid.
    if (run.kind != Kind::Wait && run.kind != Kind::Value)
        for (size_t i = 0, count = s_Runs.size(); i < count; ++i)
            if (Run& other = s_Runs[i]; other.begun && !other.ended && &other != &run && MoveTheSame(other, run))
                End(other, false);
    // Parts without delay take over together with the sequence. Later ones begin when GoTo reaches
    // them, and so start from where their object stands by then.
    for (uint32_t i = run.firstPart; i != None; i = s_Runs[i].nextPart)
        if (Run& part = s_Runs[i]; part.delay == 0 && !part.begun && !part.ended)
            Begin(part);
    if (!run.object) {
        End(run, false);
        return;
    }

    switch (run.kind) {
    case Kind::Scale:
        run.from = run.object->LocalScale();
        break;
    case Kind::Slide:
        run.from = run.object->AddRect().AnchoredPosition();
        break;
    case Kind::Move:
        run.from = run.object->Position();
        break;
    case Kind::Jump:
        run.from = run.object->LocalPosition();
        break;
    case Kind::FadeImage:
        run.from.x = static_cast<Image&>(*run.faded).GetColor().a;
        break;
    case Kind::FadeGroup:
        run.from.x = static_cast<CanvasGroup&>(*run.faded).Alpha();
        break;
    case Kind::Wait:
    case Kind::Value:
        break;
    }
}

// Needs a living object, which GoTo has checked just before. The share is already eased and may
// exceed 1.
void Show(Run& run, float share)
{
    SceneObject& object = *run.object;
    const Vec3 now = Between(run.from, run.to, share);
    switch (run.kind) {
    case Kind::Scale:
        // The target has only x and y, so z keeps its present scale.
        object.SetLocalScale({now.x, now.y, object.LocalScale().z});
        break;
    case Kind::Slide:
        object.Rect()->SetAnchoredPosition(now.XY());
        break;
    case Kind::Move:
        object.SetPosition(now);
        break;
    case Kind::Jump: {
        // Each jump is a parabola that is 0 at both ends and reaches the full height at phase 0.5.
        // With 2 jumps, share 0.25 gives jump 0.5 and 4 * 0.5 * 0.5 = 1 times the height; share 1
        // gives phase 0, a landing on the target.
        const float jump = share * static_cast<float>(run.jumps), phase = jump - std::floor(jump);
        object.SetLocalPosition(now + Vec3(0, run.height * 4 * phase * (1 - phase)));
        break;
    }
    case Kind::FadeImage:
        static_cast<Image&>(*run.faded).SetAlpha(now.x);
        break;
    case Kind::FadeGroup:
        static_cast<CanvasGroup&>(*run.faded).SetAlpha(now.x);
        break;
    case Kind::Value:
        run.set(now.x);
        break;
    case Kind::Wait:
        break;
    }
}

// Puts a tween where it belongs some time after its beginning, and ends it when that is its whole time.
void GoTo(Run& run, double time)
{
    if (!run.begun)
        Begin(run);
    const bool arrived = time >= run.seconds && !run.endless;

    // A long frame may cover several parts; each ends before the next begins.
    for (uint32_t i = run.firstPart; i != None && !run.ended; i = s_Runs[i].nextPart)
        if (Run& part = s_Runs[i]; !part.ended && (arrived || time >= part.delay))
            GoTo(part, arrived ? part.seconds : time - part.delay);
    // A callback of a part, or Begin, may have ended this run.
    if (run.ended)
        return;
    if (!run.object) {
        End(run, false);
        return;
    }

    // The division can't meet 0 seconds: such a run has arrived as soon as its delay is over, and
    // BackAndForth refuses to make it endless.
    double share = arrived ? 1 : time / run.seconds;
    if (run.endless) {
        // Folds the time into a way there and back: share 1.5 becomes min(1.5, 0.5) = 0.5 on the
        // way back, and 2.25 becomes 0.25 on the next way there.
        share = std::fmod(share, 2);
        share = std::min(share, 2 - share);
    }
    Show(run, Ease(run.easing, static_cast<float>(share)));
    if (arrived)
        End(run, true);
}

void Step(Run& run)
{
    const float delta = run.unscaled ? Clock::UnscaledDelta() : Clock::Delta();
    // While time stands still a begun tween has nothing to do. One that hasn't begun goes on, to
    // take over its property, and so does one that lost its object, to end.
    if (run.begun && delta == 0 && run.seconds > 0 && run.object)
        return;
    run.elapsed += delta;
    // Time beyond the delay is not lost: with delay 0.5 and 0.6 elapsed, the tween starts 0.1
    // seconds in. A lost object ends it even during the delay.
    if (run.elapsed >= run.delay || !run.object)
        GoTo(run, run.elapsed - run.delay);
}

void Tidy()
{
    if (!std::exchange(s_UntidyRuns, false))
        return;
    static std::vector<uint32_t> dead;
    dead.clear();
    std::erase_if(s_Order, [](uint32_t place) {
        const Run& run = s_Runs[place];
        // An ended part keeps its place as long as its sequence, since the chain leads through its
        // nextPart.
        if (run.ended && !run.isPart)
            dead.push_back(place); // with its parts, see below
        // Parts leave the order even while they run, because their sequence steps them.
        return run.ended || run.isPart;
    });
    // The list grows as parts are added, so parts of parts are found as well; hence an index and
    // no iterators.
    for (size_t i = 0; i < dead.size(); ++i) {
        for (uint32_t part = s_Runs[dead[i]].firstPart; part != None; part = s_Runs[part].nextPart)
            dead.push_back(part);
        // What callbacks hold may start other tweens as it dies, so the place is free only afterwards.
        {
            // Everything is reset but the life, so that old handles don't match the next tween in
            // this place.
            const Run gone = std::exchange(s_Runs[dead[i]], Run{.life = s_Runs[dead[i]].life, .ended = true});
        }
        s_FreePlaces.push_back(dead[i]);
    }
}

} // namespace

float Ease(Easing easing, float t)
{
    const float rest = 1 - t;
    switch (easing) {
    case Easing::Linear:
        return t;
    case Easing::OutQuad:
        return 1 - rest * rest;
    case Easing::InOutQuad:
        // Two parabolas that meet at 0.5: t 0.25 gives 0.125, and t 0.75 gives 1 - 2 * 0.0625 =
        // 0.875.
        return t < 0.5f ? 2 * t * t : 1 - 2 * rest * rest;
    case Easing::InCubic:
        return t * t * t;
    case Easing::OutCubic:
        return 1 - rest * rest * rest;
    case Easing::OutQuint:
        return 1 - rest * rest * rest * rest * rest;
    case Easing::InOutSine:
        // The end is given exactly, as the cosine of a rounded Pi need not be -1.
        return t == 1 ? 1 : 0.5f - 0.5f * std::cos(Pi * t);
    case Easing::OutBack:
        // Overshoots and comes back: at t 0.5 it is 1 - 0.25 * (1.35079 - 1.70158), about 1.088.
        return 1 - rest * rest * (2.70158f * rest - 1.70158f);
    }
    return t;
}

// --- handles --------------------------------------------------------------------------------------------------------

namespace
{

// The life is tested first, so a default handle never reads s_Runs, which may still be empty.
Run* Find(uint32_t place, uint32_t life)
{
    return life && s_Runs[place].life == life ? &s_Runs[place] : nullptr;
}

// Takes a free place, or adds one, and lists the run as the newest. A reused place was reset by
// Tidy, so only what differs from the defaults is set here.
uint32_t Start(Kind kind, SceneObject& object, Vec3 to, float seconds)
{
    if (s_FreePlaces.empty()) {
        s_FreePlaces.push_back(static_cast<uint32_t>(s_Runs.size()));
        s_Runs.emplace_back();
    }
    const uint32_t place = s_FreePlaces.back();
    s_FreePlaces.pop_back();
    Run& run = s_Runs[place];
    run.ended = false;
    run.kind = kind;
    run.object = &object;
    run.to = to;
    // A negative time becomes 0, which arrives in the first step after the delay.
    run.seconds = std::max(seconds, 0.0f);
    s_Order.push_back(place);
    return place;
}

} // namespace

Tween& Tween::Ease(Easing easing)
{
    if (Run* run = Find(m_Place, m_Life))
        run->easing = easing;
    return *this;
}

Tween& Tween::Delay(float seconds)
{
    if (Run* run = Find(m_Place, m_Life))
        run->delay = seconds;
    return *this;
}

Tween& Tween::Unscaled(bool unscaled)
{
    if (Run* run = Find(m_Place, m_Life))
        run->unscaled = unscaled;
    return *this;
}

Tween& Tween::BackAndForth()
{
    // Without a length there is no way back and forth, and GoTo would divide by 0.
    if (Run* run = Find(m_Place, m_Life))
        run->endless = run->seconds > 0;
    return *this;
}

Tween& Tween::OnComplete(std::function<void()> call)
{
    if (Run* run = Find(m_Place, m_Life))
        run->complete = std::move(call);
    return *this;
}

Tween& Tween::OnEnd(std::function<void()> call)
{
    if (Run* run = Find(m_Place, m_Life))
        run->end = std::move(call);
    return *this;
}

bool Tween::IsRunning() const
{
    const Run* run = Find(m_Place, m_Life);
    // A tween whose object is gone counts as over even before the next step ends it.
    return run && run->object;
}

void Tween::Kill()
{
    if (Run* run = Find(m_Place, m_Life))
        End(*run, false);
}

// Skips what is left of the delay and calls OnComplete before it returns. A sequence brings its
// unfinished parts to their ends first.
void Tween::Complete()
{
    Run* run = Find(m_Place, m_Life);
    if (run && run->endless)
        End(*run, false);
    else if (run)
        GoTo(*run, run->seconds);
}

TweenSequence& TweenSequence::Append(Tween tween)
{
    // The new part starts where the sequence ended so far. After 0.5 seconds, a part of 0.3 with
    // its own delay of 0.1 starts at 0.6 and makes the whole 0.9 long.
    if (Run* run = Find(m_Place, m_Life))
        run->lastStart = run->seconds;
    return Join(tween);
}

TweenSequence& TweenSequence::Join(Tween tween)
{
    Run* run = Find(m_Place, m_Life);
    Run* part = Find(tween.m_Place, tween.m_Life);
    // A part that is already over is left out.
    if (!run || !part)
        return *this;
    (run->firstPart == None ? run->firstPart : s_Runs[run->lastPart].nextPart) = tween.m_Place;
    run->lastPart = tween.m_Place;
    // From now on Tweens::Step leaves it to the sequence, and the next Tidy takes it out of
    // s_Order.
    part->isPart = true;
    part->delay += run->lastStart;
    run->seconds = std::max(run->seconds, part->delay + part->seconds);
    s_UntidyRuns = true;
    return *this;
}

TweenSequence& TweenSequence::Interval(float seconds)
{
    // Leaves lastStart alone: a Join after the pause still goes with the last appended part, while
    // the next Append comes after the pause.
    if (Run* run = Find(m_Place, m_Life))
        run->seconds += seconds;
    return *this;
}

TweenSequence& TweenSequence::Call(std::function<void()> call)
{
    Run* run = Find(m_Place, m_Life);
    if (!run || !run->object)
        return *this;
    // The call is the OnComplete of a part without length, so it happens when the sequence reaches
    // it, and not at all if the sequence is killed before.
    Tween wait = Tweens::Refer(Start(Kind::Wait, *run->object, {}, 0));
    return Append(wait.OnComplete(std::move(call)));
}

// --- tweens ---------------------------------------------------------------------------------------------------------

Tween Tweens::Refer(uint32_t place)
{
    Tween tween;
    tween.m_Place = place;
    tween.m_Life = s_Runs[place].life;
    return tween;
}

Tween Tweens::Scale(SceneObject& object, Vec2 to, float seconds)
{
    return Refer(Start(Kind::Scale, object, to, seconds));
}

Tween Tweens::Slide(SceneObject& object, Vec2 to, float seconds)
{
    return Refer(Start(Kind::Slide, object, to, seconds));
}

Tween Tweens::Move(SceneObject& object, Vec3 to, float seconds)
{
    return Refer(Start(Kind::Move, object, to, seconds));
}

Tween Tweens::Jump(SceneObject& object, Vec3 to, float height, int jumps, float seconds)
{
    const uint32_t place = Start(Kind::Jump, object, to, seconds);
    s_Runs[place].height = height;
    s_Runs[place].jumps = jumps;
    return Refer(place);
}

Tween Tweens::Fade(Image& image, float alpha, float seconds)
{
    const uint32_t place = Start(Kind::FadeImage, image.Object(), {alpha, 0}, seconds);
    s_Runs[place].faded = &image;
    return Refer(place);
}

Tween Tweens::Fade(CanvasGroup& group, float alpha, float seconds)
{
    const uint32_t place = Start(Kind::FadeGroup, group.Object(), {alpha, 0}, seconds);
    s_Runs[place].faded = &group;
    return Refer(place);
}

Tween Tweens::Value(SceneObject& object, float from, float to, float seconds, std::function<void(float)> set)
{
    const uint32_t place = Start(Kind::Value, object, {to, 0}, seconds);
    // Begin reads no start for a value, so it is set here.
    s_Runs[place].from.x = from;
    s_Runs[place].set = std::move(set);
    return Refer(place);
}

TweenSequence Tweens::Sequence(SceneObject& object)
{
    TweenSequence sequence;
    // Starts with no length, so parts must be added before the next step; otherwise it arrives at
    // once and later additions find nothing.
    static_cast<Tween&>(sequence) = Refer(Start(Kind::Wait, object, {}, 0));
    return sequence;
}

namespace
{

template <class Act>
void ForEachOf(const SceneObject& object, const Act& act)
{
    // Places added by callbacks meanwhile are not visited.
    for (uint32_t i = 0, count = static_cast<uint32_t>(s_Runs.size()); i < count; ++i)
        if (!s_Runs[i].ended && s_Runs[i].object == &object)
            act(s_Runs[i]);
}

// The top itself counts as below; a null object does not.
bool IsBelow(const SceneObject* object, const SceneObject& top)
{
    while (object && object != &top)
        object = object->Parent();
    return object;
}

} // namespace

void Tweens::Kill(const SceneObject& object)
{
    ForEachOf(object, [](Run& run) { End(run, false); });
}

void Tweens::Complete(const SceneObject& object)
{
    // Parts are left to their sequences, except endless ones, which stop here.
    ForEachOf(object, [](Run& run) {
        if (run.endless)
            End(run, false);
        else if (!run.isPart)
            GoTo(run, run.seconds);
    });
}

void Tweens::KillBelow(const SceneObject& object)
{
    // Null goes with false, so runs whose object is gone are skipped.
    const SceneObject* last = nullptr; // the tweens of an object mostly follow each other
    bool isLastBelow = false;
    for (size_t i = 0, count = s_Runs.size(); i < count; ++i) {
        if (s_Runs[i].ended)
            continue;
        if (const SceneObject* moved = s_Runs[i].object.Get(); moved != last) {
            last = moved;
            isLastBelow = IsBelow(moved, object);
        }
        if (isLastBelow)
            End(s_Runs[i], false);
    }
}

bool Tweens::IsRunning(const SceneObject& object)
{
    bool running = false;
    ForEachOf(object, [&](Run&) { running = true; });
    return running;
}

void Tweens::Step()
{
    // Takes new parts out of s_Order first. The loop below doesn't ask for isPart and would begin
    // a part before its delayed sequence.
    Tidy();

    // What is new takes its property over before anything moves, so that a tween it replaces does not arrive now.
    for (size_t i = 0, count = s_Order.size(); i < count; ++i)
        if (Run& run = s_Runs[s_Order[i]]; !run.begun && !run.ended && run.delay == 0)
            Begin(run);

    // Tweens that callbacks start in this loop lie beyond the count and wait for the next frame.
    for (size_t i = 0, count = s_Order.size(); i < count; ++i) {
        Run& run = s_Runs[s_Order[i]];
        if (run.ended || run.isPart)
            continue;
        try {
            ::engine::Step(run);
        } catch (const std::exception& error) {
            Log::Error("A tween failed: {0}", error.what());
            // Ended, so that it doesn't throw again each frame; the others go on.
            End(run, false);
        }
    }
    Tidy();
}

void Tweens::KillAll()
{
    // The size is read anew each time, so runs that callbacks add at the end are ended too.
    for (size_t i = 0; i < s_Runs.size(); ++i)
        End(s_Runs[i], false);
    Tidy();
}

size_t Tweens::Count()
{
    // A sequence and each of its parts count separately.
    return static_cast<size_t>(std::ranges::count(s_Runs, false, &Run::ended));
}

} // namespace engine
