/*
 * Turns a fresh touch of the first finger into a short tap effect and, where allowed, a second
 * effect that follows the finger until it lifts. Update starts both. The long one is run by two
 * tasks side by side, one moving it each frame and the other waiting for the release. They share
 * isHold, which also keeps a second follower from starting, and effects are placed at pointer.
 * TapEffects creates the component on its first Initialize and passes calls on to it.
 */
#include "client/ui/TapEffectManager.h"

#include "client/frame/HistoryManager.h"
#include "client/ui/MainButton.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"

#include <algorithm>
#include <array>

namespace k7n {

using engine::Node;
using engine::Touch;
using engine::TouchPhase;

REGISTER_COMPONENT(TapEffectManager, Component, effectParent, tapEffectPrefab, longPressEffectPrefab)

namespace {

constexpr std::array<std::string_view, 23> ScenesWithLongPressEffect{"HomeScene",
                                                                     "GachaHomeScene",
                                                                     "GachaAnimationScene",
                                                                     "LoginBonusScene",
                                                                     "DailyLoginBonusScene",
                                                                     "TotalLoginBonusScene",
                                                                     "SpecialSpecialLoginBonusScene",
                                                                     "GeneralSpecialLoginBonusScene",
                                                                     "CharacterBirthdayLoginBonusScene",
                                                                     "UserBirthdayLoginBonusScene",
                                                                     "CampaignScene",
                                                                     "Campaign_BirthDayScene",
                                                                     "StoryCharacterSelectScene",
                                                                     "StaffDataGalleryImageScene",
                                                                     "SpinTopScene",
                                                                     "SpinSelectScene",
                                                                     "SpinScene",
                                                                     "SpinCardSelectorScene",
                                                                     "SpinCostumeSelectScene",
                                                                     "SpinAlbumScene",
                                                                     "SpinAlbumKeepScene",
                                                                     "SpinAlbumTerminalScene",
                                                                     "SpinSnapPreviewScene"};

/// The first finger, while it is on the screen.
const Touch* PrimaryTouch()
{
    const auto& touches = engine::Input::Get().Touches();
    // Finger 0 alone counts, so further fingers set off no effect and don't prolong a hold.
    const auto first = std::ranges::find(touches, 0, &Touch::fingerId);
    // A touch that has ended or was canceled is treated as gone even while it is still listed, so
    // the release is noticed right away.
    const bool isOn =
        first != touches.end() && first->phase != TouchPhase::Ended && first->phase != TouchPhase::Canceled;
    return isOn ? &*first : nullptr;
}

} // namespace

void TapEffectManager::Update()
{
    // Touches are ignored until Initialize has been called. A finger that stays down is past its
    // Began phase and starts nothing more.
    const Touch* touch = isWatching ? PrimaryTouch() : nullptr;
    if (!touch || touch->phase != TouchPhase::Began)
        return;
    pointer = touch->position;
    PlayTapEffect();
    if (!isHold && IsVisibleLongPressEffect()) {
        // Has to be set before the task runs, because its loop ends as soon as the flag is false.
        isHold = true;
        PlayLongPressEffect().Forget();
    }
}

void TapEffectManager::PlaceAtPointer(Node& effect)
{
    effect.SetLocalPosition(ScreenToLocal(*effectParent, pointer));
}

void TapEffectManager::PlayTapEffect()
{
    Node* effect = Instantiate(*tapEffectPrefab, effectParent);
    PlaceAtPointer(*effect);
    DestroyLater(effect).Forget();
}

Task<> TapEffectManager::PlayLongPressEffect()
{
    const Ref<LongPressEffect> effect = Instantiate(longPressEffectPrefab, effectParent);
    ReleaseLongPressWaiter(effect).Forget();
    while (isHold && effect) {
        // Once the finger is gone, the last position stays in use until the waiter clears isHold.
        if (const Touch* touch = PrimaryTouch())
            pointer = touch->position;
        PlaceAtPointer(effect->GetNode());
        co_await engine::NextFrame(DestroyToken());
    }
}

Task<> TapEffectManager::ReleaseLongPressWaiter(Ref<LongPressEffect> eff)
{
    co_await engine::WaitUntil([] { return !PrimaryTouch(); }, DestroyToken());
    // Cleared before the effect is checked: even if the effect is already gone, a later press must
    // be able to start a new one.
    isHold = false;
    if (!eff)
        co_return;
    eff->Stop();
    DestroyLater(&eff->GetNode()).Forget();
}

Task<> TapEffectManager::DestroyLater(Ref<Node> effect)
{
    // Counts unscaled time, so a slowed or paused game doesn't keep effects around. The node is
    // checked again afterwards, since it may have been destroyed in the meantime.
    co_await engine::DelayUnscaled(1000, DestroyToken());
    if (effect)
        effect->Destroy();
}

bool TapEffectManager::IsVisibleLongPressEffect() const
{
    return isShowableLongPressEffect &&
           std::ranges::find(ScenesWithLongPressEffect, HistoryManager::GetLastLoadedSceneName()) !=
               ScenesWithLongPressEffect.end();
}

// TapEffects

void TapEffects::Initialize()
{
    if (!manager) {
        Node* root = engine::SceneManager::Get().Persistent().AddRoot("TapEffects");
        manager = engine::Instantiate("tapEffects", root)->Get<TapEffectManager>();
    }
    manager->Initialize();
}

void TapEffects::SetIsShowableLongPressEffect(bool value)
{
    // Before Initialize there is no component to hold the value, so the call has no effect and the
    // switch keeps its initial true.
    if (manager)
        manager->SetIsShowableLongPressEffect(value);
}

} // namespace k7n
