#pragma once

namespace Corvane
{

// Numbers, skulls and coins fly up from every fight. The larger the crowd, the smaller and paler they are: who is
// winning must be seen through them.
struct CrowdLook
{
    float size = 1, alpha = 1;

    static CrowdLook Now();
};

} // namespace Corvane
