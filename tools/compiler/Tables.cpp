#include "compiler/TableSet.h"

namespace content
{

void CompileTables(Job& job)
{
    const TableSet tables(job);
    // Checks compare rows with each other; after a line that could not be read they would blame the wrong ones.
    if (!tables.IsWhole())
        return;
    for (const auto check :
         {CheckAssetTables, CheckUnits, CheckStages, CheckRushes, CheckCollections, CheckDays, CheckEvents})
        check(tables);
    tables.Write();
}

} // namespace content
