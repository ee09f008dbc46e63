#pragma once

#include "framework/run/PutAway.h"
#include "framework/run/Service.h"
#include "framework/screens/UIFormLogic.h"

#include <memory>
#include <string>
#include <vector>

namespace framework
{

// Opens and closes screens. A screen belongs to a group; groups lie above each other, and so do the screens in them.
class UIComponent : public Service
{
public:
    // Answers with a serial id at once; the screen appears in the next frame. From this call on it counts as loading.
    // An unknown group opens nothing and answers 0.
    int OpenUIForm(const std::string& asset, const std::string& group, int priority, bool pauseCovered,
                   UserData userData);

    // The close step runs inside the call. A screen that is still loading never appears.
    void CloseUIForm(UIFormLogic& form, const UserData& userData = {});
    void CloseUIForm(int serialId);
    void CloseAllLoadedUIForms();

    bool IsLoadingUIForm(const std::string& asset) const;
    bool IsLoadingAnyUIForm() const { return !m_Requests.empty(); }
    // The topmost one of an asset, in one group or in all (empty name).
    UIFormLogic* GetUIForm(const std::string& asset, const std::string& group = {}) const;
    UIFormLogic* GetUIForm(int serialId) const;
    bool HasUIForm(const std::string& asset, const std::string& group = {}) const { return GetUIForm(asset, group); }
    std::vector<engine::Ref<UIFormLogic>> GetAllLoadedUIForms() const;

    // The canvas above all groups.
    engine::SceneObject& Root() const { return *m_Root; }

    void OpenRequested(); // the frame's step that shows what was asked for
    void Update(float elapsed, float realElapsed);

    void Describe(engine::Fields& f) override;
    void OnStarted() override;
    void Shutdown() override;

private:
    struct Group
    {
        std::string name;
        int depth = 0;
        engine::Ref<engine::SceneObject> object;
        std::vector<engine::Ref<UIFormLogic>> forms; // the last is on top
    };
    struct Request
    {
        int serialId;
        std::string asset;
        Group* group;
        bool pauseCovered;
        UserData userData;
        engine::Template form; // once it is loaded
        uint32_t frame;        // of the request
    };

    Group* FindGroup(const std::string& name);
    void Open(const Request& request);
    void Close(UIFormLogic& form, bool isShutdown, const UserData& userData);
    void Arrange(Group& group);
    UIFormLogic* TakeClosed(const std::string& asset);

    std::vector<std::string> m_GroupNames;
    std::string m_GroupHelper;
    engine::Ref<engine::SceneObject> m_Root;
    std::vector<std::unique_ptr<Group>> m_Groups;
    std::vector<Request> m_Requests; // in the order in which they were made
    PutAway<UIFormLogic> m_JustClosed;
    std::vector<engine::Ref<UIFormLogic>> m_Closed, m_Stepped;
    int m_LastSerialId = 0;
};

} // namespace framework
