#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "state/PlayerRecords.h"

#include <string>

namespace Corvane
{

// A mail in the list: whether it is new, and whether something waits in it.
class MailItem : public engine::Component
{
public:
    const std::string& Id() const { return m_Id; }
    void SetMailData(const MailData& mail);
    void OnItemClick(); // opens it

    void Describe(engine::Fields& f) override;

private:
    std::string m_Id;
    engine::Ref<engine::Text> titleText, expireText;
    engine::Ref<engine::SceneObject> mailIcon, giftboxIcon, grayOverlay;
    engine::Ref<engine::Image> m_Prize;
};

} // namespace Corvane
