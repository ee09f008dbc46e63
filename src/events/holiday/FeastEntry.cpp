#include "battle/GameManager.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "events/holiday/ActivityManager.h"
#include "guides/MenuEntry.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

// The winter feast, and its offer. Whoever has just begun has enough to discover.
class FeastEntry : public MenuEntry
{
public:
    void Describe(engine::Fields& f) override
    {
        MenuEntry::Describe(f);
        f("OpenChristmas", &FeastEntry::OpenChristmas);
    }

    void Follow() override { m_Events += GameManager::OnLoadingEnd.Subscribe(this, &FeastEntry::CheckOldFormOpen); }

private:
    bool IsOpen() const override { return MenuEntry::IsOpen() && ActivityManager::IsActivityOpen(); }

    // Whoever comes from the feast goes back there, as long as it lasts.
    void CheckOldFormOpen()
    {
        EnterPos& position = CurrencyManager::Instance().CurEnterPos;
        if (position != EnterPos::IsChristmasRush)
            return;
        position = EnterPos::None;
        if (ActivityManager::IsActivityOpen())
            OpenChristmas();
    }

    void OpenChristmas()
    {
        if (ActivityManager::IsActivityOpen())
            UIExtension::OpenUIForm(UIFormId::ChristmasForm);
        else
            ActivityManager::ShowNotice("ended");
    }
};

REGISTER_COMPONENT(FeastEntry);

} // namespace Corvane
