/*
 * Dresses a screen for one character: the tinted ground, and the standing picture with its
 * position and scale. FindByCharacterId gathers picture and place, and ShowTachie applies them to
 * an image.
 */
#include "game/encyclopedia/CastPictures.h"

#include "client/frame/CharacterResourceData.h"
#include "client/frame/services/Downloads.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"

#include <algorithm>

namespace k7n::StaffData {

REGISTER_COMPONENT(CastGround, Component, tints)
REGISTER_COMPONENT(StaffDataTachieData, Component, tachiePosAndScales)

namespace {

constexpr CharacterId First{1};

} // namespace

void CastGround::Show(const engine::Color& color)
{
    constexpr float seconds = 0.25F;
    // The first colour is set at once; later ones fade in from the colour before.
    const bool isFirst = !std::exchange(isShown, true);
    for (engine::Graphic* tint : tints) {
        // Each tint keeps its own transparency: a tint with alpha 0.3 stays at 0.3 whatever alpha
        // the colour brings.
        const engine::Color shown = color.WithAlpha(tint->GetColor().a);
        // A fade still running would go on writing its old colour over the new one.
        engine::Tweens::Kill(tint);
        if (isFirst)
            tint->SetColor(shown);
        else
            engine::Tweens::ChangeColor(tint, shown, seconds);
    }
}

void ShowTachie(engine::Image& image, const TachieData& data)
{
    image.SetSprite(data.Sprite);
    image.SetNativeSize(); // Its own scale is free for animations.
    // Must follow the native size, which it multiplies: 100 by 200 at a scale of 1.84 becomes 184
    // by 368.
    image.GetNode().SetSize(image.GetNode().Size() * data.Scale);
    image.GetNode().SetLocalPosition(data.Position);
}

TachieData StaffDataTachieData::FindByCharacterId(CharacterId id) const
{
    const CharacterResourceData& cast = *downLoadUtil->GetCharacterResourceData();
    TachieData data;
    data.Sprite = engine::Sprite::TryLoad(cast.FindByCharacterId(id).bustUpChara_Img);
    if (!data.Sprite)
        data.Sprite = engine::Sprite::TryLoad(cast.FindByCharacterId(First).bustUpChara_Img);
    // Picture and place fall back separately, so a character may have an own picture at the first
    // one's place. If neither is listed, the defaults of TachieData remain.
    auto place = std::ranges::find(tachiePosAndScales, id, &TachiePosAndScale::CharacterId);
    if (place == tachiePosAndScales.end())
        place = std::ranges::find(tachiePosAndScales, First, &TachiePosAndScale::CharacterId);
    if (place != tachiePosAndScales.end()) {
        data.Position = place->Position;
        data.Scale = place->Scale;
    }
    return data;
}

} // namespace k7n::StaffData
