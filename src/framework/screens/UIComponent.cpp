/*
 * Turns requests for screens into open forms, a frame later at the earliest, and keeps each
 * group's stack in order. OpenUIForm queues a request and loads its template if need be;
 * OpenRequested opens the ready ones from the front of the queue. A closed form passes through
 * m_JustClosed to m_Closed, from where a later request for the same asset takes it again. Opening
 * and closing both lead to Arrange, which tells the group's forms their depth, cover and pause.
 * OnStarted has to come first, as it builds the groups.
 */
#include "framework/screens/UIComponent.h"

#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "framework/assets/ResourceComponent.h"
#include "framework/events/EventComponent.h"
#include "framework/events/Events.h"
#include "framework/run/Service.h"
#include "framework/screens/UIGroupHelper.h"

#include <algorithm>

namespace framework
{

REGISTER_COMPONENT(UIComponent);

using engine::Ref;
using engine::SceneObject;

void UIComponent::Describe(engine::Fields& f)
{
    f("m_Root", m_Root);
    f("groups", m_GroupNames);
    f("groupHelper", m_GroupHelper);
}

void UIComponent::OnStarted()
{
    for (const std::string& name : m_GroupNames) {
        Group& group = *m_Groups.emplace_back(std::make_unique<Group>());
        group.name = name;
        // The group is already in the list here, so the first name gets depth 0, the second 1, and
        // so on upwards.
        group.depth = static_cast<int>(m_Groups.size()) - 1;
        SceneObject& object = SceneObject::Create(name, m_Root.Get());
        object.AddRect().Stretch();
        // The helper's type is chosen by name in the described fields. It has to derive from
        // UIGroupHelper, as the next line calls it as one.
        engine::ComponentTypes::Find(m_GroupHelper)(object);
        object.Get<UIGroupHelper>()->SetDepth(group.depth);
        group.object = &object;
    }
}

int UIComponent::OpenUIForm(const std::string& asset, const std::string& groupName, int, bool pauseCovered,
                            UserData userData)
{
    Group* group = FindGroup(groupName);
    if (!group || IsShuttingDown())
        return 0;
    // Ids count from 1, which leaves 0 free to mean that nothing was opened.
    const int serialId = ++m_LastSerialId;
    ResourceComponent& resources = *Find<ResourceComponent>();
    const engine::Template known = resources.LoadedTemplate(asset);
    m_Requests.push_back({serialId, asset, group, pauseCovered, std::move(userData), known, engine::Clock::Frame()});
    if (known)
        return serialId;

    resources.LoadTemplate(
        asset,
        [this, serialId](const engine::Template& form) {
            // Searched by id because the vector moves its elements as requests come and go. If the
            // screen was closed while it loaded, no request matches and the template is ignored.
            for (Request& request : m_Requests)
                if (request.serialId == serialId)
                    request.form = form;
        },
        [this, serialId, asset](const std::string& error) {
            engine::Assets::Report(asset, error);
            // A failed request has to leave the queue: OpenRequested stops at a front one without
            // a template and would hold back all behind it.
            std::erase_if(m_Requests, [serialId](const Request& request) { return request.serialId == serialId; });
        });
    return serialId;
}

void UIComponent::OpenRequested()
{
    // Recycling comes before opening, so that a form closed in an earlier frame can serve a
    // request that is opened further down in the same call.
    for (const Ref<UIFormLogic>& form : m_JustClosed.Take()) {
        engine::World::Guard(*form, [&] { form->OnRecycle(); });
        // One with big pictures of its own, as the title, would keep them in memory; it is read and made anew.
        if (Find<ResourceComponent>()->LoadedTemplate(form->m_Asset))
            m_Closed.push_back(form);
        else
            form->Object().Destroy();
    }
    // What is asked for in this frame, by an opening screen too, appears in the next one.
    while (!m_Requests.empty() && m_Requests.front().form && m_Requests.front().frame != engine::Clock::Frame()) {
        // Only the front request is looked at, so screens open in the order of their requests: a
        // ready second one waits for a first that still loads. The request is taken out before
        // Open, because the form's steps may themselves add or remove requests.
        const Request request = std::move(m_Requests.front());
        m_Requests.erase(m_Requests.begin());
        Open(request);
    }
}

void UIComponent::Open(const Request& request)
{
    UIFormLogic* form = TakeClosed(request.asset);
    const bool isNew = !form;
    if (isNew) {
        SceneObject& object = engine::Instantiate(request.form, request.group->object.Get());
        form = object.Get<UIFormLogic>();
        if (!form) {
            engine::Log::Error("Can not open UI form '{0}': its template has no screen logic.", request.asset);
            object.Destroy();
            return;
        }
        form->m_Asset = request.asset;
    }
    else {
        form->Object().SetParent(request.group->object.Get());
        // The place among the siblings has to match the list below, where this form becomes the
        // last and so the top one.
        form->Object().MoveToFront();
        form->Object().SetActive(true);
    }
    form->m_SerialId = request.serialId;
    form->m_PausesCovered = request.pauseCovered;
    form->m_Open = true;
    form->m_Paused = form->m_Covered = false;
    // Places count from 1, so 0 differs from any real depth and Arrange calls OnDepthChanged at
    // each opening, for a reused form too.
    form->m_Depth = 0;
    // Listed before its steps run, so that the form can be found, and can close itself, from
    // within OnOpen.
    request.group->forms.push_back(form);

    // The steps may close the form or destroy it, so the reference is tested before m_Open is
    // read.
    const Ref<UIFormLogic> opened = form;
    engine::World::Guard(*form, [&] {
        if (isNew)
            form->OnInit(request.userData);
        form->OnOpen(request.userData);
    });
    if (opened && opened->m_Open)
        Arrange(*request.group);
    // Comes after Arrange, so listeners find the depth set. It also comes when the form has closed
    // itself while opening.
    Find<EventComponent>()->Fire(UIFormOpened{opened, request.userData});
}

UIFormLogic* UIComponent::TakeClosed(const std::string& asset)
{
    // A form destroyed since its closing leaves an empty reference here, which the first test
    // passes over.
    const auto closed = std::ranges::find_if(m_Closed, [&](const auto& form) { return form && form->m_Asset == asset; });
    if (closed == m_Closed.end())
        return nullptr;
    UIFormLogic* form = closed->Get();
    m_Closed.erase(closed);
    return form;
}

void UIComponent::CloseUIForm(int serialId)
{
    // The id may stand for a request that still waits or for an open form, so both are tried; an
    // unknown id changes nothing.
    std::erase_if(m_Requests, [serialId](const Request& request) { return request.serialId == serialId; });
    if (UIFormLogic* form = GetUIForm(serialId))
        CloseUIForm(*form);
}

void UIComponent::CloseUIForm(UIFormLogic& form, const UserData& userData)
{
    if (form.m_Open)
        Close(form, false, userData);
}

void UIComponent::Close(UIFormLogic& form, bool isShutdown, const UserData& userData)
{
    Group* from = nullptr;
    for (const auto& group : m_Groups)
        if (std::erase(group->forms, Ref<UIFormLogic>(&form)))
            from = group.get();
    // Cleared before the close step, so that a CloseUIForm for the same form from within OnClose
    // does nothing.
    form.m_Open = false;
    engine::World::Guard(form, [&] { form.OnClose(isShutdown, userData); });
    // In a shutdown nothing is kept for another use, and the forms below are not told that they
    // are revealed or resumed.
    if (isShutdown)
        return;
    form.Object().SetActive(false);
    m_JustClosed.Add(form);
    Arrange(*from);
}

void UIComponent::CloseAllLoadedUIForms()
{
    // Walks over a copy, since each close erases from a group's list. A form that another's close
    // step has already closed is passed over.
    for (const Ref<UIFormLogic>& form : GetAllLoadedUIForms())
        if (form && form->m_Open)
            CloseUIForm(*form);
}

// Tells every screen its place, and pauses what lies below one that pauses.
void UIComponent::Arrange(Group& group)
{
    const auto forms = group.forms; // the steps may open and close others
    bool paused = false, covered = false;
    // Goes from the top down, because cover and pause come from the forms above. With three forms
    // of which the middle one pauses what it covers, the top gets depth 3, the middle depth 2 and
    // covered, the bottom depth 1, covered and paused.
    for (size_t i = forms.size(); i-- > 0;) {
        UIFormLogic* form = forms[i].Get();
        if (!form || !form->m_Open)
            continue;
        const int depth = static_cast<int>(i) + 1;
        // The exchange stores the new value before the step runs and gives back the old one, so a
        // step is called only on a change.
        if (std::exchange(form->m_Depth, depth) != depth)
            form->OnDepthChanged(group.depth, depth);

        if (std::exchange(form->m_Covered, covered) != covered)
            covered ? form->OnCover() : form->OnReveal();
        if (std::exchange(form->m_Paused, paused) != paused) {
            // The object is switched first: it is inactive when OnPause runs and active again when
            // OnResume does.
            form->Object().SetActive(!paused);
            paused ? form->OnPause() : form->OnResume();
        }
        covered = true;
        // Set after the form's own turn, so a form never pauses itself, and once true it holds for
        // all below.
        paused = paused || form->m_PausesCovered;
    }
}

bool UIComponent::IsLoadingUIForm(const std::string& asset) const
{
    return std::ranges::any_of(m_Requests, [&](const Request& request) { return request.asset == asset; });
}

UIFormLogic* UIComponent::GetUIForm(const std::string& asset, const std::string& groupName) const
{
    for (const auto& group : m_Groups) {
        if (!groupName.empty() && group->name != groupName)
            continue;
        for (size_t i = group->forms.size(); i-- > 0;)
            if (group->forms[i]->m_Asset == asset)
                return group->forms[i].Get();
    }
    return nullptr;
}

UIFormLogic* UIComponent::GetUIForm(int serialId) const
{
    for (const auto& group : m_Groups)
        for (const Ref<UIFormLogic>& form : group->forms)
            if (form->m_SerialId == serialId)
                return form.Get();
    return nullptr;
}

std::vector<Ref<UIFormLogic>> UIComponent::GetAllLoadedUIForms() const
{
    std::vector<Ref<UIFormLogic>> forms;
    for (const auto& group : m_Groups)
        forms.insert(forms.end(), group->forms.begin(), group->forms.end());
    return forms;
}

UIComponent::Group* UIComponent::FindGroup(const std::string& name)
{
    const auto found = std::ranges::find(m_Groups, name, [](const auto& group) { return group->name; });
    return found == m_Groups.end() ? nullptr : found->get();
}

void UIComponent::Update(float elapsed, float realElapsed)
{
    // Steps through a copy, because OnUpdate may close forms; one closed or paused earlier in the
    // same pass is skipped. The list is a member so that its memory serves again in the next
    // frame.
    m_Stepped.clear();
    for (const auto& group : m_Groups)
        m_Stepped.insert(m_Stepped.end(), group->forms.begin(), group->forms.end());
    for (const Ref<UIFormLogic>& form : m_Stepped)
        if (form && form->m_Open && !form->m_Paused)
            engine::World::Guard(*form, [&] { form->OnUpdate(elapsed, realElapsed); });
}

void UIComponent::Shutdown()
{
    // With the requests gone, a template that arrives late finds nothing to fill.
    m_Requests.clear();
    for (const Ref<UIFormLogic>& form : GetAllLoadedUIForms())
        if (form)
            Close(*form, true, {});
}

} // namespace framework
