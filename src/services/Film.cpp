#include "services/Film.h"

#include "engine/anim/SpriteAnimation.h"
#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/SoundData.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/InputField.h"
#include "engine/ui/SecondTap.h"
#include "engine/ui/Touch.h"
#include "services/Role.h"

#include <algorithm>
#include <cmath>

namespace services
{

using namespace engine;

REGISTER_COMPONENT(Film);

namespace
{

constexpr int Voice = 0; // those of the game count from 1
constexpr const char* Group = "Music";
constexpr float LongestWait = 3; // for pictures and tune; then it begins with what is there

} // namespace

Film& Film::Open(const std::string& name)
{
    const std::string asset = "Assets/GameMain/Films/" + name + ".json";
    SceneObject& object = Instantiate(ParseTemplate(Assets::Read(asset), asset), &World::Root());
    object.SetName("Film"); // whichever it is, its button has the same path
    Film* film = object.Get<Film>();
    if (!film) {
        object.Destroy();
        throw std::runtime_error("'" + name + "' is no film");
    }
    return *film;
}

void Film::Describe(Fields& f)
{
    f("seconds", m_Seconds);
    f("tune", m_Tune);
    f("Ring", m_Ring);
    f("Left", m_Left);
    f("Running", m_Running);
    f("Earned", m_Earned);
    f("Close", &Film::Close);
}

void Film::OnEnabled()
{
    Object().ForEachBelow<Text>([](Text& text) { text.Localize(); });
    Touch::ReleaseAll();
    if (InputField* field = InputField::Focused())
        field->Unfocus();
    Mixer::PlayOnly(Voice);
    FrameLoop::SetCover(this);
    ReadTune();
    Show(0);
}

void Film::OnDisabled()
{
    FrameLoop::SetCover(nullptr);
    Mixer::Stop(Voice);
    Mixer::PlayAll();
    Touch::ReleaseAll();
    SecondTap::Ignore();
}

void Film::ReadTune()
{
    if (m_Tune.empty())
        return;
    m_IsReading = true;
    const auto data = std::make_shared<std::shared_ptr<SoundData>>();
    Assets::Load([asset = "Assets/GameMain/Music/" + m_Tune + ".mp3", data] { *data = SoundData::Read(asset); },
                 [self = Ref<Film>(this), data] {
                     if (!self)
                         return;
                     self->m_Sound = *data;
                     self->m_IsReading = false;
                 },
                 [self = Ref<Film>(this)](const std::string& error) {
                     Log::Warning("A film has no tune: {0}", error);
                     if (self)
                         self->m_IsReading = false;
                 });
}

void Film::Step(float seconds)
{
    if (!m_HasBegun) {
        m_Waited += seconds;
        if ((m_IsReading || Assets::IsLoading()) && m_Waited < LongestWait)
            return;
        Begin();
    }
    m_Time += seconds;
    Show(m_Time);
    if (m_Time >= m_Seconds && !m_HasEnded)
        End();
}

void Film::Begin()
{
    m_HasBegun = true;
    if (m_Sound && Mixer::Open())
        Mixer::Play(Voice, m_Sound->Play(false), Sounds::IsMuted(Group) ? 0 : Sounds::Volume(Group));
}

void Film::End()
{
    m_HasEnded = true;
    for (const auto& mark : m_Running)
        mark->SetActive(false);
    for (const auto& mark : m_Earned)
        mark->SetActive(true);
    if (OnEnd)
        World::Guard(*this, OnEnd);
}

void Film::Show(float seconds)
{
    Object().ForEachBelow<Role>([=](Role& role) { role.Show(seconds); });
    Object().ForEachBelow<SpriteAnimation>([=](SpriteAnimation& effect) { effect.ShowAt(seconds); });
    const float left = std::max(m_Seconds - seconds, 0.0f);
    m_Ring->SetFillAmount(left / m_Seconds);
    m_Left->SetContent(std::to_string(static_cast<int>(std::ceil(left))));
}

void Film::Close()
{
    const auto closed = std::move(OnClose);
    Object().Destroy();
    if (closed)
        closed();
}

} // namespace services
