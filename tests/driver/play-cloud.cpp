/*
 * Runs scripts with a server at hand: it gives PlayProgram() the means to make a Cloud.
 */
#include "driver/Cloud.h"
#include "driver/PlayProgram.h"

int main(int count, char** values)
{
    return PlayProgram(count, values, [](const std::string& folder) { return std::make_unique<Cloud>(folder); });
}
