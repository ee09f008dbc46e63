#include "rewards/AboveScreens.h"

#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"

using namespace engine;

namespace Corvane
{
namespace
{

constexpr int TopOrder = 20000;

} // namespace

// It goes with the scene, and the next flight makes it anew.
SceneObject& AboveScreens::Canvas()
{
    static Ref<SceneObject> canvas;
    if (!canvas) {
        canvas = &SceneObject::Create("TopCanvas");
        auto& top = canvas->Add<engine::Canvas>();
        top.SetScreen(true);
        top.SetSorting(engine::Canvas::Sorting::Effect);
        top.SetOrder(TopOrder);
        top.SetTakesTouches(false);
    }
    return *canvas;
}

float AboveScreens::Lift(SceneObject& object)
{
    const Camera* camera = Camera::Main();
    if (!camera)
        return 1;
    const Vec3 place = camera->WorldToScreen(object.Position());
    const float unit = camera->WorldToScreen(object.Position() + Vec3(1, 0)).x - place.x;
    SceneObject& canvas = Canvas();
    object.SetParent(&canvas);
    object.SetPosition(place);
    object.SetLocalScale(object.LocalScale() * (unit / canvas.LocalScale().x));
    return unit;
}

} // namespace Corvane
