#pragma once

#include "compiler/Job.h"
#include "compiler/TemplateObject.h"

namespace content
{

// Code reads the prices and amounts of the shop and its offers from templates. One that is no number would be free, or
// would give nothing. `parent` is what was said last above the object.
void CheckGoods(Job& job, const Object& object, const Value& parent);

} // namespace content
