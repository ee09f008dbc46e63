/*
 * Scrolls a block of content upwards from its start position and puts it back there once it has
 * gone far enough, with music of its own meanwhile. OnInit works out the start, OnOpen places the
 * content and notes the present track, OnUpdate moves it, and OnClose brings that track back.
 */
#include "core/screens/AboutForm.h"

#include "core/SoundExtension.h"
#include "engine/platform/Window.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(AboutForm);

namespace
{

constexpr int CreditsMusic = 3, UsualMusic = 1;

} // namespace

void AboutForm::Describe(engine::Fields& f)
{
    f("m_Transform", m_Transform);
    f("m_ScrollSpeed", m_ScrollSpeed);
}

// The start is minus half the window's height in canvas units. With a reference width of 1080 and
// a window of 540 by 960 it is -0.5 * 1080 * 960 / 540 = -960. A width of 0 counts as 1, which
// avoids a division by zero.
void AboutForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // Below the lower edge of the window.
    m_InitPosition = -0.5f * engine::Canvas::Reference.x * static_cast<float>(engine::Window::Height()) /
                     static_cast<float>(std::max(engine::Window::Width(), 1));
}

void AboutForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_Transform->Rect()->SetAnchoredPosition({m_Transform->Rect()->AnchoredPosition().x, m_InitPosition});
    // Must be read before the next line changes the track.
    m_MusicBefore = SoundExtension::Music().value_or(UsualMusic);
    SoundExtension::PlayMusic(CreditsMusic);
}

void AboutForm::OnUpdate(float elapsed, float realElapsed)
{
    UGuiForm::OnUpdate(elapsed, realElapsed);
    engine::RectTransform& content = *m_Transform->Rect();
    const float y = content.AnchoredPosition().y + elapsed * m_ScrollSpeed;
    // Content 3000 high with a start of -960 goes back once y passes 3960.
    content.SetAnchoredPosition({content.AnchoredPosition().x, y > content.Size().y - m_InitPosition ? m_InitPosition : y});
}

void AboutForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    UGuiForm::OnClose(isShutdown, userData);
    if (!isShutdown)
        SoundExtension::ContinueMusic(m_MusicBefore);
}

} // namespace Corvane
