/*
 * Slides banners in beside the screen's edge, holds them for a while and takes them out again.
 * ShowInAppNotification makes a banner in the lowest free row and lets its Open run on its own;
 * once out, the banner reports through SetList, which frees the row. The timer and a swipe both
 * end in Close, and a swipe on one banner closes all. A caller that awaits the task is held back
 * while the rows are full.
 */
#include "client/user/InAppNotification.h"

#include "client/frame/GradientUtil.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"

#include <algorithm>

namespace k7n {
namespace Notification {

REGISTER_COMPONENT(NotificationPop, engine::Component, canvasGroup, background, typeText, text, marks)

using engine::Tweens;

namespace {

// Where a banner stands beside the screen's edge, and when it is there.
constexpr float BeforeX = -660;
constexpr float AfterX = -557;
constexpr float Step = 140;
constexpr float MoveInDuration = 0.167F;
constexpr float OutDuration = 0.233F;
constexpr float FadeDuration = 0.1F;

struct Look
{
    std::string_view name;
    GradientType gradient;
};
Look LookOf(NotificationType type)
{
    switch (type) {
    case NotificationType::Mission:
        return {"ミッション達成", GradientType::Notification_mission};
    case NotificationType::Work:
        return {"おしごと", GradientType::Notification_work};
    case NotificationType::News:
        return {"お知らせ", GradientType::Notification_news};
    case NotificationType::Default:
        break;
    }
    return {"", GradientType::None};
}

} // namespace

engine::Task<> NotificationPop::Open(NotificationInfo notificationInfo, FadeOut OnFadeOut, int index,
                                     engine::Delegate<void()> OnForceClose, int intervalTime)
{
    onForceClose = std::move(OnForceClose);
    Init(index);
    Show(notificationInfo);
    Tweens::Fade(canvasGroup, 1, FadeDuration);
    co_await Tweens::MoveX(&GetNode(), AfterX, MoveInDuration).Wait(DestroyToken());
    // ForceClose may have come during the slide; a banner on its way out must not catch the
    // pointer again.
    canvasGroup->SetBlocksRaycasts(!isClosing);
    co_await Stay(intervalTime);
    Close(std::move(OnFadeOut));
}

engine::Task<> NotificationPop::Stay(int milliseconds)
{
    for (double left = milliseconds / 1000.0; left > 0;) {
        co_await engine::NextFrame(DestroyToken());
        // Only frames with room and without a quiet moment count, so a banner can stay longer than
        // its time.
        if (!QuietMoment::IsNow() && InAppNotification::Instance()->hasRoom)
            left -= engine::Loop::Get().DeltaTime();
    }
}

void NotificationPop::Init(int index)
{
    canvasGroup->SetAlpha(0);
    canvasGroup->SetBlocksRaycasts(false); // Its way leads over the buttons of others.
    // Counted from the template's own height: row 2 stands 280 below it.
    GetNode().SetAnchoredPosition(
        {BeforeX, GetNode().AnchoredPosition().y - Step * static_cast<float>(index)});
}

void NotificationPop::Show(const NotificationInfo& info)
{
    const Look look = LookOf(info.notificationType);
    const TwoColorsGradient* colors = GradientUtil::GetTwoColorsGradient(look.gradient);
    // Without a gradient the background keeps the template's colours.
    if (colors) {
        background->fill = colors->LeftColor;
        background->fillEnd = colors->RightColor;
        background->SetDirty();
    }
    typeText->SetText(look.name);
    text->SetText(info.text);
    for (std::size_t type = 0; type < marks.size(); ++type)
        marks[type]->SetActive(static_cast<std::size_t>(info.notificationType) == type);
}

void NotificationPop::Close(FadeOut OnFadeOut)
{
    // The timer and a swipe can both get here; only the first call counts, and its callback is the
    // one used.
    if (std::exchange(isClosing, true))
        return;
    canvasGroup->SetBlocksRaycasts(false);
    // The opening tweens would otherwise pull against the closing ones.
    Tweens::Kill(canvasGroup);
    Tweens::Kill(&GetNode());
    Tweens::Fade(canvasGroup, 0, OutDuration);
    // The callback comes before Destroy and only after the slide; until then the row counts as
    // taken.
    Tweens::MoveX(&GetNode(), BeforeX, OutDuration).OnComplete([this, OnFadeOut = std::move(OnFadeOut)] {
        OnFadeOut(this);
        GetNode().Destroy();
    });
}

void NotificationPop::OnBeginDrag(engine::PointerEvent& event)
{
    startPos = event.position;
    startTime = engine::Loop::Get().UnscaledTime();
}

/// To the left or upwards sends the banners away.
void NotificationPop::OnEndDrag(engine::PointerEvent& event)
{
    const engine::Vec2 way = event.position - startPos;
    // A drag must last over 0.02 seconds and go more than 10 to the left or up: (-40, 3) counts,
    // (5, 4) doesn't.
    const bool isSwipe = engine::Loop::Get().UnscaledTime() - startTime > 0.02;
    if (isSwipe && (way.x < -10 || way.y > 10))
        onForceClose();
}

} // namespace Notification

using Notification::NotificationPop;

REGISTER_COMPONENT(QuietMoment)
REGISTER_COMPONENT(InAppNotification, SingletonComponent<InAppNotification>, notificationPop, most)

engine::Task<> InAppNotification::ShowInAppNotification(Notification::NotificationInfo notificationInfo)
{
    constexpr int DisplayTime = 3000;
    canForceClose = false;
    NotificationPop* pop = engine::Instantiate(notificationPop, &GetNode());
    const int place = FreePlace();
    list.push_back({pop, place});
    pop->Open(std::move(notificationInfo), engine::Bind(this, &InAppNotification::SetList), place,
              engine::Bind(this, &InAppNotification::ForceClose), DisplayTime)
        .Forget();
    // The new banner is already counted. With most at 3, the third one waits until the list is
    // empty and 333 ms more, with swipes allowed at once; below that, swipes are ignored for 200
    // ms.
    if (static_cast<int>(list.size()) < most) {
        co_await engine::Delay(200);
        canForceClose = true;
        co_return;
    }
    canForceClose = true;
    co_await engine::WaitUntil([this] { return list.empty(); });
    co_await engine::Delay(333);
}

int InAppNotification::FreePlace() const
{
    // The lowest row that no banner holds: with 0 and 2 taken it is 1.
    int place = 0;
    while (std::ranges::count(list, place, &Shown::place) > 0)
        ++place;
    return place;
}

void InAppNotification::SetList(NotificationPop* pop)
{
    std::erase_if(list, [pop](const Shown& shown) { return shown.pop.Get() == pop; });
}

void InAppNotification::ForceClose()
{
    if (!canForceClose)
        return;
    // Close changes the list only when its slide ends, so the loop isn't disturbed.
    for (const auto& [pop, place] : list)
        if (pop)
            pop->Close(engine::Bind(this, &InAppNotification::SetList));
}

void InAppNotification::DestroyAllPop()
{
    // The list is emptied here because these banners go without Close and its callback; a
    // ShowInAppNotification that waits for an empty list can then go on.
    for (const auto& [pop, place] : std::exchange(list, {}))
        if (pop)
            pop->GetNode().Destroy();
}

} // namespace k7n
