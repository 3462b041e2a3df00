#include "game/stories/EffectCommandPlayer.h"

#include "client/frame/RenderFeatureManager.h"
#include "client/frame/services/Stories.h"
#include "client/media/AudioManager.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/core/Finally.h"
#include "engine/core/Strings.h"
#include "engine/device/Phone.h"
#include "engine/draw/Image.h"
#include "engine/scene/Palette.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/stories/CharaCommandPlayer.h"
#include "game/stories/ImageCommandPlayer.h"
#include "game/stories/PuppetCommandPlayer.h"
#include "game/stories/StoryController.h"
#include "schema/ITable.h"
#include "schema/master/Stories.h"
#include "schema/story/Script.h"

#include <algorithm>

namespace k7n::Story {

using engine::Color;
using engine::Ease;
using engine::Graphic;
using engine::Material;
using engine::Node;
using engine::Tween;
using engine::Tweens;
using engine::Vec2;

REGISTER_COMPONENT(ModelFollower, engine::Component)
REGISTER_COMPONENT(EffectCommandPlayer, CommandPlayer, topScreenImage, shadeImage, blurImage)

namespace {

// The order on the stage. Pictures lie below, models from 20 on.
constexpr int BehindPuppets = 10;
constexpr int InFrontOfPuppets = 21;
constexpr int NoiseLayer = 27;
constexpr int DreamLayer = 29;
constexpr int MovieLayer = 30;

constexpr std::string_view SignPrefix = "storySign";
constexpr std::string_view EffectPrefix = "storyEffect";

float ReadNumber(std::string_view text, float other = 0)
{
    return StoryEngine::ReadNumber(text).value_or(other);
}

} // namespace

/// Those that are no objects on the stage.
struct EffectCommandPlayer::ScreenEffectKind
{
    std::string_view fileName;
    Task<> (EffectCommandPlayer::*play)(const K7N::ScreenEffect& effect, CancellationToken token);
};
const EffectCommandPlayer::ScreenEffectKind EffectCommandPlayer::ScreenEffects[] = {
    {"FadeIn", &EffectCommandPlayer::FadeIn},     {"FadeOut", &EffectCommandPlayer::FadeOut},
    {"OpenEyes", &EffectCommandPlayer::OpenEyes}, {"CloseEyes", &EffectCommandPlayer::CloseEyes},
    {"Shade", &EffectCommandPlayer::Shade},       {"Sepia", &EffectCommandPlayer::Sepia},
    {"Blur", &EffectCommandPlayer::Blur},
};

Task<> EffectCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &EffectCommandPlayer::ScreenEffect, &EffectCommandPlayer::Show,
                &EffectCommandPlayer::Stop, &EffectCommandPlayer::Shake, &EffectCommandPlayer::CharaShake,
                &EffectCommandPlayer::CharaJump, &EffectCommandPlayer::Vibration,
                &EffectCommandPlayer::HeadEffect, &EffectCommandPlayer::FlashLight,
                &EffectCommandPlayer::MainStart);
}

void EffectCommandPlayer::Init()
{
    for (const auto& [name, effect] : std::exchange(dict, {})) {
        if (effect)
            effect->Destroy();
    }
    for (const auto& cover : {topScreenImage, shadeImage, blurImage})
        cover->GetNode().SetActive(false);
    ClearScreen();
}

void EffectCommandPlayer::OnDestroy()
{
    light.Cancel();
    ClearScreen();
}

void EffectCommandPlayer::ClearScreen()
{
    ClearSepia();
    ClearBlur();
}

void EffectCommandPlayer::ClearSepia()
{
    if (std::exchange(hasSepia, false))
        RenderFeatureManager::Instance().DeactivateScreenEffect();
}

// Over the whole picture

Task<> EffectCommandPlayer::ScreenEffect(const K7N::ScreenEffect& effect, CancellationToken token)
{
    const auto kind = std::ranges::find(ScreenEffects, effect.filename, &ScreenEffectKind::fileName);
    if (kind != std::end(ScreenEffects))
        co_return co_await (this->*kind->play)(effect, token);
    const int layer = effect.filename == "Noise"   ? NoiseLayer
                      : effect.filename == "Dream" ? DreamLayer
                      : effect.filename == "Movie" ? MovieLayer
                                                   : GetLayer(effect.layer);
    Node* made = MakeEffect(effect.filename, effect.systemName, layer);
    if (made && effect.filename == "Light") {
        light.Renew();
        lightMovement = MoveLight(made, effect, light.Token());
    }
}

/// Gives a screen a material of its own, and shows it.
Material& EffectCommandPlayer::Cover(Graphic& screen, std::string_view shader)
{
    Tweens::Kill(&screen);
    screen.GetNode().SetActive(true);
    screen.SetMaterial(Material::Make(shader));
    return screen.OwnMaterial();
}

Task<> EffectCommandPlayer::FadeIn(const K7N::ScreenEffect& effect, CancellationToken token)
{
    topScreenImage->SetColor({0, 0, 0, 1});
    Material& material = Cover(*topScreenImage, "K7N/DiamondFade");
    material.SetFloat("_FadeTime", 0);
    co_await Tweens::ChangeFloat(&material, "_FadeTime", 1, Story().GetStoryTime(effect.time))
        .SetEase(Ease::Linear)
        .Wait(token, true);
}

Task<> EffectCommandPlayer::FadeOut(const K7N::ScreenEffect& effect, CancellationToken token)
{
    Material& material = Cover(*topScreenImage, "K7N/DiamondFade");
    material.SetFloat("_FadeTime", 1);
    co_await Tweens::ChangeFloat(&material, "_FadeTime", 0, Story().GetStoryTime(effect.time))
        .SetEase(Ease::Linear)
        .Wait(token, true);
    topScreenImage->GetNode().SetActive(false);
}

Task<> EffectCommandPlayer::OpenEyes(const K7N::ScreenEffect&, CancellationToken token)
{
    return MoveLids(true, token);
}

Task<> EffectCommandPlayer::CloseEyes(const K7N::ScreenEffect&, CancellationToken token)
{
    return MoveLids(false, token);
}

Task<> EffectCommandPlayer::MoveLids(bool isOpening, CancellationToken token)
{
    constexpr float open = 5;
    constexpr float secondsToOpen = 5;
    constexpr float halfOpen = 3;
    constexpr float secondsToClose = 3;
    topScreenImage->SetColor({0, 0, 0, 1});
    Material& material = Cover(*topScreenImage, "K7N/Eyes");
    material.SetFloat("_MaskHeight", isOpening ? 0 : halfOpen);
    co_await Tweens::ChangeFloat(&material, "_MaskHeight", isOpening ? open : 0,
                                 Story().GetStoryTime(isOpening ? secondsToOpen : secondsToClose))
        .SetEase(isOpening ? Ease::InExpo : Ease::OutCirc)
        .Wait(token, true);
    topScreenImage->GetNode().SetActive(!isOpening);
}

Task<> EffectCommandPlayer::Shade(const K7N::ScreenEffect& effect, CancellationToken token)
{
    Material& material = Cover(*shadeImage, "K7N/Shade");
    material.SetFloat("_Height", ReadNumber(effect.option_1));
    material.SetFloat("_Alpha", 0);
    return Tweens::ChangeFloat(&material, "_Alpha", ReadNumber(effect.option_2),
                               Story().GetStoryTime(effect.time))
        .Wait(token, true);
}

Task<> EffectCommandPlayer::Sepia(const K7N::ScreenEffect& effect, CancellationToken)
{
    auto material = Material::Make("K7N/Sepia");
    material->SetFloat("_Strength", std::clamp(ReadNumber(effect.option_1), 0.05F, 0.3F));
    material->SetFloat("_Darkness", std::clamp(ReadNumber(effect.option_2), 0.0F, 0.5F));
    RenderFeatureManager::Instance().ActivateScreenEffect(std::move(material));
    hasSepia = true;
    return {};
}

Task<> EffectCommandPlayer::Blur(const K7N::ScreenEffect& effect, CancellationToken token)
{
    if (!std::exchange(isBlurred, true))
        Story().GrabStage(true);
    const float strength = std::clamp(ReadNumber(effect.option_1), 0.0F, 1.0F);
    const float brightness = 1 - std::clamp(ReadNumber(effect.option_2), 0.0F, 1.0F);
    Cover(*blurImage, "Grabbed");
    blurImage->SetColor({brightness, brightness, brightness, 0});
    return Tweens::Fade(blurImage, strength, Story().GetStoryTime(effect.time)).Wait(token, true);
}

void EffectCommandPlayer::ClearBlur()
{
    if (std::exchange(isBlurred, false))
        Story().GrabStage(false);
}

Task<> EffectCommandPlayer::FlashLight(const K7N::FlashLight& flash, CancellationToken token)
{
    struct Named
    {
        std::string_view name;
        std::string_view code;
    };
    constexpr Named colors[] = {
        {"", "FFFFFF"}, {"white", "FFFFFF"}, {"red", "891414"}, {"blue", "82C9E7"}, {"black", "000000"}};
    constexpr float brightest = 0.8F;
    const auto named = std::ranges::find(colors, engine::ToLower(flash.color), &Named::name);
    Color color;
    engine::TryReadColor("#" + (named == std::end(colors) ? flash.color : std::string(named->code)), color);
    Tweens::Kill(topScreenImage);
    topScreenImage->SetMaterial(nullptr);
    topScreenImage->SetColor(color.WithAlpha(0));
    topScreenImage->GetNode().SetActive(true);
    co_await Tweens::Fade(topScreenImage, brightest, Story().GetStoryTime(flash.time) / 2)
        .SetEase(Ease::Linear)
        .SetLoops(2, engine::LoopType::Yoyo)
        .Wait(token, true);
    topScreenImage->GetNode().SetActive(false);
}

// On the stage

int EffectCommandPlayer::GetLayer(std::string_view layer) const
{
    if (layer == "on")
        return BehindPuppets;
    return static_cast<int>(ReadNumber(layer, static_cast<float>(InFrontOfPuppets + dict.size())));
}

/// Whoever writes a story learns of a name that nobody knows.
bool EffectCommandPlayer::IsKnown(const std::string& effect)
{
    const bool isKnown = engine::HasTemplate(effect);
    if (!isKnown)
        engine::LogWarning("no story can show " + effect);
    return isKnown;
}

/// A name that is in use goes to the new one.
Node* EffectCommandPlayer::MakeEffect(const std::string& fileName, const std::string& systemName, int layer)
{
    std::string name = std::string(EffectPrefix) + fileName;
    if (!engine::HasTemplate(name))
        name = std::string(SignPrefix) + fileName;
    if (!IsKnown(name))
        return nullptr;
    Node* made = engine::Instantiate(name, &GetNode());
    Ref<Node>& entry = dict[systemName];
    if (entry)
        entry->Destroy();
    entry = made;
    SetParticleLayer(*made, layer);
    return made;
}

void EffectCommandPlayer::SetParticleLayer(Node& effect, int layer)
{
    for (Graphic* graphic : effect.AllInChildren<Graphic>(true))
        graphic->SetSorting("StoryScene", graphic->SortingOrder() + layer);
}

void EffectCommandPlayer::Show(const Core::Show& show)
{
    if (Node* made = MakeEffect(show.filename, show.systemName, show.layer))
        made->SetLocalPosition(Story().GetPosbyInputVector(show.pos));
}

void EffectCommandPlayer::Stop(const K7N::Stop& stop)
{
    if (const auto found = dict.find(stop.systemName); found != dict.end()) {
        if (found->second)
            found->second->Destroy();
        dict.erase(found);
    }
    const std::string name = engine::ToLower(stop.systemName);
    if (name == "sepia")
        ClearSepia();
    if (name == "shade")
        shadeImage->GetNode().SetActive(false);
    if (name == "blur") {
        blurImage->GetNode().SetActive(false);
        ClearBlur();
    }
}

Vec2 EffectCommandPlayer::GetLightStartingPos(std::string_view movement) const
{
    if (const std::size_t comma = movement.find(','); comma != std::string_view::npos)
        return Story().GetPosbyInputVector(
            {ReadNumber(movement.substr(0, comma)), ReadNumber(movement.substr(comma + 1))});
    const std::string way = engine::ToLower(movement);
    return way == "lr"     ? Vec2{-600, 0}
           : way == "rl"   ? Vec2{600, 0}
           : way == "up"   ? Vec2{0, 225}
           : way == "down" ? Vec2{0, -225}
                           : Vec2{};
}

/// To a place; or to and fro, and back to the middle.
Task<> EffectCommandPlayer::MoveLight(Ref<Node> spot, K7N::ScreenEffect how, CancellationToken token)
{
    if (how.option_1.empty())
        co_return;
    const Vec2 place = GetLightStartingPos(how.option_1);
    const float seconds = Story().GetStoryTime(how.time);
    engine::Sequence way;
    const auto add = [&](Vec2 to) {
        way.Append(Tweens::LocalMove(spot, to, seconds).SetEase(Ease::InOutQuad));
    };
    if (how.option_1.find(',') != std::string::npos) {
        spot->SetLocalPosition({});
        add(place);
    } else {
        spot->SetLocalPosition(place);
        add(-place);
        add(place);
        add({});
    }
    co_await way.Wait(token);
}

Task<> EffectCommandPlayer::WaitForLightEffect(CancellationToken token)
{
    return engine::WaitUntil([this] { return lightMovement.IsDone() || Story().MayGoOn(); }, token);
}

// Shaken and surprised

/// Pictures, people and all: the world trembles.
Task<> EffectCommandPlayer::Shake(const K7N::Shake& shake, CancellationToken token)
{
    if (Story().IsSkipping())
        co_return;
    constexpr float large = 20;
    constexpr float small = 5;
    const float distance = ReadNumber(shake.shakeDistance, shake.shakeDistance == "大"   ? large
                                                           : shake.shakeDistance == "小" ? small
                                                                                         : 0);
    const Vec2 way = shake.shakeDirection == "縦" ? Vec2{0, distance * 0.64F} : Vec2{distance * 1.1F, 0};
    std::vector<Task<>> shakes;
    for (const engine::Component* layer : std::initializer_list<const engine::Component*>{
             Story().puppetCommandPlayer, Story().charaCommandPlayer, Story().imageCommandPlayer})
        shakes.push_back(ShakeNode(&layer->GetNode(), way, shake.time, token));
    co_await engine::WhenAll(std::move(shakes));
}

/// By its anchors: the position belongs to the script, which may change it meanwhile.
void EffectCommandPlayer::Sway(Node& node, Vec2 way)
{
    const Vec2 size = node.Parent()->Size();
    const Vec2 part{way.x / size.x, way.y / size.y};
    node.SetAnchors(node.AnchorMin() + part, node.AnchorMax() + part);
}

Task<> EffectCommandPlayer::ShakeNode(Ref<Node> node, Vec2 distance, float seconds, CancellationToken token)
{
    constexpr float period = 0.2F;
    constexpr int step = 20; // Milliseconds.
    constexpr float way[] = {1, -1, -1, 1};
    Vec2 strayed;
    const engine::Finally putBack([&] {
        if (node)
            Sway(*node, -strayed);
    });
    for (int i = static_cast<int>(seconds / period); i > 0; --i) {
        for (const float part : way) {
            strayed += distance * part;
            Sway(*node, distance * part);
            co_await engine::Delay(step, token);
        }
    }
}

Node* EffectCommandPlayer::FindOnStage(std::string_view systemName) const
{
    if (const engine::Component* model = Story().puppetCommandPlayer->Find(systemName))
        return &model->GetNode();
    if (const engine::Component* picture = Story().imageCommandPlayer->Find(systemName))
        return &picture->GetNode();
    const engine::Component* portrait = Story().charaCommandPlayer->GetKyara(systemName);
    return portrait ? &portrait->GetNode() : nullptr;
}

Task<> EffectCommandPlayer::CharaShake(const Core::CharaShake& shake, CancellationToken token)
{
    constexpr Vec2 distance{8, 0};
    Node* node = FindOnStage(shake.charaSystemName);
    return node && !Story().IsSkipping() ? ShakeNode(node, distance, shake.time, token) : Task<>();
}

/// Pictures only: models have motions for that.
void EffectCommandPlayer::CharaJump(const Core::CharaJump& jump)
{
    engine::Image* picture = Story().imageCommandPlayer->Find(jump.charaSystemName);
    if (!picture && (picture = Story().charaCommandPlayer->GetKyara(jump.charaSystemName)))
        CharaCommandPlayer::StepForward(*picture);
    if (!picture || Story().IsHurrying())
        return;
    constexpr float height = 0.04F; // Of its own.
    constexpr float up = 0.088F;
    const auto hop = [node = Ref<Node>(&picture->GetNode()), top = picture->GetNode().Size().y * height,
                      now = 0.0F](float part) mutable {
        if (node)
            Sway(*node, {0, top * part - std::exchange(now, top * part)});
    };
    Tweens::Progress(hop, up).SetEase(Ease::OutQuad).SetLoops(2, engine::LoopType::Yoyo);
}

void EffectCommandPlayer::Vibration(const Core::Vibration&)
{
    if (!Story().IsSkipping())
        engine::Phone::Get().system->Vibrate(400);
}

// Signs above heads

void EffectCommandPlayer::StopCharaEffect(Node& chara)
{
    for (const auto& child : std::vector(chara.Children())) {
        if (child->Name().starts_with(SignPrefix))
            child->Destroy();
    }
}

void EffectCommandPlayer::HeadEffect(const Core::HeadEffect& sign)
{
    Node* chara = FindOnStage(sign.charaSystemName);
    const std::string name = std::string(SignPrefix) + sign.filename;
    if (!chara || Story().IsHurrying() || !IsKnown(name))
        return;
    StopCharaEffect(*chara);
    const PuppetController* model = Story().puppetCommandPlayer->Find(sign.charaSystemName);
    if (!model) {
        engine::Instantiate(name, chara)->SetName(name);
        return;
    }
    constexpr Vec2 besideHead{170, 316}; // From the middle of a model: it touches the hair,
    constexpr float lean = 12;           // and leans away from it.
    constexpr float nearMenu = 300;
    const float side = model->PlaceInPicture().x > nearMenu ? -1 : 1;
    Node* place = chara->AddChild(name);
    place->AddComponent<ModelFollower>()->Follow(*model);
    Node* picture = engine::Instantiate(name, place);
    picture->SetAnchoredPosition(besideHead * Vec2{side, 1});
    picture->SetAngle(-lean * side);
}

void ModelFollower::Follow(const PuppetController& value)
{
    model = &value;
    LateUpdate();
}

void ModelFollower::LateUpdate()
{
    GetNode().SetAnchoredPosition(model->PlaceInPicture());
    GetNode().SetScale(model->GetScale());
}

// The opening of a chapter

Task<> EffectCommandPlayer::MainStart(const K7N::MainStart& start, CancellationToken token)
{
    const std::string title = TitleOfChapter(start.chapterId);
    if (Story().IsSkipping() || title.empty())
        co_return;
    const Ref<Node> opening = engine::Instantiate(
        "storyMainStart", &GetNode(), {{"chapter", std::to_string(start.chapterId)}, {"title", title}});
    const engine::Finally close([&opening] {
        if (opening)
            opening->Destroy();
    });
    auto* animator = opening->Get<engine::Animator>();
    PlayOpeningVoice(start.voiceName, start.time, token).Forget();
    co_await animator->WaitForState("scenario_start", 0, token);
    Story().touched = false;
    co_await engine::WaitUntil(
        [this] { return Story().MayGoOn() || (Story().isAuto && Story().IsPuzzleStory()); }, token);
    audio->StopAllVoices();
    animator->SetBool("IsExit", true);
    co_await animator->WaitForState("scenario_start_out", 0, token);
}

/// "第1章 明かりのともる街" without its number, which stands above. Empty if there is no such chapter.
std::string EffectCommandPlayer::TitleOfChapter(int chapterId) const
{
    const auto* chapter = table->MstMainStoryChapterTable->TryFindByMainStoryThreadNoAndMainStoryChapterNo(
        Story().thread, static_cast<MainStoryChapterNo>(chapterId));
    const std::string title = chapter ? std::string(chapter->TitleName) : "";
    return title.substr(title.find(' ') + 1);
}

Task<> EffectCommandPlayer::PlayOpeningVoice(std::string voiceName, float delay, CancellationToken token)
{
    co_await engine::Delay(static_cast<int>(delay * 1000), token);
    if (Story().IsVoice() && !voiceName.empty())
        storyVoiceUtil->PlayVoice(Story().Sounds().voices, voiceName, token, {});
}

} // namespace k7n::Story
