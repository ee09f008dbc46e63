#include "services/DeviceAds.h"

#include "engine/base/Delay.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Store.h"
#include "engine/scene/SceneObject.h"
#include "services/AdTrouble.h"
#include "services/Film.h"

#include <algorithm>

using engine::Delay;

namespace services
{
namespace
{

DeviceAds s_DeviceAds;

// The one after the film that was on last, also across restarts: all are seen equally often, and none twice in a row.
std::string NextFilm()
{
    constexpr const char* Key = "Ads.LastFilm";
    const std::vector<std::string> films = engine::ParseJson(engine::Assets::Read("Assets/GameMain/Films/Films.json"));
    if (films.empty())
        throw std::runtime_error("there are no films");
    engine::Store& store = engine::Store::Installation();
    const auto* last = store.Get<std::string>(Key);
    const size_t next = last ? std::ranges::find(films, *last) - films.begin() + 1 : 0;
    store.Set(Key, films[next < films.size() ? next : 0]); // lasts from the next save on
    return films[next < films.size() ? next : 0];
}

class FilmAd : public RewardedAd
{
public:
    explicit FilmAd(std::string unitId) : m_UnitId(std::move(unitId)) {}

    ~FilmAd() override
    {
        if (m_Screen)
            m_Screen->Object().Destroy();
    }

    bool CanShow() const override { return !m_IsUsed; }

    void Show(std::function<void(double, const std::string&)> reward) override
    {
        m_IsUsed = true;
        m_Reward = std::move(reward);
        Later(&FilmAd::Open);
    }

    std::string UnitId() const override { return m_UnitId; }
    std::string Response() const override { return "a film of this device"; }

private:
    void Later(void (FilmAd::*step)())
    {
        Delay::Call(0, [this, step, life = std::weak_ptr(m_Life)] {
            if (life.lock())
                (this->*step)();
        });
    }

    template <class... Args>
    static void Tell(const std::function<void(Args...)>& event, const std::type_identity_t<Args>&... args)
    {
        if (event)
            event(args...);
    }

    void Open()
    {
        try {
            if (AdTrouble::CannotOpen)
                throw std::runtime_error("the screen is taken");
            m_Screen = &Film::Open(NextFilm());
        } catch (const std::exception& error) {
            Tell(events.failedToOpen, error.what());
            return;
        }
        m_Screen->OnEnd = [this] { GiveReward(); };
        m_Screen->OnClose = [this] { Later(&FilmAd::Close); };
        Tell(events.opened);
        Tell(events.impression);
    }

    void GiveReward()
    {
        const AdValue value{2500, "USD", "Estimated"};
        if (AdTrouble::PaidBeforeReward)
            Tell(events.paid, value);
        Tell(m_Reward, 1, "film");
        if (AdTrouble::PaidAfterReward)
            Tell(events.paid, value);
    }

    void Close() { Tell(events.closed); }

    const std::string m_UnitId;
    const std::shared_ptr<bool> m_Life = std::make_shared<bool>();
    std::function<void(double, const std::string&)> m_Reward;
    engine::Ref<Film> m_Screen;
    bool m_IsUsed = false;
};

} // namespace

AdsService* AdsService::Current = &s_DeviceAds;

void DeviceAds::Initialize(std::function<void(const std::optional<Status>&)> done)
{
    Delay::Call(0, [done = std::move(done)] {
        if (AdTrouble::InitFails)
            done({});
        else
            done(Status{{"Films", "Ready"}});
    });
}

void DeviceAds::Load(const std::string& unitId,
                     std::function<void(std::unique_ptr<RewardedAd>, const std::string&)> done)
{
    if (AdTrouble::LoadHangs)
        return;
    Delay::Call(LoadSeconds, [unitId, done = std::move(done)] {
        if (AdTrouble::LoadFails)
            done(nullptr, "there is no film today");
        else
            done(std::make_unique<FilmAd>(unitId), {});
    });
}

void DeviceAds::OpenInspector(std::function<void(const std::string&)> done)
{
    Delay::Call(0, [done = std::move(done)] { done("there is nothing to inspect on this device"); });
}

} // namespace services
