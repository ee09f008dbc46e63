#include "compiler/Inventory.h"
#include "compiler/Job.h"

#include <fmt/format.h>

namespace content
{

// Templates and tables check what they name where they name it. What is left is the list of things to come.
void CheckReferences(Job& job)
{
    for (const Inventory::Announced& announced : Inventory(job).ToCome())
        if (announced.exists)
            job.Warning(job.Source("to-come.txt"), announced.line,
                        fmt::format("'{}' is there by now, its line can go", announced.name));
}

} // namespace content
