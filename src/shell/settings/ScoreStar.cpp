/*
 * Ties a star's number, button and lit object to their names in the scene.
 */
#include "shell/settings/ScoreStar.h"

#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(ScoreStar);

void ScoreStar::Describe(engine::Fields& f)
{
    f("StarNum", StarNum);
    f("StarButton", StarButton);
    f("Star", Star);
}

} // namespace Corvane
