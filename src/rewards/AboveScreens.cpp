#include "rewards/AboveScreens.h"

#include "core/screens/UGuiGroupHelper.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"

using namespace engine;

namespace Corvane
{
namespace
{

// They go with the scene, and the next flight makes them anew.
SceneObject& Untouchable(Ref<SceneObject>& canvas, const char* name, engine::Canvas::Sorting sorting, int order)
{
    if (!canvas) {
        canvas = &SceneObject::Create(name);
        auto& top = canvas->Add<engine::Canvas>();
        top.SetScreen(true);
        top.SetSorting(sorting);
        top.SetOrder(order);
        top.SetTakesTouches(false);
    }
    return *canvas;
}

// Below whatever opens over a battle and stops it: there a coin would hang before the words.
SceneObject& AboveCounters()
{
    static Ref<SceneObject> canvas;
    return Untouchable(canvas, "FlightCanvas", engine::Canvas::Sorting::Default, UGuiGroupHelper::DepthFactor - 1);
}

} // namespace

SceneObject& AboveScreens::Canvas()
{
    static Ref<SceneObject> canvas;
    return Untouchable(canvas, "TopCanvas", engine::Canvas::Sorting::Effect, 20000);
}

float AboveScreens::Lift(SceneObject& object)
{
    const Camera* camera = Camera::Main();
    if (!camera)
        return 1;
    const Vec3 place = camera->WorldToScreen(object.Position());
    const float unit = camera->WorldToScreen(object.Position() + Vec3(1, 0)).x - place.x;
    SceneObject& canvas = AboveCounters();
    object.SetParent(&canvas);
    object.SetPosition(place);
    object.SetLocalScale(object.LocalScale() * (unit / canvas.LocalScale().x));
    return unit;
}

} // namespace Corvane
