#include "compiler/Build.h"

#include <iostream>
#include <malloc.h>

int main(int count, char** arguments)
{
    if (count != 3) {
        std::cerr << "Usage: compile-content <content folder> <output folder>\n";
        return 2;
    }
    // Sounds and pictures are large, and soon gone. Memory that goes back to the system each time comes page by page
    // again.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    return content::Build(arguments[1], arguments[2], content::AllSteps(), std::cout, std::cerr) ? 0 : 1;
}
