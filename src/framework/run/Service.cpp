/*
 * Keeps the list that Find searches: a service enters it when created and leaves it when
 * destroyed.
 */
#include "framework/run/Service.h"

namespace framework
{

std::vector<Service*> Service::s_All;

void Service::OnCreated()
{
    s_All.push_back(this);
}

void Service::OnDestroyed()
{
    std::erase(s_All, this);
}

} // namespace framework
