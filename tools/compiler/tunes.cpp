// When the game is built for the first time, sounds and tunes are made while the renderer of drawings is still
// installed. They are most of the work, and compile-content finds them in its cache.

#include "compiler/Build.h"
#include "compiler/Drawing.h"
#include "compiler/Image.h"

#include <algorithm>
#include <iostream>
#include <stdexcept>

namespace content
{

Image Draw(const std::string&, double, double, double)
{
    throw std::logic_error("a sound needs no drawing");
}

} // namespace content

int main(int, char** arguments)
{
    std::vector<content::Step> steps = content::AllSteps();
    std::erase_if(steps, [](const content::Step& step) { return step.name != "music" && step.name != "sounds"; });
    return content::Build(arguments[1], arguments[2], steps, std::cout, std::cerr) ? 0 : 1;
}
