/*
 * Runs all steps of the build; exits with 2 for wrong usage, 1 when the build fails.
 */
#include "compiler/Build.h"

#include <iostream>

int main(int count, char** arguments)
{
    if (count != 3) {
        std::cerr << "Usage: compile-content <content folder> <output folder>\n";
        return 2;
    }
    return content::Build(arguments[1], arguments[2], content::AllSteps(), std::cout, std::cerr) ? 0 : 1;
}
