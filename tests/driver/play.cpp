/*
 * Runs scripts without a server; one that needs it ends with code 2.
 */
#include "driver/PlayProgram.h"

int main(int count, char** values)
{
    return PlayProgram(count, values);
}
