/*
 * Owns the object tree and leads components through their life as parts of it become active,
 * inactive or destroyed. SetActive and Attach both end in ActivityChanged, which first marks the
 * affected objects and then visits their components. World matrices are computed on demand: a move
 * only invalidates those below it. Destroy runs the closing steps, detaches the object and hands
 * its memory to World::Bury.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/scene/Template.h"
#include "engine/scene/World.h"

namespace engine
{
namespace
{

// Components that an activation still has to visit, as a stack: their steps may activate other objects. Pointers hold,
// since destroyed objects keep their memory until the frame ends.
std::vector<Component*> s_Visiting;

// One section of the shared stack, from begin to the top. The destructor cuts it off again, so
// visits must end in reverse order, as scopes do.
struct Visit
{
    size_t begin = s_Visiting.size();

    explicit Visit(const SceneObject& object, bool active) { Collect(object, active); }
    ~Visit() { s_Visiting.resize(begin); }

    void Collect(const SceneObject& object, bool active)
    {
        for (const auto& component : object.Components())
            s_Visiting.push_back(component.get());
        // An activation passes over children that are switched off, with all below them. With
        // active false everything is collected, which lets Destroy reach components that were
        // created earlier and now sit in inactive children.
        for (const auto& child : object.Children())
            if (child->IsActiveSelf() || !active)
                Collect(*child, active);
    }

    template <class Step>
    void ForEach(const Step& step)
    {
        // Indices are used because a step may activate another object, whose visit pushes onto the
        // same vector and can move its memory. The end is fixed beforehand for this visit's own
        // section.
        for (size_t i = begin, end = s_Visiting.size(); i < end; ++i)
            step(*s_Visiting[i]);
    }
};

} // namespace

SceneObject::SceneObject(std::string name) : m_Name(std::move(name)) {}

SceneObject& SceneObject::Create(std::string name, SceneObject* parent)
{
    auto made = std::unique_ptr<SceneObject>(new SceneObject(std::move(name)));
    SceneObject& object = *made;
    (parent ? *parent : World::Top()).Attach(std::move(made));
    return object;
}

SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Copy(SceneObject* parent) const
{
    // Only m_Template and the object's own active flag are passed on, not other changes made to it
    // since.
    return Instantiate(m_Template, parent, m_ActiveSelf);
}

void SceneObject::Destroy()
{
    if (m_Destroyed)
        return;
    OnDestroying.Raise(*this);
    // Tested again, since a listener may have destroyed the object in the meantime.
    if (std::exchange(m_Destroyed, true))
        return;
    // With m_Destroyed already set, a step that calls SetActive(true) from here on has no effect.
    SetActive(false);
    Visit(*this, false).ForEach([](Component& component) {
        // Cleared before the call, so OnDestroyed cannot run twice for a component; one that was
        // never created gets none.
        if (std::exchange(component.m_Created, false))
            World::Guard(component, [&] { component.OnDestroyed(); });
        component.m_Events.Release();
    });
    RetireAll();
    World::Bury(Detach());
}

void SceneObject::RetireAll()
{
    m_Destroyed = true;
    Retire();
    for (const auto& component : m_Components)
        component->Retire();
    for (const auto& child : m_Children)
        child->RetireAll();
}

// --- activity -------------------------------------------------------------------------------------------------------

void SceneObject::SetActive(bool active)
{
    m_ActiveSelf = active && !m_Destroyed;
    ActivityChanged();
}

void SceneObject::ActivityChanged()
{
    // An object without a parent comes out inactive here, whatever its own flag says.
    const bool active = m_ActiveSelf && m_Parent && m_Parent->m_Active;
    if (active == m_Active)
        return;

    // A child that is switched off is inactive already and stays so with all below it: in A > B
    // (off) > C, activating A marks A alone.
    const auto mark = [active](const auto& self, SceneObject& object) -> void {
        object.m_Active = active;
        for (const auto& child : object.m_Children)
            if (child->m_ActiveSelf)
                self(self, *child);
    };
    // The whole subtree is marked before the first step runs, so each step sees the final state.
    mark(mark, *this);

    // Everything below is created before the first of it is enabled, so that enable steps may rely on each other.
    Visit visit(*this, active);
    if (!active) {
        visit.ForEach([](Component& component) { World::Disable(component); });
        return;
    }
    visit.ForEach([](Component& component) {
        // Activity is asked again, because an earlier OnCreated may have switched this part off.
        // The exchange keeps creation to a single time over repeated activations.
        if (component.m_Object->m_Active && !std::exchange(component.m_Created, true))
            World::Guard(component, [&] { component.OnCreated(); });
    });
    visit.ForEach([](Component& component) { World::Enable(component); });
}

void SceneObject::Adopt(std::unique_ptr<Component> made, std::array<bool, Component::StepKinds> hasStep)
{
    Component& component = *m_Components.emplace_back(std::move(made));
    component.m_Object = this;
    component.m_HasStep = hasStep;
    // On an inactive object the component just waits; ActivityChanged creates it later.
    if (!m_Active)
        return;
    component.m_Created = true;
    World::Guard(component, [&] { component.OnCreated(); });
    World::Enable(component);
}

// --- tree -----------------------------------------------------------------------------------------------------------

void SceneObject::Attach(std::unique_ptr<SceneObject> child)
{
    SceneObject& object = *m_Children.emplace_back(std::move(child));
    object.m_Parent = this;
    // Place, then rectangle, then activity: OnCreated and OnEnabled may already read the position
    // and size under the new parent.
    object.PlaceChanged();
    if (object.m_Rect)
        object.m_Rect->Update();
    object.ActivityChanged();
}

std::unique_ptr<SceneObject> SceneObject::Detach()
{
    const auto place = std::ranges::find(m_Parent->m_Children, this, &std::unique_ptr<SceneObject>::get);
    // Moved out before the erase, which would otherwise delete this object. The object must have a
    // parent.
    std::unique_ptr<SceneObject> self = std::move(*place);
    m_Parent->m_Children.erase(place);
    m_Parent = nullptr;
    return self;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlace)
{
    SceneObject& target = parent ? *parent : World::Top();
    if (&target == m_Parent || m_Destroyed || target.m_Destroyed)
        return;

    // A copy, since the matrix is computed anew under the other parent.
    const Matrix world = WorldMatrix();
    // Detach leaves m_Active alone, so a move between two active parents runs no disable or enable
    // steps.
    target.Attach(Detach());
    if (!keepWorldPlace)
        return;

    // Splits the matrix into scale and a turn about z. With x axis (0, 2) and y axis (-3, 0),
    // scaleX is 2, the area 0 * 0 - 2 * -3 = 6, the y scale 3 and the angle 90 degrees. A mirrored
    // object has a negative area, so its y scale carries the sign.
    const Matrix local = target.WorldMatrix().Inverse() * world;
    const float scaleX = local.x.XY().Length();
    const float area = local.x.x * local.y.y - local.x.y * local.y.x;
    SetLocalPosition(local.origin);
    SetLocalRotation(Quat::AboutZ(std::atan2(local.x.y, local.x.x) * 180 / Pi));
    SetLocalScale({scaleX, scaleX > 0 ? area / scaleX : 0, local.z.z});
}

size_t SceneObject::SiblingIndex() const
{
    return std::ranges::find(m_Parent->m_Children, this, &std::unique_ptr<SceneObject>::get) -
           m_Parent->m_Children.begin();
}

void SceneObject::SetSiblingIndex(size_t index)
{
    auto& siblings = m_Parent->m_Children;
    const auto from = siblings.begin() + static_cast<ptrdiff_t>(SiblingIndex());
    const auto to = siblings.begin() + static_cast<ptrdiff_t>(std::min(index, siblings.size() - 1));
    // Moving A to 2 in A B C D rotates the first three into B C A D; the others keep their order.
    // An index past the end means the last place.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}

SceneObject* SceneObject::Find(std::string_view path) const
{
    const size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    // The first child of that name decides: if it lacks the rest of the path, a later sibling of
    // the same name is not tried.
    for (const auto& child : m_Children)
        if (child->m_Name == name)
            return slash == path.npos ? child.get() : child->Find(path.substr(slash + 1));
    return nullptr;
}

SceneObject* SceneObject::FindDeep(std::string_view name) const
{
    // Direct children win over deeper ones; after that the search goes depth first, in sibling
    // order.
    if (SceneObject* child = Find(name))
        return child;
    for (const auto& child : m_Children)
        if (SceneObject* found = child->FindDeep(name))
            return found;
    return nullptr;
}

std::string SceneObject::Path() const
{
    // The topmost object is left out, so its child gives "Panel" and the one below "Panel/Bar".
    return m_Parent && m_Parent->m_Parent ? m_Parent->Path() + "/" + m_Name : m_Name;
}

// --- place ----------------------------------------------------------------------------------------------------------

const Matrix& SceneObject::WorldMatrix() const
{
    if (!m_WorldValid) {
        const Matrix local = Matrix::From(m_Position, m_Rotation, m_Scale);
        // Asking the parent first makes the chain above valid, which is the rule that lets
        // PlaceChanged stop early.
        m_World = m_Parent ? m_Parent->WorldMatrix() * local : local;
        m_WorldValid = true;
    }
    return m_World;
}

// Below an invalid place nothing is valid, so the walk ends there.
void SceneObject::PlaceChanged()
{
    if (!std::exchange(m_WorldValid, false))
        return;
    for (const auto& child : m_Children)
        child->PlaceChanged();
}

void SceneObject::SetLocalPosition(Vec3 position)
{
    if (position == m_Position)
        return;
    // The anchored position moves by the same amount, or the next Update would put the object
    // back.
    if (m_Rect)
        m_Rect->m_AnchoredPosition += position.XY() - m_Position.XY();
    m_Position = position;
    PlaceChanged();
}

void SceneObject::SetLocalRotation(Quat rotation)
{
    if (rotation == m_Rotation)
        return;
    m_Rotation = rotation;
    PlaceChanged();
}

void SceneObject::SetLocalScale(Vec3 scale)
{
    if (scale == m_Scale)
        return;
    m_Scale = scale;
    PlaceChanged();
}

void SceneObject::SetPosition(Vec3 position)
{
    SetLocalPosition(m_Parent ? m_Parent->WorldMatrix().Inverse().Point(position) : position);
}

RectTransform& SceneObject::AddRect()
{
    if (!m_Rect) {
        m_Rect = std::make_unique<RectTransform>(*this);
        // With the default anchors and a parent rectangle whose pivot is its centre, the anchor
        // point is (0, 0), so the object stays where it is.
        m_Rect->m_AnchoredPosition = m_Position.XY();
        m_Rect->Update();
    }
    return *m_Rect;
}

} // namespace engine
