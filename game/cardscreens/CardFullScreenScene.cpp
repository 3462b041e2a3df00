/*
 * Shows one card illustration over the whole screen, and has a second screen for trying out
 * positions and scales. In the first, the model takes the card from the scene's data pack and
 * passes it through a bound delegate to the view, which stays transparent until the picture has
 * loaded. In the second, the input handlers store numbers in the view, and Update applies them to
 * the picture each frame.
 */
#include "game/cardscreens/CardFullScreenScene.h"

#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/PinchZoom.h"
#include "client/ui/illust/CardIllustAnimation.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

#include <charconv>

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardFullScreenSceneView, View, cardIllustAnimation, canvasGroup, pinchInPinchOut)
REGISTER_COMPONENT(CardFullScreenSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(DebugCardDetailsSceneView, View, cardIllustAnimation, playBtn, cardIdInput, posXInput,
                   posYInput, scaleInput, scaleScrollbar)
REGISTER_COMPONENT(DebugCardDetailsSceneLifeTimeScope, MVPLifetimeScope)

void CardFullScreenSceneModel::AfterBind()
{
    // The presenter must have bound this delegate to the view by now, as the card is handed over
    // at once.
    SetCardData(sceneDataPack->GetData<CardFullScreenSceneDataPack>().CardData);
    Model::AfterBind();
}

void CardFullScreenSceneView::Initialize()
{
    cardIllustAnimation->Init(true, true);
    // Invisible from the start; Open fades it in when there is a picture to see.
    canvasGroup->SetAlpha(0);
    pinchInPinchOut->SetOnClick(Bind(this, [this] { LeaveScreen().Forget(); }));
}

void CardFullScreenSceneView::SetCardData(Own<CardData> data)
{
    // For support cards the clip stays off and the player's own setting for that card isn't even
    // asked for.
    const bool isOthers = dynamic_cast<const SupportCardData*>(data.Get()) != nullptr;
    cardIllustAnimation->SetCharacterCard(*data, CardIllustType::FullScreen,
                                          !isOthers && cardUtil->GetLiveClipIsPlayed(data->CharacterCardId));
    // Not waited for: the caller goes on while the picture loads.
    Open().Forget();
}

Task<> CardFullScreenSceneView::Open()
{
    // Touches are accepted only after loading. The fade that follows isn't awaited, so a tap can
    // already lead back while the picture is appearing.
    co_await cardIllustAnimation->WaitLoadIllust();
    canvasGroup->SetBlocksRaycasts(true);
    canvasGroup->SetInteractable(true);
    engine::Tweens::Fade(canvasGroup, 1, Duration);
}

Task<> CardFullScreenSceneView::BeforeLeaving()
{
    // Here the fade is awaited, so leaving goes on only when the picture is gone.
    co_await engine::Tweens::Fade(canvasGroup, 0, Duration).Wait();
    canvasGroup->SetBlocksRaycasts(false);
    canvasGroup->SetInteractable(false);
}

// The makers' screen.

namespace {

/// 0 for what is no number.
template <class T>
T ParseNumber(const std::string& text)
{
    T value{};
    // Reads as far as the text makes sense: "12a" gives 12. An empty text, a leading space, a
    // value out of range, or a minus sign for an unsigned type gives 0.
    const auto result = std::from_chars(text.data(), text.data() + text.size(), value);
    return result.ec == std::errc() ? value : T{};
}

std::string Short(float value)
{
    // to_string writes six decimals. 1.5 comes as "1.500000" and is cut to "1.5"; 1050 is cut to
    // "1050." and then loses its point. The point stops the trimming, so the zero of 1050 itself
    // stays.
    std::string text = std::to_string(value);
    text.erase(text.find_last_not_of('0') + 1);
    return text.ends_with('.') ? text.substr(0, text.size() - 1) : text;
}

} // namespace

void DebugCardDetailsSceneView::Initialize()
{
    cardIllustAnimation->Init(true, true);
    cardIdInput->onEndEdit.Add(
        Bind(this, [this](const std::string& text) { CardIdInput(ParseNumber<std::uint32_t>(text)); }));
    posXInput->onEndEdit.Add(
        Bind(this, [this](const std::string& text) { posX = ParseNumber<float>(text); }));
    posYInput->onEndEdit.Add(
        Bind(this, [this](const std::string& text) { posY = ParseNumber<float>(text); }));
    scaleInput->onEndEdit.Add(Bind(this, [this](const std::string& text) {
        scale = ParseNumber<float>(text);
        // The slider holds the scale less 1, so a typed 2.5 puts it at 1.5. Setting it without
        // notice keeps the handler below from writing the text field again.
        scaleScrollbar->SetValueWithoutNotify(scale - 1);
    }));
    scaleScrollbar->onValueChanged.Add(Bind(this, [this](float value) {
        scale = value + 1;
        scaleInput->SetText(Short(scale));
    }));
    playBtn->OnClick.Set(Bind(this, [this] {
        // isPlay starts as true, so the first press stops the animation.
        isPlay = !isPlay;
        cardIllustAnimation->SetPlayAnimation(isPlay, false);
    }));
}

void DebugCardDetailsSceneView::CardIdInput(std::uint32_t id)
{
    // Writes back what was understood: after "abc" the field shows 0. An unknown id then ends in a
    // warning, and the former picture stays.
    cardIdInput->SetText(std::to_string(id));
    const auto card = static_cast<k7n::CharacterCardId>(id);
    if (!table->MstCharacterCardTable->TryFindByCharacterCardId(card)) {
        engine::LogWarning("There is no card " + std::to_string(id));
        return;
    }
    cardIllustAnimation->SetCharacterCard(card, CardIllustType::CardDetails, true);
    // Position and scale carry over from card to card. Filling the fields here also gives them
    // their first texts, as AfterBind calls this with card 1.
    posXInput->SetText(Short(posX));
    posYInput->SetText(Short(posY));
    scaleInput->SetText(Short(scale));
}

void DebugCardDetailsSceneView::Update()
{
    cardIllustAnimation->SetAdjustPos({posX, posY}, scale);
}

} // namespace k7n::CardScreens
