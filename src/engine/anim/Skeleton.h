#pragma once

#include "engine/anim/SkeletonFigure.h"
#include "engine/draw/Drawable.h"

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{

// A movement that a skeleton plays. Whoever keeps it may go on using it after another one has taken its place; it then
// changes nothing any more.
struct SkeletonTrack
{
    const SkeletonClip* clip;
    bool loop;
    float time = 0;
    float speed = 1;
    std::function<void()> onComplete; // at each end; clear it to hear no more

    const std::string& Name() const { return clip->Name(); }
    float Length() const { return clip->Length(); }
};

// A figure made of moving parts: on the field at its own size, on a screen 100 pixels to the unit.
//
//   Skeleton: { figure: "10101", skin: blue, animation: walk, loop: true, layer: Units }
class Skeleton : public Drawable
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnAnimate() override;
    void Draw(DrawList& list) override;

    // Unknown names answer false and change nothing.
    bool SetFigure(std::string_view name);
    bool SetSkin(std::string_view name);
    const SkeletonFigure* Figure() const { return m_Figure; }

    // --- one movement at a time, for effects and screens; units have an Animator ------------------------------------

    // None when the figure has no such movement: that is an answer, not a failure.
    std::shared_ptr<SkeletonTrack> Play(std::string_view animation, bool loop);
    const std::shared_ptr<SkeletonTrack>& Track() const { return m_Track; }
    void StandStill(); // all bones back to where they rest
    void Apply();      // shows the present moment of the track at once, and not only with the next frame

    const std::string& DefaultAnimation() const { return m_Animation; }
    void SetTimeScale(float scale) { m_TimeScale = scale; }
    void SetUnscaledTime(bool unscaled) { m_Unscaled = unscaled; }

    // --- bones ------------------------------------------------------------------------------------------------------

    int FindBone(std::string_view name) const; // -1 when there is none
    Vec3 BonePosition(int bone) const;         // in the world
    float BoneAngle(int bone) const;           // in the skeleton's own space, degrees
    Rect Bounds() const;                       // of all that can be seen now, in the skeleton's own space

    // --- colours ----------------------------------------------------------------------------------------------------

    // Toward a plain colour and toward grey, each from 0 to 1.
    struct Shade
    {
        Color fill;
        float fillPhase = 0, greyPhase = 0;
    };
    const Shade& GetShade() const { return m_Shade; }
    void SetShade(const Shade& shade) { m_Shade = shade; }

    // A light around the whole figure, and a breath of it on its parts: whoever shines keeps his face.
    static constexpr Color NoGlow{1, 1, 1, 0};
    Color GetGlow() const { return m_Glow; }
    void SetGlow(Color color) { m_Glow = color; }

    // --- for the animator -------------------------------------------------------------------------------------------

    struct Moment
    {
        const SkeletonClip* clip;
        float time, share;
    };
    // Takes the pose that several movements make together. The last one says which parts can be seen.
    void Pose(std::span<const Moment> moments);

private:
    float UnitSize() const; // in the space that it stands in
    struct Part;
    // All that can be seen, from back to front, each part larger by `margin` at every side.
    template <class Visit>
    void ForEachPart(float margin, const Visit& visit) const;

    std::string m_FigureName, m_SkinName, m_Animation;
    bool m_Loop = true;

    const SkeletonFigure* m_Figure = nullptr;
    const SkeletonFigure::Skin* m_Skin = nullptr;
    std::vector<SpriteRef> m_Textures; // keeps them in memory
    std::vector<BonePlace> m_Places;
    Moment m_Visible{};

    std::shared_ptr<SkeletonTrack> m_Track;
    float m_TimeScale = 1;
    bool m_Unscaled = false;

    Color m_Glow = NoGlow;
    Shade m_Shade;
};

} // namespace engine
