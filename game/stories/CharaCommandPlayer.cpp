/*
 * Carries out the script commands for characters on stage, sorting them by name into pictures and
 * models. RemoveHeader makes that choice: a picture is handled here as an image node kept in dict,
 * while for a model the fields are copied into a puppet command and sent on through PlayModel. The
 * key in dict is the system name without "po_", so names have to pass through RemoveHeader before
 * a lookup. Beside it, lastSystemNameDict leads from a person to the key of the picture shown for
 * them last, which lets SwapPicture change a face without a new node. Fades, moves and scalings of
 * pictures are started but not awaited, so those commands end while the picture is still changing.
 */
#include "game/stories/CharaCommandPlayer.h"

#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "game/stories/EffectCommandPlayer.h"
#include "game/stories/Emotions.h"
#include "game/stories/MobAdjuster.h"
#include "game/stories/StoryController.h"
#include "schema/story/Script.h"

#include <algorithm>

namespace k7n::Story {

using engine::Color;
using engine::Image;
using engine::Tweens;

REGISTER_COMPONENT(CharaCommandPlayer, CommandPlayer, storyImgPrefab, mobAdjuster)

namespace {

constexpr Color Dark{0.6F, 0.6F, 0.6F, 1};
constexpr std::string_view Portrait = "po_";
constexpr std::string_view Mob = "mob_";

/// A size's code or number; the other value for any other text.
float ReadSize(std::string_view size, float other)
{
    if (size == "s")
        return 1.2F;
    if (size == "s2")
        return 1.5F;
    return StoryEngine::ReadNumber(size).value_or(other);
}

// Takes a copy, since RemoveHeader would cut "po_" off the caller's text.
bool IsPicture(std::string name)
{
    return CharaCommandPlayer::RemoveHeader(name);
}

} // namespace

void CharaCommandPlayer::Init()
{
    // The map is emptied first and the old entries are walked afterwards, so dict holds no dying
    // picture at any moment of the loop.
    for (const auto& [name, image] : std::exchange(dict, {})) {
        if (image)
            image->GetNode().Destroy();
    }
    lastSystemNameDict.clear();
}

Task<> CharaCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &CharaCommandPlayer::Show, &CharaCommandPlayer::Move,
                &CharaCommandPlayer::Scale, &CharaCommandPlayer::Change, &CharaCommandPlayer::Animation,
                &CharaCommandPlayer::Close, &CharaCommandPlayer::ShowFront, &CharaCommandPlayer::HightLight,
                &CharaCommandPlayer::CloseExcept);
}

// "po_a_b" becomes "a_b", while "mob_a" keeps its header because later steps still ask for it to
// bring in mobAdjuster. A second call on "a_b" returns false, so the first answer must be kept.
bool CharaCommandPlayer::RemoveHeader(std::string& fileName)
{
    if (fileName.starts_with(Mob))
        return true;
    if (!fileName.starts_with(Portrait))
        return false;
    fileName.erase(0, Portrait.size());
    return true;
}

Image* CharaCommandPlayer::GetKyara(std::string_view systemName) const
{
    // The map's std::less<> lets it search by string_view without building a string.
    const auto found = dict.find(systemName);
    return found == dict.end() ? nullptr : found->second.Get();
}

// Follows the order of the keys in dict, not that from left to right.
std::vector<float> CharaCommandPlayer::Places() const
{
    std::vector<float> places;
    for (const auto& [name, image] : dict) {
        if (image)
            places.push_back(Story().GetScreenPosition(image->GetNode().AnchoredPosition()).x);
    }
    return places;
}

/// Who a picture shows: "mob_baker_1" is "baker_1", and the third part of any other name.
std::string CharaCommandPlayer::GetCharaIdInFileName(std::string_view fileName)
{
    // For a mob the whole rest is the id, so two mobs with different names never count as one
    // person.
    if (fileName.starts_with(Mob))
        return std::string(fileName.substr(Mob.size()));
    // "a_b_012_01" loses "a_" and then "b_", and the cut at the next underscore leaves "012". A
    // name with fewer than two underscores gives "_", so all such names share one id.
    for (int part = 0; part < 2; ++part) {
        const std::size_t end = fileName.find('_');
        if (end == std::string_view::npos)
            return "_";
        fileName.remove_prefix(end + 1);
    }
    return std::string(fileName.substr(0, fileName.find('_')));
}

// The command goes on by reference. Callers build it as a local and await this task, which keeps
// it alive until the model's command is done.
Task<> CharaCommandPlayer::PlayModel(const Command& command, CancellationToken token)
{
    return Story().puppetCommandPlayer->PlayCommand(command, std::move(token));
}

// Coming and going

Task<> CharaCommandPlayer::Show(const K7N::Show& show, CancellationToken token)
{
    std::string systemName = show.systemName;
    if (RemoveHeader(systemName)) {
        ShowPicture(show, std::move(systemName));
        co_return;
    }
    StoryEngine::K7NPuppetCommandType::Show model;
    model.filename = show.filename;
    model.systemName = show.systemName;
    model.emotion = show.emotion;
    model.pos = show.pos;
    model.time = show.time;
    model.size = show.size;
    co_await PlayModel(model, token);
}

void CharaCommandPlayer::ShowPicture(const K7N::Show& show, std::string systemName)
{
    std::string fileName = show.filename;
    RemoveHeader(fileName);
    auto* image = engine::Instantiate(storyImgPrefab, &GetNode());
    engine::Node& node = image->GetNode();
    node.SetName(fileName);
    image->SetSprite(StoryController::GetSprite(fileName));
    // The size comes from the sprite, so the sprite has to be set first.
    image->SetNativeSize();
    // Pivot and anchors at the bottom centre make the place count from the middle of the parent's
    // lower edge, and a scaling grows upwards from the feet.
    node.SetPivot({0.5F, 0});
    node.SetAnchors({0.5F, 0}, {0.5F, 0});
    node.SetAnchoredPosition(Story().GetPosbyInputVector(show.pos));
    if (systemName.starts_with(Mob))
        mobAdjuster->AdjustMob(node, fileName, show.size);
    else
        node.SetScale(ReadSize(show.size, 1));

    // Starts fully transparent in its final shade, so the fade only has to change alpha.
    image->SetColor((show.highlight == "dark" ? Dark : Color{}).WithAlpha(0));
    Tweens::Fade(image, 1, Story().GetStoryTime(show.time));
    // Without this entry SwapPicture couldn't find the person's picture.
    lastSystemNameDict[GetCharaIdInFileName(systemName)] = systemName;
    // An older picture under the same key goes before the entry is overwritten; afterwards nothing
    // here could reach it.
    if (Image* old = GetKyara(systemName))
        old->GetNode().Destroy();
    dict[systemName] = image;
    Story().puppetCommandPlayer->FocusPlace();
}

// Leaves dict alone: callers take the entry out themselves, so the name is free again while the
// picture still fades.
void CharaCommandPlayer::UnshowChara(Image* image, float seconds)
{
    if (!image)
        return;
    EffectCommandPlayer::StopCharaEffect(image->GetNode());
    Tweens::Kill(image);
    Tweens::Fade(image, 0, seconds);
    // The node is held as a Ref because it may be destroyed before the delay is over.
    Tweens::DelayedCall(seconds, [node = Ref<engine::Node>(&image->GetNode())] {
        if (node)
            node->Destroy();
    });
}

Task<> CharaCommandPlayer::Close(const K7N::Close& close, CancellationToken token)
{
    std::string systemName = close.systemName;
    const bool isPicture = RemoveHeader(systemName);
    if (isPicture) {
        // The picture is looked up before its entry goes. A name that isn't in dict passes through
        // both steps without effect. The person's entry in lastSystemNameDict stays, but leads to
        // no picture.
        UnshowChara(GetKyara(systemName), Story().GetStoryTime(close.time));
        dict.erase(systemName);
        co_return Story().puppetCommandPlayer->FocusPlace();
    }
    // An empty name means everybody: all pictures leave here, and the same empty name then goes on
    // to the models.
    if (systemName.empty()) {
        for (const auto& [name, image] : std::exchange(dict, {}))
            UnshowChara(image, Story().GetStoryTime(close.time));
    }
    StoryEngine::K7NPuppetCommandType::Close model;
    model.systemName = systemName;
    model.time = close.time;
    co_await PlayModel(model, token);
}

Task<> CharaCommandPlayer::CloseExcept(const Core::CloseExcept& close, CancellationToken token)
{
    std::string systemName = close.systemName;
    if (!RemoveHeader(systemName)) {
        StoryEngine::PuppetCommandType::CloseExcept model;
        model.systemName = close.systemName;
        model.time = close.time;
        co_return co_await PlayModel(model, token);
    }
    // std::erase_if asks once for each entry, so each leaving picture starts exactly one fade. If
    // the named one isn't there, all pictures leave.
    std::erase_if(dict, [&](const auto& entry) {
        const bool leaves = entry.first != systemName;
        if (leaves)
            UnshowChara(entry.second, Story().GetStoryTime(close.time));
        return leaves;
    });
    Story().puppetCommandPlayer->FocusPlace();
}

// Place and size

Task<> CharaCommandPlayer::Move(const Core::Move& move, CancellationToken token)
{
    std::string systemName = move.systemName;
    if (!RemoveHeader(systemName)) {
        StoryEngine::PuppetCommandType::Move model;
        model.systemName = move.systemName;
        model.pos = move.pos;
        model.time = move.time;
        co_return co_await PlayModel(model, token);
    }
    Image* image = GetKyara(systemName);
    if (!image)
        co_return;
    engine::Vec2 place = Story().GetPosbyInputVector(move.pos);
    // The node's name is the file name that ShowPicture or SwapPicture gave it, and mobAdjuster
    // works from that and the present scale.
    if (systemName.starts_with(Mob))
        place = mobAdjuster->AdjustPosition(image->GetNode().Name(), image->GetNode().Scale().x, place);
    Tweens::Move(&image->GetNode(), place, Story().GetStoryTime(move.time));
}

Task<> CharaCommandPlayer::Scale(const K7N::Scale& scale, CancellationToken token)
{
    std::string systemName = scale.systemName;
    if (!RemoveHeader(systemName)) {
        StoryEngine::K7NPuppetCommandType::Scale model;
        model.systemName = scale.systemName;
        model.size = scale.size;
        model.time = scale.time;
        co_return co_await PlayModel(model, token);
    }
    Image* image = GetKyara(systemName);
    // Text that can't be read becomes 0 and is dropped by the next check, together with sizes of 0
    // or less.
    float size = ReadSize(scale.size, 0);
    if (!image || size <= 0)
        co_return;
    // For a mob the size is a factor on its present scale: "s2" at 0.8 leads to 1.2, and once more
    // to 1.8. For a portrait it is the scale itself, so "s2" is 1.5 each time.
    if (systemName.starts_with(Mob))
        size *= image->GetNode().Scale().x;
    Tweens::Scale(&image->GetNode(), size, Story().GetStoryTime(scale.time));
}

Task<> CharaCommandPlayer::ShowFront(const Core::ShowFront& front, CancellationToken token)
{
    std::string systemName = front.systemName;
    if (RemoveHeader(systemName)) {
        if (Image* image = GetKyara(systemName))
            image->GetNode().SetAsLastSibling();
        co_return;
    }
    StoryEngine::PuppetCommandType::ShowFront model;
    model.systemName = front.systemName;
    co_await PlayModel(model, token);
}

// How they look

void CharaCommandPlayer::Change(const K7N::Change& change)
{
    // The file name decides here, not the system name.
    if (!IsPicture(change.filename))
        return Story().puppetCommandPlayer->Replace(change.filename, change.newSystemName);
    std::string newSystemName = change.newSystemName;
    RemoveHeader(newSystemName);
    SwapPicture(change.filename, newSystemName);
}

/// The picture keeps its place, size and light.
void CharaCommandPlayer::SwapPicture(std::string fileName, const std::string& newSystemName)
{
    RemoveHeader(fileName);
    // With "012" last shown as "a_b_012_01", the new name "a_b_012_02" gives the same id and so
    // finds the picture to change.
    const auto last = lastSystemNameDict.find(GetCharaIdInFileName(newSystemName));
    Image* image = last == lastSystemNameDict.end() ? nullptr : GetKyara(last->second);
    // Nothing changes if the person has no picture on stage or the new name is already taken.
    if (!image || GetKyara(newSystemName))
        return;
    image->SetSprite(StoryController::GetSprite(fileName));
    image->SetNativeSize();
    image->GetNode().SetName(fileName);
    // The old key is read from last->second, so it must be erased before that is overwritten.
    dict.erase(last->second);
    dict[newSystemName] = image;
    last->second = newSystemName;
}

void CharaCommandPlayer::Replace(const std::vector<std::string>& newFileNames)
{
    for (const std::string& name : newFileNames) {
        std::string systemName = name;
        // Models are passed over, and so are pictures already on stage. One name serves as both
        // file and key.
        if (RemoveHeader(systemName) && !GetKyara(systemName))
            SwapPicture(name, systemName);
    }
}

Task<> CharaCommandPlayer::Animation(const K7N::Animation& animation, CancellationToken)
{
    if (PuppetController* model = Story().puppetCommandPlayer->Find(animation.systemName))
        PuppetCommandPlayer::Act(*model, ConvertEmotionTag(animation.filename, animation.systemName));
    return {};
}

void CharaCommandPlayer::HightLight(const Core::HightLight& highLight)
{
    // Only the first name is tested; if it is empty, or there are none, all pictures are lit.
    if (!highLight.systemName.empty() && !highLight.systemName.front().empty())
        return HighlightChara(highLight.systemName);
    for (const auto& [name, image] : dict) {
        if (image)
            image->SetColor({});
    }
}

void CharaCommandPlayer::StepForward(Image& image)
{
    image.SetColor({});
    image.GetNode().SetAsLastSibling();
}

void CharaCommandPlayer::HighlightChara(std::vector<std::string> systemNames)
{
    for (std::string& name : systemNames)
        RemoveHeader(name);
    // Also true for an empty list, so nobody is darkened when no one is named.
    if (std::ranges::all_of(systemNames, &std::string::empty))
        return;
    for (const auto& [name, image] : dict) {
        if (!image)
            continue;
        // Speakers step forward in the order of dict, so the last of them by key ends up in front.
        // If only models are named, every picture goes dark.
        if (std::ranges::find(systemNames, name) != systemNames.end()) {
            StepForward(*image);
        } else {
            image->SetColor(Dark);
            EffectCommandPlayer::StopCharaEffect(image->GetNode());
        }
    }
}

} // namespace k7n::Story
