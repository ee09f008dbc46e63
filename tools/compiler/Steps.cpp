#include "compiler/Build.h"

namespace content
{

const std::vector<Step>& AllSteps()
{
    // Longest first.
    static const std::vector<Step> s_Steps = {
        {"sounds", {"sounds/**"}, CompileSounds},
        {"pictures", {"art/**"}, CompilePictures},
        {"templates",
         {"screens/**", "entities/**", "scenes/**", "parts/**"},
         CompileTemplates,
         {"art/**", "texts/**", "to-come.txt"}},
        {"references", {"**"}, CheckReferences},
    };
    return s_Steps;
}

} // namespace content
