/*
 * Shows either up to two models before a background or one card picture, and changes from one to
 * the other. ShowModels and ShowCard each take a number from wishes and compare it after loading,
 * so that an older call which finishes late gives way to the newer one. ShowModels removes the
 * card picture first and sets background and light before Place loads or reuses the models.
 * ShowCard keeps the models until its picture has loaded, then calls RemoveModels. PlaceModel and
 * Light read the shared standsBack and lightingFileName, so a model that arrives later gets the
 * same size and light.
 */
#include "game/home/HomeStage.h"

#include "client/frame/services/Cards.h"
#include "client/frame/services/Home.h"
#include "client/models/PuppetLighting.h"
#include "client/ui/MainButton.h"
#include "client/ui/OptionalParts.h"
#include "client/ui/illust/CardIllustAnimation.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/scene/Templates.h"
#include "schema/ITable.h"

#include <algorithm>

namespace k7n::Home {

using engine::Tweens;

REGISTER_COMPONENT(HomeStage, Component, homeBG, defaultBgSprite, puppetParent, centerPos, leftPos, rightPos,
                   puppetMidBtn, puppetLeftBtn, puppetRightBtn, cardBtn, cardIllustParent, cardIllustPrefab)

namespace {

/// The place lies at -10, all that can be touched at 0.
constexpr int BehindTheScreen = -5;

constexpr float SizeFurtherBack = 0.3F;
constexpr float HeightFurtherBack = 414;
constexpr float LeftEndFurtherBack = -75; ///< Beside them is room for their words.

} // namespace

// Models

Task<> HomeStage::ShowModels(Models& cons, BackgroundId backgroundId)
{
    // The task goes on using cons after its waits, so the caller must keep it alive until the task
    // has ended.
    const int wish = ++wishes;
    if (cardIllust)
        cardIllust->GetNode().Destroy();
    currentCard = {};
    ShowPart(cardBtn, false);
    ShowBackground(backgroundId);
    // Light reads this member, so it has to be set before Place is called.
    lightingFileName = backgroundUtil->GetHomeLightingFileName(backgroundId);

    const bool areTwo = cons[1].characterId != CharacterId{};
    ShowPart(puppetMidBtn, !areTwo);
    ShowPart(puppetLeftBtn, areTwo);
    ShowPart(puppetRightBtn, areTwo);
    co_await Place(0, cons[0], areTwo ? leftPos : centerPos, wish);
    if (wish == wishes)
        co_await Place(1, cons[1], rightPos, wish);
    if (wish != wishes)
        co_return;
    // Two look at each other, until one of them speaks.
    constexpr std::array<std::string_view, 2> towardsTheOther{"eye_l", "eye_r"};
    for (std::size_t i = 0; i < models.size(); ++i) {
        if (models[i].puppet)
            models[i].puppet->PlayEyeDirection(areTwo ? towardsTheOther[i] : "eye_off");
    }
}

void HomeStage::ShowBackground(BackgroundId id)
{
    // RemoveModels turns this node off behind a card, so it must be turned on again here.
    homeBG->GetNode().SetActive(true);
    background.Show(homeBG, backgroundUtil->GetHomeBackgroundFileName(id), defaultBgSprite);
}

Task<> HomeStage::Place(int place, PuppetCon& con, engine::Vec2 pos, int wish)
{
    Shown& shown = models[static_cast<std::size_t>(place)];
    // This is the place at the front; the shift that PlaceModel makes when standing back is not
    // written to con.
    con.pos = pos;
    // A model whose file is unchanged is kept, and is just moved and lit again further down.
    if (shown.puppet && (shown.file != con.filename || con.characterId == CharacterId{}))
        shown.puppet->GetNode().Destroy();
    if (con.characterId == CharacterId{} || con.filename.empty()) {
        con.puppetCon = nullptr;
        co_return;
    }
    if (!shown.puppet) {
        shown.file = con.filename;
        const Ref<PuppetController> made = co_await PuppetManager::GetOrMake().GeneratePuppetAsync(
            con.filename, puppetParent, pos, PuppetScene::Home, false, true, DestroyToken());
        if (!made)
            co_return;
        // The loaded model is not in models yet, so no other method could find it; without this it
        // would stay beside those of the newer wish.
        if (wish != wishes) {
            made->GetNode().Destroy();
            co_return;
        }
        // Stored before the wait for the light, so that RemoveModels or a newer Place can destroy
        // it meanwhile. That is why shown.puppet is tested again before the fade.
        shown.puppet = made;
        PlaceModel(*made, pos, 0);
        made->SetLayer(BehindTheScreen);
        made->AddLookFunction({});
        co_await Light(*made);
        if (!shown.puppet)
            co_return;
        shown.puppet->Fade(1, 0.3F);
    } else {
        PlaceModel(*shown.puppet, pos, 0);
        co_await Light(*shown.puppet);
    }
    con.puppetCon = shown.puppet;
}

void HomeStage::PlaceModel(PuppetController& puppet, engine::Vec2 pos, float seconds) const
{
    // At the back all stand at one height, and x is held at -75 or more: of the default places,
    // -330 becomes -75 while 330 stays.
    if (standsBack)
        pos = {std::max(pos.x, LeftEndFurtherBack), HeightFurtherBack};
    puppet.Move(pos, seconds);
    puppet.SetScale(standsBack ? SizeFurtherBack : 1, seconds);
}

void HomeStage::StandBack(bool value)
{
    // PlaceModel reads standsBack, so it is set before the models are moved.
    standsBack = value;
    const bool areTwo = models[0].puppet && models[1].puppet;
    const std::array places{areTwo ? leftPos : centerPos, rightPos};
    for (std::size_t i = 0; i < models.size(); ++i) {
        if (models[i].puppet)
            PlaceModel(*models[i].puppet, places[i], 0.25F);
    }
}

void HomeStage::Greet()
{
    constexpr float Length = 3.2F;
    for (const Shown& shown : models) {
        if (!shown.puppet)
            continue;
        PuppetController* puppet = shown.puppet;
        puppet->PlayEmotionNames({"ac_aisatsu01", "exp_laugh02", "eye_off", "tere_off"});
        Tweens::DelayedCall(Length, [puppet] { puppet->PlayExpression("exp_smile01", 0.35F); })
            .SetTarget(puppet);
    }
}

Task<> HomeStage::Light(PuppetController& puppet) const
{
    auto* converter = puppet.GetNode().Get<PuppetLightingConverter>();
    // A kept model may still carry the converter and material of an earlier light, so both are
    // taken off when the new place has no lighting file.
    if (lightingFileName.empty()) {
        if (converter)
            converter->Destroy();
        puppet.SetMaterial(nullptr);
        co_return;
    }
    if (!converter)
        converter = puppet.GetNode().AddComponent<PuppetLightingConverter>();
    co_await converter->Initialize(lightingFileName);
    converter->SetEdge(1, 0.55F); // Faces stay warm, and stand out from the room.
}

Task<> HomeStage::RefreshLight(BackgroundId id)
{
    // Nothing is lost behind a card, since ShowModels looks up background and light anew.
    if (cardIllust)
        co_return;
    ShowBackground(id);
    const std::string light = backgroundUtil->GetHomeLightingFileName(id);
    if (light == lightingFileName)
        co_return;
    lightingFileName = light;
    for (const Shown& shown : models) {
        if (shown.puppet)
            co_await Light(*shown.puppet);
    }
}

void HomeStage::RemoveModels()
{
    for (Shown& shown : models) {
        if (shown.puppet)
            shown.puppet->GetNode().Destroy();
        shown = {};
    }
    for (MainButton* button : {puppetMidBtn.Get(), puppetLeftBtn.Get(), puppetRightBtn.Get()})
        ShowPart(button, false);
    homeBG->GetNode().SetActive(false);
}

// Cards

Task<> HomeStage::ShowCard(CharacterCardId card, bool isMoving, float fromX)
{
    ShowPart(cardBtn, true);
    if (cardIllust && currentCard == card)
        co_return; // It may still be on its way, and has the models to remove then.
    const int wish = ++wishes;
    currentCard = card;
    CardIllustAnimation* next = engine::Instantiate(cardIllustPrefab, cardIllustParent);
    next->GetNode().SetActive(true);
    next->GetNode().SetAsFirstSibling();
    next->Init(true, true);
    next->SetCharacterCard(card, CardIllustType::Home, isMoving);
    const Ref<CardIllustAnimation> made = next;
    // From here on ShowModels or a further ShowCard can remove the new picture while it loads. The
    // old one is now held by this call alone.
    const Ref<CardIllustAnimation> old = std::exchange(cardIllust, made);
    // The old picture stays until the new one can take its place.
    co_await made->WaitLoadIllust();
    // The reference made is empty if its picture was destroyed during the wait. The first card has
    // no old one to cover and appears without sliding.
    if (old && made && wish == wishes) {
        engine::Node& node = made->GetNode();
        node.SetAsLastSibling();
        auto* group = node.GetOrAdd<engine::CanvasGroup>();
        group->SetAlpha(0);
        node.SetAnchoredPosition({fromX, 0});
        Tweens::Fade(group, 1, 0.167F);
        co_await Tweens::Move(&node, {0, 0}, 0.167F).SetEase(engine::Ease::OutQuad).Wait();
    }
    // This also runs for an outdated call, as cardIllust no longer leads to the old picture. The
    // models go only for the newest wish, or those of a later ShowModels would vanish.
    if (old)
        old->GetNode().Destroy();
    // Behind the picture, nobody needs to breathe.
    if (wish == wishes)
        RemoveModels();
}

void HomeStage::SetMoving(bool value)
{
    // The value is not kept for later: the next card gets its own through isMoving.
    if (cardIllust)
        cardIllust->SetPlayAnimation(value, true);
}

} // namespace k7n::Home
