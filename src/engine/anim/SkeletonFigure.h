#pragma once

#include "engine/anim/SkeletonRig.h"
#include "engine/platform/Sprite.h"

#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{

// Who wears a rig: the way he stands and moves, and his pictures in each skin. Figures live as long as the program.
class SkeletonFigure
{
public:
    struct Picture
    {
        const Sprite* sprite = nullptr; // none where nothing is worn
        const Sprite* copies = nullptr; // has the white and the grey copy of that shape
    };
    struct Skin
    {
        std::string name;              // "" is the figure's own
        std::vector<Picture> pictures; // one a slot of the rig
    };

    SkeletonFigure(const SkeletonRig& rig, const std::vector<Picture>& pictures, const nlohmann::ordered_json& source);

    const SkeletonRig& Rig() const { return *m_Rig; }
    const SkeletonPose& Rest() const { return m_Rest; }
    Color Tint() const { return m_Tint; }

    // How much longer its steps are than the rig's.
    float Size() const { return m_Rest.Row(SkeletonPose::Tall)[0]; }

    const Skin* FindSkin(std::string_view name) const;

    // Something on each texture that it wears, to keep them in memory.
    static std::vector<SpriteRef> TexturesOf(const Skin& skin);

    // Its own way to do what the game asks for, such as "attack"; none when it can't.
    const SkeletonClip* FindClip(std::string_view name) const;

    // All figures that the content compiler has written; none for an unknown name.
    static const SkeletonFigure* Find(std::string_view name);

    // Some stand in crowds of all ages, and are packed with each of them. From now on they are found with this one.
    static void SetAge(int age);
    static int Age();

private:
    const SkeletonRig* m_Rig;
    SkeletonPose m_Rest;
    Color m_Tint;
    std::vector<Skin> m_Skins;
    std::vector<std::pair<std::string, const SkeletonClip*>> m_Clips;
};

} // namespace engine
