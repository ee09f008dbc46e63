#pragma once

#include "core/screens/UIFormId.h"
#include "engine/ui/Text.h"
#include "guides/MenuEntry.h"

namespace Corvane
{

// An entry to what comes once a day: its screen opens only online, and while the device's clock can be trusted. Until
// then it stays away; or, if the template tells its parts, waits at its place and says so.
class DailyEntry : public MenuEntry
{
public:
    void Open();
    static void AskForTime(); // our server, and says why that is needed

    // The key of what an entry says while it waits.
    static std::string WhyItWaits();
    // Says so in place of its name, in up to two lines; or shows the name, if there is one.
    static void ShowName(engine::Text& text, const std::string& name);

    void Explain() { AskForTime(); }

    void Refresh() override;
    void Describe(engine::Fields& f) override;

protected:
    bool IsOpen() const override;
    virtual void OnOpened() {} // what has been seen is no news

private:
    UIFormId m_Form{};
    engine::Ref<engine::Text> m_Name;
    engine::Ref<engine::SceneObject> m_Icon, m_RedPoint, m_Why;
    std::string m_Label;
};

} // namespace Corvane
