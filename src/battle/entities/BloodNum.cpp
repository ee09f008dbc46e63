/*
 * Shows the number of a hit and finds it a place where it can be read. On show the text, colour
 * and size are set and the canvas is scaled to the crowd; only then can the space it takes be
 * measured and a free spot be sought. The numbers on display share one list, which serves both the
 * search for a spot and the limit on how many may appear. Showing adds a number to that list, and
 * hiding takes it out.
 */
#include "battle/entities/BloodNum.h"

#include "battle/combat/Crowd.h"
#include "core/NumberUtility.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Fields.h"
#include "engine/ui/CanvasGroup.h"

#include <algorithm>
#include <array>
#include <vector>

namespace Corvane
{

REGISTER_COMPONENT(BloodNum);

namespace
{

constexpr double ReadableTime = 0.8; // then it has faded so far that another may cover it
constexpr int MostRows = 6;
constexpr float DigitHeight = 0.95f; // of the size, with the outline

// Bare pointers, valid because OnHide removes them.
std::vector<const BloodNum*> s_InTheAir;

constexpr size_t MostInTheAir = 120;
size_t s_Asked = 0; // in this frame: they appear in the next one
uint32_t s_AskedIn = 0;

} // namespace

bool BloodNum::HasRoom()
{
    if (s_AskedIn != engine::Clock::Frame()) {
        s_AskedIn = engine::Clock::Frame();
        s_Asked = 0;
    }
    // Requests of this frame count as if already shown: with 118 in the air the first two get room
    // and the third is refused.
    return s_InTheAir.size() + s_Asked++ < MostInTheAir;
}

void BloodNum::Describe(engine::Fields& f)
{
    f("m_TxtSize", m_TxtSize);
    f("m_TxtSizeMax", m_TxtSizeMax);
    f("m_OverHead", m_OverHead);
    f("m_OnHouse", m_OnHouse);
    f("m_HouseBar", m_HouseBar);
}

void BloodNum::OnShow(const framework::UserData& userData)
{
    TimedEntity::OnShow(userData);
    const auto data = GetData<BloodNumData>();
    if (!data) {
        engine::Log::Error("BloodNum data is invalid.");
        return;
    }
    StartTime(data->KeepTime);
    ShowNumber(*data);
}

void BloodNum::OnHide(bool isShutdown, const framework::UserData& userData)
{
    // Must happen on each hide, or the entry would go on taking up one of the places and FindRoom
    // would read a number that is no longer shown.
    std::erase(s_InTheAir, this);
    TimedEntity::OnHide(isShutdown, userData);
}

void BloodNum::ShowNumber(const BloodNumData& data)
{
    engine::SceneObject* canvas = Object().Find("BloodNum/Canvas");
    const engine::SceneObject* right = canvas ? canvas->Find("TextRight") : nullptr;
    const engine::SceneObject* left = canvas ? canvas->Find("TextLeft") : nullptr;
    auto* rightText = right ? right->Get<engine::Text>() : nullptr;
    auto* leftText = left ? left->Get<engine::Text>() : nullptr;
    if (!rightText || !leftText) {
        engine::Log::Error("Failed to find Text components in BloodNum/Canvas!");
        return;
    }

    engine::Color color;
    int size = m_TxtSize;
    constexpr double almost = 1 + 1e-6; // 1.15 × 40 is a little less than 46
    std::string text = NumberUtility::FormatForUI(data.Num * almost, false);
    // A hit too small to be displayed still shows as 1.
    if (text == "0")
        text = "1";
    switch (data.HitType) {
    case HitType::Crit:
    case HitType::HeroSkill103:
        color = {213 / 255.0f, 19 / 255.0f, 19 / 255.0f};
        size = m_TxtSizeMax;
        break;
    case HitType::Block:
        color = {26 / 255.0f, 231 / 255.0f, 1};
        text = "Block";
        break;
    case HitType::LifeSteal:
        color = {0, 1, 0};
        size = m_TxtSizeMax;
        break;
    default:
        break;
    }

    // Only one of the two texts is on at a time: the right one for direction -1, the left one for
    // anything else.
    const bool isEnemy = data.Dir == -1;
    rightText->Object().SetActive(isEnemy);
    leftText->Object().SetActive(!isEnemy);
    engine::Text& shown = isEnemy ? *rightText : *leftText;
    engine::TextStyle style = shown.Style();
    style.size = static_cast<float>(size);
    shown.SetStyle(style);
    shown.SetColor(color);
    shown.SetContent(text);

    const CrowdLook look = CrowdLook::Now();
    shown.Object().GetOrAdd<engine::CanvasGroup>().SetAlpha(look.alpha);
    // The scale is remembered from the first show, because the line below overwrites it. Read anew
    // on a second show, a crowd's 0.65 would be applied twice and give about 0.42.
    if (m_CanvasScale == 0)
        m_CanvasScale = canvas->LocalScale().x;
    canvas->SetLocalScale(engine::Vec3(m_CanvasScale, m_CanvasScale, 1) * look.size);
    // Comes last, as the search measures the text with its final content, style and scale.
    shown.Object().SetActive(FindRoom(*canvas, shown, data.OnHouse));
}

// Blows of a crowd land in one place, so a number that would cover another or the bar of a house goes beside or above
// it, and stays away when all that is full. Those of a house go down its wall: above the bar they would belong to
// nothing.
bool BloodNum::FindRoom(engine::SceneObject& canvas, engine::Text& text, bool onHouse)
{
    using engine::Vec2;
    // Already includes the crowd's shrinking, so smaller numbers also stand closer together.
    const float unit = canvas.LocalScale().y;
    const Vec2 size((text.TextSize().x + text.Style().outline) * unit, text.Style().size * unit * DigitHeight);
    const Vec2 origin = Object().Position().XY(), start = origin + Vec2(0, onHouse ? m_OnHouse : m_OverHead);
    const float nextRow = onHouse ? -1 : 1;
    const engine::Rect sight = engine::Camera::Main()->Sight();
    const double now = engine::Clock::GameTime();
    const auto isFree = [&] {
        // Distance from the middle of the view to the outer edge of the number, the same on both
        // sides: with the middle at 0, a number from 3 to 5 and one from -5 to -3 both give 5.
        // That lets one corner, m_HouseBar, stand for the left and the right bar.
        const float farthest = std::max(sight.Center().x - m_Room.min.x, m_Room.max.x - sight.Center().x);
        const bool isOverBar = farthest > m_HouseBar.x && m_Room.max.y > m_HouseBar.y;
        return !isOverBar && std::ranges::none_of(s_InTheAir, [&](const BloodNum* other) {
            // Numbers past their readable time no longer block a place, though they stay in the
            // list until hidden.
            return other->m_FadesAt > now && other->m_Room.Overlaps(m_Room);
        });
    };
    bool hasRoom = false;
    for (int i = 0; i < MostRows * 3 && !hasRoom; ++i) {
        // Tries the middle, then one width to the right, then one to the left, before going on to
        // the next row: i = 4 is the right place in the second row. Rows go up over a unit and
        // down on a house.
        Vec2 middle = start + Vec2(std::array{0.0f, 1.0f, -1.0f}[i % 3], static_cast<float>(i / 3) * nextRow) * size;
        // Pushes the number back inside the view; if it is wider than the view, its left edge
        // wins.
        middle.x = std::max(sight.min.x + size.x / 2, std::min(middle.x, sight.max.x - size.x / 2));
        m_Room = {middle - size / 2, middle + size / 2};
        // The canvas moves relative to its entity, so the origin is taken off again.
        canvas.SetLocalPosition(engine::Vec3(middle - origin));
        hasRoom = isFree();
    }
    // Without room the time is already over, so this unseen number blocks nobody.
    m_FadesAt = hasRoom ? now + ReadableTime : now;
    // Added after the search, so it cannot collide with itself; even a number without room is
    // listed and counts towards the limit.
    s_InTheAir.push_back(this);
    return hasRoom;
}

} // namespace Corvane
