#pragma once

#include <cstdint>
#include <string>

namespace Corvane
{

// What one paid showing of a film has brought, as the analytics service wants to know it.
struct AdRevenueInfo
{
    std::string Platform, AdUnitId, Format;
    std::string Placement; // the name of the reward
    int64_t ValueMicros = 0;
    std::string CurrencyCode, Precision;
    std::string AdSourceName, AdSourceId, AdSourceInstanceId, AdSourceInstanceName, AdapterClassName;
    std::string MediationGroupName, MediationAbTestName, MediationAbTestVariant;
    int UserLevel = 0;
    std::string Country;
};

} // namespace Corvane
