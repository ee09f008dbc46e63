/*
 * Holds the table of build steps. Each row ties a name to its file patterns (none for fonts) and
 * to the function that does the work, and some rows add a second list of patterns.
 */
#include "compiler/Build.h"

namespace content
{

const std::vector<Step>& AllSteps()
{
    // Longest first.
    static const std::vector<Step> s_Steps = {
        {"music", {"music/**"}, CompileMusic, {"sounds/instruments.yaml", "tables/Music.*", "films/*"}},
        {"sounds", {"sounds/**"}, CompileSounds},
        {"figures", {"figures/**"}, CompileFigures, {"art/field/**", "art/comic/**"}},
        {"pictures", {"art/**"}, CompilePictures},
        {"templates",
         {"screens/**", "entities/**", "scenes/**", "films/**", "parts/**"},
         CompileTemplates,
         {"art/**", "figures/*", "figures/scenes/*", "texts/**", "music/*", "to-come.txt"}},
        {"texts", {"texts/*"}, CompileTexts},
        {"tables",
         {"tables/*"},
         CompileTables,
         {"art/**", "texts/**", "screens/**", "scenes/**", "entities/**", "parts/**", "sounds/**", "music/**",
          "figures/**", "to-come.txt"}},
        {"fonts", {}, CompileFonts},
        {"config", {"config/*"}, CompileConfig},
        {"references", {"**"}, CheckReferences},
    };
    // The table is built at the first call and lives until the program ends, so callers may keep
    // references to its steps.
    return s_Steps;
}

} // namespace content
