#pragma once

#include "core/screens/UGuiForm.h"

#include <type_traits>
#include <vector>

namespace Corvane
{

// Prizes that appear one after the other, each in its place. A tap shows the rest at once, the next one closes. Derived
// screens fill the places and then let them appear.
class RevealForm : public UGuiForm
{
public:
    void CloseFram();

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

protected:
    // Those that there is no place for are left out. Golden ones are heard.
    template <class Place, class Prize>
    void Reveal(const std::vector<Prize>& prizes, bool (*isGolden)(const std::type_identity_t<Prize>&) = nullptr)
    {
        const size_t count = std::min(prizes.size(), m_Prizes->ChildCount());
        PlaceFirst(count == 1);
        m_Golden.clear();
        for (size_t i = 0; i < count; ++i) {
            PlaceAt<Place>(i).Fill(prizes[i]);
            m_Golden.push_back(isGolden && isGolden(prizes[i]));
        }
        StartRoutine(Reveal(count));
    }

    template <class Place>
    Place& PlaceAt(size_t index) const
    {
        return *m_Prizes->Child(index).Get<Place>();
    }

    // How long a prize is the last one.
    virtual double SecondsAlone(size_t /*index*/) const { return displayInterval; }

    // What still happens to several prizes once all are there. Only then a tap closes.
    virtual engine::Routine AfterLast() { co_return; }

private:
    void PlaceFirst(bool isAlone);
    engine::Routine Reveal(size_t count);

    engine::Ref<engine::SceneObject> m_Prizes; // the places, one below it for each prize
    engine::Ref<engine::SceneObject> m_Middle; // where a single one lies
    engine::Vec2 m_FirstPlace;
    std::vector<bool> m_Golden; // of each prize
    float displayInterval = 0.3f;
    bool isClose = false;      // all is shown
    bool isShowTenAll = false; // the player doesn't want to wait
};

} // namespace Corvane
