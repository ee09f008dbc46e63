/*
 * Plays the change from an old place to a better one. OnInit remembers where the old text stands,
 * OnOpen puts both texts back to the start, and after startWaitTime RankingChange moves and fades
 * them. Since the animation leaves both moved and faded, each opening has to restore them first.
 */
#include "events/rankings/RankingsGoldCupLevelUpForm.h"

#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Tween.h"
#include "events/rankings/RankingManager.h"

namespace Corvane
{

REGISTER_COMPONENT(RankingsGoldCupLevelUpForm);

void RankingsGoldCupLevelUpForm::Describe(engine::Fields& f)
{
    f("oldRankText", oldRankText);
    f("newRankText", newRankText);
    f("startWaitTime", startWaitTime);
    f("duration", duration);
    f("startYOffset", startYOffset);
}

void RankingsGoldCupLevelUpForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // Read once, before an animation has moved the text. Read in OnOpen, it could be the spot
    // where the last one ended.
    m_Place = oldRankText->Object().Rect()->AnchoredPosition();
}

void RankingsGoldCupLevelUpForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    const auto [oldRank, newRank] = userData.Or<RankingGoldCupUpBO>({0, 0});
    engine::SceneObject &before = oldRankText->Object(), &after = newRankText->Object();
    // Tweens of an earlier opening would go on and overwrite the values set below.
    engine::Tweens::Kill(before);
    engine::Tweens::Kill(after);
    oldRankText->SetContent(std::to_string(oldRank));
    newRankText->SetContent(std::to_string(newRank));
    // GetOrAdd also makes sure that both texts have the CanvasGroup which RankingChange takes
    // without a check.
    before.GetOrAdd<engine::CanvasGroup>().SetAlpha(1);
    before.Rect()->SetAnchoredPosition(m_Place);
    after.GetOrAdd<engine::CanvasGroup>().SetAlpha(0);
    after.Rect()->SetAnchoredPosition({m_Place.x, startYOffset});
    CallAfter(startWaitTime, [this] { RankingChange(); });
}

void RankingsGoldCupLevelUpForm::RankingChange()
{
    using engine::Tweens;
    UISoundManager::PlayRankingsGoldCupLevelUpSound();
    engine::SceneObject &before = oldRankText->Object(), &after = newRankText->Object();
    // Goes as far beyond m_Place as the new text comes from below it. With y 50 and an offset of
    // -100 it ends at 200, so both travel 150.
    Tweens::Slide(before, {m_Place.x, 2 * m_Place.y - startYOffset}, duration); // makes room
    Tweens::Slide(after, m_Place, duration);
    Tweens::Fade(*after.Get<engine::CanvasGroup>(), 1, 0.8f * duration);
    // Waits for the first half. With a duration of 2 the old text fades from second 1 to 2, while
    // the new one is fully visible at 1.6.
    Tweens::Fade(*before.Get<engine::CanvasGroup>(), 0, 0.5f * duration).Delay(0.5f * duration);
}

} // namespace Corvane
