#include "compiler/Build.h"

namespace content
{

const std::vector<Step>& AllSteps()
{
    static const std::vector<Step> s_Steps = {
        {"pictures", {"art/**"}, CompilePictures},
    };
    return s_Steps;
}

} // namespace content
