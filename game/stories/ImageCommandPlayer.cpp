/*
 * Shows, changes, moves and closes the pictures of a story, each found again by its system name.
 * PlayCommand hands a command to the method for its kind; Show enters the picture in dict and its
 * name in imageNameDict, which Close uses to take away a whole type at once. Pictures of the type
 * "Background" are places: the newest is kept in lastBgImage, fills the width of the stage and
 * carries the material that FocusOnPeople softens. That material is lost during a masked fade, so
 * Reveal puts it back at the end.
 */
#include "game/stories/ImageCommandPlayer.h"

#include "client/frame/RenderFeatureManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Finally.h"
#include "engine/core/Strings.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "game/stories/ChatCommandPlayer.h"
#include "game/stories/PuppetCommandPlayer.h"
#include "game/stories/StoryController.h"

#include <algorithm>

namespace k7n::Story {

using engine::Color;
using engine::Image;
using engine::Tweens;

REGISTER_COMPONENT(ImageCommandPlayer, CommandPlayer, storyImgPrefab)

namespace {

constexpr std::string_view Background = "Background";
constexpr engine::Vec2 AnyScreen{5000, 5000};
constexpr std::string_view PlaceShader = "K7N/Place";
constexpr std::string_view Softness = "_Softness";

/// Pictures that come and go along a shape.
struct MaskedFade
{
    std::string_view word;
    int mask; ///< Upwards and downwards from the middle; out from the middle; from the right.
    bool isInverted;
};
// Each shape serves two words, once as it is and once inverted: "右" and "左" both use mask 2.
constexpr MaskedFade MaskedFades[] = {{"中心縦", 0, false}, {"外縦", 0, true}, {"外", 1, false},
                                      {"中心", 1, true},    {"右", 2, false},  {"左", 2, true}};

} // namespace

void ImageCommandPlayer::Init()
{
    // The map is emptied before the pictures are destroyed, so nothing can be found in it while
    // they go.
    for (const auto& [name, image] : std::exchange(dict, {})) {
        if (image)
            image->GetNode().Destroy();
    }
    imageNameDict.clear();
    lastBgImage = nullptr;
    hasPeople = false;
    SetCameraBgColor(Color{0, 0, 0, 1});
    EndBlur();
}

void ImageCommandPlayer::OnDestroy()
{
    // The blur is held by the shared RenderFeatureManager and would otherwise stay on after this
    // component is gone.
    EndBlur();
}

Task<> ImageCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &ImageCommandPlayer::Show, &ImageCommandPlayer::Change,
                &ImageCommandPlayer::Close, &ImageCommandPlayer::Move, &ImageCommandPlayer::Shadow,
                &ImageCommandPlayer::Scale, &ImageCommandPlayer::Layer);
}

bool ImageCommandPlayer::IsPlainColor(std::string_view fileName)
{
    const std::string lower = engine::ToLower(fileName);
    return lower == "black" || lower == "white";
}

bool ImageCommandPlayer::IsPlace(const K7N::Show& show)
{
    return show.imageType == Background;
}

// Gives null for a name that was not shown, so commands for it do nothing.
Image* ImageCommandPlayer::Find(std::string_view systemName) const
{
    const auto found = dict.find(systemName);
    return found == dict.end() ? nullptr : found->second.Get();
}

void ImageCommandPlayer::SetPicture(Image& image, const std::string& fileName)
{
    if (IsPlainColor(fileName)) {
        image.SetSprite(Own<engine::Sprite>());
        image.SetColor(engine::ToLower(fileName) == "black" ? Color{0, 0, 0, 1} : Color{});
        image.GetNode().SetSize(AnyScreen);
        return;
    }
    // The colour is reset only where there was no sprite, so that a tint from Shadow outlasts a
    // change from one picture to another.
    if (!image.GetSprite())
        image.SetColor({}); // It may have been a plain colour.
    image.SetSprite(StoryController::GetSprite(fileName));
    image.SetNativeSize();
}

Task<> ImageCommandPlayer::Show(const K7N::Show& show, CancellationToken token)
{
    auto* image = engine::Instantiate(storyImgPrefab, &GetNode());
    engine::Node& node = image->GetNode();
    node.SetName(show.systemName);
    SetPicture(*image, show.filename);
    image->SetSorting("Default", show.layer);
    node.SetScale(show.scale);
    // Pivot and both anchors go to the middle of the lower edge. This comes before the position is
    // set, since that is measured from the anchors.
    if (show.anchoredPos == "下") {
        node.SetPivot({0.5F, 0});
        node.SetAnchors({0.5F, 0}, {0.5F, 0});
    }
    node.SetAnchoredPosition(Story().GetPosbyInputVector(show.pos));

    const Ref<Image> old = std::exchange(dict[show.systemName], image);
    if (old)
        engine::LogWarning("Image 重複");
    // Below a new place, the old one stays until that has come.
    const engine::Finally removeOld([&old] {
        if (old)
            old->GetNode().Destroy();
    });
    auto& names = imageNameDict[show.imageType];
    // A name shown again is not listed twice, or CloseImage would go through it twice.
    if (std::ranges::find(names, show.systemName) == names.end())
        names.push_back(show.systemName);

    if (IsPlace(show)) {
        MakePlace(*image);
        lastBgImage = image;
    }
    const float seconds = Story().IsSkipping() ? 0 : show.time;
    // The fade runs by itself; only a place makes the script wait, through the delay below.
    Reveal(*image, show.fadeType, true, seconds, 0).Forget();
    if (!IsPlace(show))
        co_return;
    Story().puppetCommandPlayer->SetLightingLayerList(show.filename);
    co_await engine::Delay(static_cast<int>(seconds * 1000), token);
    // The camera's own colour changes only once the place has fully come, as it could be seen
    // through the fade before.
    SetCameraBgColor(Color{0, 0, 0, 1});
}

/// The old picture lies over the new one and fades.
Task<> ImageCommandPlayer::Change(const K7N::Change& change, CancellationToken token)
{
    const Ref<Image> image = Find(change.systemName);
    if (!image)
        co_return;
    const float seconds = Story().IsSkipping() ? 0 : change.time;
    if (image == lastBgImage)
        Story().puppetCommandPlayer->SetLightingLayerList(change.filename);
    // Without time no copy is made and the picture is simply exchanged.
    if (seconds > 0) {
        auto* old = engine::Instantiate(storyImgPrefab, &GetNode());
        old->SetSprite(Own<engine::Sprite>(image->GetSprite()));
        old->SetColor(image->GetColor());
        old->SetSorting("Default", change.layer);
        if (image == lastBgImage)
            MakePlace(*old);
        // The size is copied after MakePlace, which has widened the template's size; the copy then
        // lies exactly over the picture it stands for.
        engine::Node& node = old->GetNode();
        node.SetPivot(image->GetNode().Pivot());
        node.SetAnchors(image->GetNode().AnchorMin(), image->GetNode().AnchorMax());
        node.SetSize(image->GetNode().Size());
        node.SetScale(image->GetNode().Scale());
        node.SetAnchoredPosition(image->GetNode().AnchoredPosition());
        // The copy is not in dict, so the end of its fade has to destroy it. The Ref covers the
        // case that it is gone by then.
        Tweens::Fade(old, 0, seconds).OnComplete([place = Ref<engine::Node>(&node)] {
            if (place)
                place->Destroy();
        });
    }
    SetPicture(*image, change.filename);
    // SetPicture has gone back to the native size, and the new picture may be a plain colour where
    // the old was not, so size and material are made anew.
    if (image == lastBgImage)
        MakePlace(*image);
    image->SetSorting("Default", change.layer);
    co_await engine::Delay(static_cast<int>(seconds * 1000), token);
}

void ImageCommandPlayer::Move(const Core::Move& move)
{
    if (Image* image = Find(move.systemName))
        Tweens::Move(&image->GetNode(), Story().GetPosbyInputVector(move.pos),
                     Story().IsSkipping() ? 0 : move.time)
            .SetEase(engine::Ease::Linear);
}

void ImageCommandPlayer::Shadow(const Core::Shadow& shadow)
{
    // The value is used for red, green and blue alike: 1 leaves the picture as it is, 0.5 halves
    // its brightness.
    if (Image* image = Find(shadow.systemName))
        Tweens::ChangeColor(image, {shadow.value, shadow.value, shadow.value, 1},
                            Story().GetStoryTime(shadow.time));
}

void ImageCommandPlayer::Scale(const Core::Scale& scale)
{
    if (Image* image = Find(scale.systemName))
        Tweens::Scale(&image->GetNode(), scale.size, Story().GetStoryTime(scale.time));
}

void ImageCommandPlayer::Layer(const Core::Layer& layer)
{
    if (Image* image = Find(layer.systemName))
        image->SetSorting("Default", layer.layer);
}

// Coming in runs from 0 to 1, going out from 1 to 0. A fade type that is not in MaskedFades
// becomes a plain change of alpha.
Task<> ImageCommandPlayer::Reveal(Image& image, std::string_view fadeType, bool isIn, float seconds,
                                  float delay)
{
    const auto fade = std::ranges::find(MaskedFades, fadeType, &MaskedFade::word);
    const float from = isIn ? 0 : 1;
    engine::Tween tween;
    if (fade == std::end(MaskedFades)) {
        image.SetAlpha(from);
        tween = Tweens::Fade(&image, 1 - from, seconds);
    } else {
        image.SetMaterial(engine::Material::Make("K7N/MaskedFade"));
        engine::Material& material = image.OwnMaterial();
        material.SetFloat("_Mask", static_cast<float>(fade->mask));
        material.SetFloat("INVERT_MASK", fade->isInverted ? 1 : 0);
        material.SetFloat("_AlphaValue", from);
        tween = Tweens::ChangeFloat(&material, "_AlphaValue", 1 - from, seconds).SetTarget(&image);
        // Only a place's own material can be out of focus behind people.
        tween.OnComplete([this, &image, isIn] {
            if (isIn && &image == lastBgImage)
                MakePlace(image);
        });
    }
    return tween.SetEase(engine::Ease::Linear).SetDelay(delay).Wait();
}

Task<> ImageCommandPlayer::Close(const K7N::Close& close, CancellationToken)
{
    if (close.imageType == Background) {
        Story().chatCommandPlayer->UnshowChat(false).Forget();
        Story().puppetCommandPlayer->SetLightingLayerList({});
    }
    const auto ofType = imageNameDict.find(close.imageType);
    // A system name closes just that picture; without one, all names listed under the type are
    // closed, and an unknown type gives an empty task.
    if (!close.systemName.empty())
        return CloseImage({close.systemName}, close);
    return ofType == imageNameDict.end() ? Task<>() : CloseImage(ofType->second, close);
}

/// One after another.
Task<> ImageCommandPlayer::CloseImage(std::vector<std::string> systemNames, K7N::Close how)
{
    for (const std::string& name : systemNames) {
        const Ref<Image> image = Find(name);
        if (!image)
            continue;
        const float seconds = Story().GetStoryTime(how.time);
        const float delay = Story().GetStoryTime(how.delayTime);
        if (seconds + delay > 0)
            co_await Reveal(*image, how.fadeType, false, seconds, delay);
        // Looked at again, since the picture may have been destroyed during the wait.
        if (image)
            image->GetNode().Destroy();
    }
}

void ImageCommandPlayer::FocusOnPeople(bool areThere, float seconds)
{
    // The new state is stored even when there is no place yet; MakePlace uses it for the next one.
    if (std::exchange(hasPeople, areThere) == areThere || !lastBgImage)
        return;
    // An earlier change may still be running and would pull the same value the other way.
    focus.Kill();
    focus = Tweens::ChangeFloat(&lastBgImage->OwnMaterial(), Softness, areThere ? 1 : 0, seconds);
}

/// It reaches from side to side of the widest screens. Plain colours have nothing that could be out of focus.
void ImageCommandPlayer::MakePlace(Image& image) const
{
    const engine::Vec2 size = image.GetNode().Size();
    // Height grows with width: a picture 1920 wide on a stage of 2400 becomes 1.25 times as large.
    // A second call finds 2400 and leaves it so. The inner max keeps a width of 0 from being
    // divided by.
    image.GetNode().SetSize(size * std::max(1.0F, GetNode().Size().x / std::max(size.x, 1.0F)));
    image.SetMaterial(image.GetSprite() ? engine::Material::Make(PlaceShader) : nullptr);
    image.OwnMaterial().SetFloat(Softness, hasPeople ? 1 : 0);
}

void ImageCommandPlayer::StartBlur()
{
    isBlurred = true;
    RenderFeatureManager::Instance().SetEnableBlur(BlurLayer::Background, BlurAmountType::Story,
                                                   Story().IsSkipping() ? 0 : 0.1F);
}

void ImageCommandPlayer::EndBlur()
{
    // Only a blur that was started here is ended, and a second call does nothing.
    if (std::exchange(isBlurred, false))
        RenderFeatureManager::Instance().SetDisableBlur(BlurLayer::Background);
}

void ImageCommandPlayer::SetCameraBgColor(const Color& color)
{
    if (engine::Camera* camera = engine::Camera::Main())
        camera->background = color;
}

} // namespace k7n::Story
