/*
 * Puts character models on the stage and moves, scales, lights and removes them. The shared state
 * is dict, which maps a system name to an Actor: the model, its size class and its place in script
 * units. Places are kept as the script gave them and become positions in GetAdjustPos, so a model
 * can be placed anew when its size changes. Changes to who stands where end in FocusPlace, which
 * informs the image player and the heroine. A split recorded by ChangeSplitMode with TwoWay is
 * undone by a later call with None.
 */
#include "game/stories/PuppetCommandPlayer.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/AssetNames.h"
#include "engine/anim/Tween.h"
#include "game/stories/CharaCommandPlayer.h"
#include "game/stories/Emotions.h"
#include "game/stories/HeroineView.h"
#include "game/stories/ImageCommandPlayer.h"
#include "game/stories/StoryController.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"
#include "schema/story/Script.h"

#include <algorithm>

namespace k7n::Story {

REGISTER_COMPONENT(PuppetCommandPlayer, CommandPlayer, puppetOffset, puppetOffsetBig, puppetOffsetSmall)

namespace {

// Added to the layers of the script and taken off again in Replace: layer 3 is drawn at 23 and
// read back as 3.
constexpr int FirstLayer = 20;
constexpr float BodyFade = 0.75F;
constexpr float FaceFade = 0.35F;

/// "l" and "s", in any case; empty for everything else.
std::string_view SizeClass(std::string_view size)
{
    // The views point to literals, so the result may outlive the argument.
    return size == "l" || size == "L" ? "l" : size == "s" || size == "S" ? "s" : std::string_view();
}

} // namespace

Task<> PuppetCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &PuppetCommandPlayer::Show, &PuppetCommandPlayer::Close,
                &PuppetCommandPlayer::Scale, &PuppetCommandPlayer::Move, &PuppetCommandPlayer::Anim,
                &PuppetCommandPlayer::Expression, &PuppetCommandPlayer::Layer,
                &PuppetCommandPlayer::ShowFront, &PuppetCommandPlayer::CloseExcept);
}

// An entry whose model is gone counts as missing, so callers can use actor->model without a check
// of their own. The pointer holds until the entry is erased.
PuppetCommandPlayer::Actor* PuppetCommandPlayer::FindActor(std::string_view systemName)
{
    const auto found = dict.find(systemName);
    return found == dict.end() || !found->second.model ? nullptr : &found->second;
}

PuppetController* PuppetCommandPlayer::Find(std::string_view systemName) const
{
    const auto found = dict.find(systemName);
    return found == dict.end() ? nullptr : found->second.model.Get();
}

void PuppetCommandPlayer::Init()
{
    for (const auto& [name, actor] : std::exchange(dict, {}))
        Leave(actor.model, 0);
    lightingLayerList = nullptr;
    placePicture = nullptr;
}

// Coming and going

void PuppetCommandPlayer::Show(const K7N::Show& show)
{
    // Holds the class only. For a size of "1.2" it is empty, while SetScale below still gets the
    // number from show.size.
    const std::string size(SizeClass(show.size));
    PuppetController* model = PuppetManager::GetOrMake().GeneratePuppet(
        show.filename, &GetNode(), GetAdjustPos(show.pos, show.filename, size), PuppetScene::Story, false,
        true);
    // When no model could be made, whoever has this name stays on the stage untouched.
    if (!model)
        return;
    if (PuppetController* old = Find(show.systemName))
        old->GetNode().Destroy();
    // Overwrites the whole entry, including what was remembered for the end of a split, so a
    // newcomer isn't moved back to the place of the one before.
    Actor& actor = dict[show.systemName] = {model, size, show.pos};
    model->SetSortingLayer("Default");
    model->SetLayer(show.layer + FirstLayer);
    SetScale(actor, show.size, show.filename, 0);
    ApplyLighting(*model);
    Act(*model, ConvertEmotionTag(show.emotion, show.systemName));
    model->Fade(1, Story().GetStoryTime(show.time));
    FocusPlace();
}

// The new model is filed under its file name, so later commands must call it by that and no longer
// by systemName. If nobody stands there, it appears in the middle at x 0.5.
void PuppetCommandPlayer::Replace(const std::string& systemName, const std::string& newFileName)
{
    K7N::Show show;
    show.filename = show.systemName = newFileName;
    show.pos = {0.5F, 0};
    if (const Actor* actor = FindActor(systemName)) {
        show.pos = actor->place;
        show.size = actor->size;
        // The layer has to be read before Leave, which destroys the model at once when given 0
        // seconds.
        show.layer = actor->model->GetOrderInLayer() - FirstLayer;
        Leave(actor->model, 0);
        dict.erase(systemName);
    }
    Show(show);
}

void PuppetCommandPlayer::Leave(PuppetController* model, float seconds)
{
    // Null is accepted, so the result of Find can be passed on directly.
    if (!model)
        return;
    const Ref<engine::Node> node = &model->GetNode();
    if (seconds <= 0)
        return node->Destroy();
    // Callers drop the entry in dict while the fade still runs. The callback therefore keeps its
    // own reference to the node, and checks it because the node may have been destroyed in the
    // meantime.
    model->Fade(0, seconds).OnComplete([node] {
        if (node)
            node->Destroy();
    });
}

void PuppetCommandPlayer::Close(const K7N::Close& close)
{
    const float seconds = Story().GetStoryTime(close.time);
    // Without a name everybody leaves.
    if (close.systemName.empty()) {
        for (const auto& [name, actor] : std::exchange(dict, {}))
            Leave(actor.model, seconds);
    } else if (Actor* actor = FindActor(close.systemName)) {
        Leave(actor->model, seconds);
        dict.erase(close.systemName);
    } else {
        engine::LogWarning("Story Error : The dictionary key is not present(Kyara). " + close.systemName);
    }
    FocusPlace();
}

void PuppetCommandPlayer::CloseExcept(const Core::CloseExcept& close)
{
    // If the name to keep isn't in dict, everybody leaves.
    std::erase_if(dict, [&](const auto& entry) {
        const bool leaves = entry.first != close.systemName;
        if (leaves)
            Leave(entry.second.model, Story().GetStoryTime(close.time));
        return leaves;
    });
    FocusPlace();
}

void PuppetCommandPlayer::FocusPlace() const
{
    const float seconds = Story().GetStoryTime(BodyFade);
    // People shown by the character player count as much as models do.
    std::vector<float> places = Story().charaCommandPlayer->Places();
    for (const auto& [name, actor] : dict)
        places.push_back(actor.place.x);
    std::erase_if(places, [](float x) { return x < 0 || x > 1; }); // They wait outside of the picture.
    Story().imageCommandPlayer->FocusOnPeople(!places.empty(), seconds);
    Story().heroine->Face(places, seconds);
}

// Place and size

const PuppetCommandPlayer::Placing& PuppetCommandPlayer::PlacingOf(std::string_view name,
                                                                   std::string_view size) const
{
    // Static because a reference to it is returned; it means no shift and a scale of 1.
    static const Placing plain;
    const Placings& list = size == "l" ? puppetOffsetBig : size == "s" ? puppetOffsetSmall : puppetOffset;
    if (list.empty())
        return plain;
    const auto found =
        std::ranges::find(list, Util::GetCharacterIdFromName(CharacterNameOf(name)), &Placing::CharacterId);
    // The first entry of a list serves every character who has none, so its position in the list
    // matters.
    return found == list.end() ? list.front() : *found;
}

/// Scripts count the heights of models from the middle of the screen.
engine::Vec2 PuppetCommandPlayer::GetAdjustPos(engine::Vec2 place, std::string_view name,
                                               std::string_view size) const
{
    // A place of (0.5, 0) is converted as (0.5, 0.5). The shift for the character and size is
    // added after the conversion, so it is in units of the stage and not of the script.
    return Story().GetPosbyInputVector({place.x, place.y + 0.5F}) + PlacingOf(name, size).Position;
}

void PuppetCommandPlayer::SetScale(Actor& actor, std::string_view size, std::string_view name, float seconds)
{
    // A number above 0 is the scale itself, "l" or "s" takes the scale from the placings, and
    // anything else leaves the model as large as it is.
    if (const float scale = StoryEngine::ReadNumber(size).value_or(0); scale > 0)
        actor.model->SetScale(scale, seconds);
    else if (const std::string_view sizeClass = SizeClass(size); !sizeClass.empty())
        actor.model->SetScale(PlacingOf(name, sizeClass).Scale /
                                  PuppetManager::GetOrMake().GetSizeOffset(PuppetScene::Story),
                              seconds);
}

void PuppetCommandPlayer::SetSizeClass(Actor& actor, std::string_view name, std::string_view size,
                                       float seconds)
{
    // Stored before any move, since MoveTo picks the shift by this class.
    actor.size = size;
    SetScale(actor, size, name, seconds);
}

void PuppetCommandPlayer::Scale(const K7N::Scale& scale)
{
    Actor* actor = FindActor(scale.systemName);
    if (!actor)
        return;
    const float seconds = Story().GetStoryTime(scale.time);
    // A size the script sets during a split is kept; the end of the split no longer brings back
    // "l".
    actor->isCloseAfterSplit = false;
    if (const std::string_view size = SizeClass(scale.size); !size.empty())
        actor->size = size;
    SetScale(*actor, scale.size, scale.systemName, seconds);
    // Each class has its own shift, so the same place now gives another position.
    if (!actor->size.empty())
        MoveTo(*actor, scale.systemName, actor->place, seconds);
}

void PuppetCommandPlayer::Move(const Core::Move& move)
{
    if (Actor* actor = FindActor(move.systemName))
        MoveTo(*actor, move.systemName, move.pos, Story().GetStoryTime(move.time));
}

void PuppetCommandPlayer::MoveTo(Actor& actor, std::string_view name, engine::Vec2 place, float seconds)
{
    // FocusPlace reads this place and not the model's position, so the heroine turns to where
    // somebody is going while the move still runs.
    actor.place = place;
    actor.model->Move(GetAdjustPos(place, name, actor.size), seconds);
    FocusPlace();
}

void PuppetCommandPlayer::Layer(const Core::Layer& layer)
{
    if (PuppetController* model = Find(layer.systemName))
        model->SetLayer(layer.layer + FirstLayer);
}

void PuppetCommandPlayer::ShowFront(const Core::ShowFront& front)
{
    // Changes the order among siblings; the layer stays the same.
    if (PuppetController* model = Find(front.systemName))
        model->GetNode().SetAsLastSibling();
}

// Acting

void PuppetCommandPlayer::Act(PuppetController& model, const EmotionNames& emotion)
{
    model.PlayAnimation(emotion.Motion, BodyFade);
    model.PlayExpression(emotion.Expression, FaceFade);
    if (!emotion.Eye.empty())
        model.PlayEyeDirection(emotion.Eye);
    if (!emotion.Tere.empty())
        model.PlayTere(emotion.Tere);
}

void PuppetCommandPlayer::Anim(const Core::Anim& anim)
{
    // When the reader hurries, the motion changes without a blend.
    if (PuppetController* model = Find(anim.systemName))
        model->PlayAnimation(anim.animationName, Story().IsHurrying() ? 0 : BodyFade);
}

void PuppetCommandPlayer::Expression(const Core::Expression& expression)
{
    if (PuppetController* model = Find(expression.systemName)) {
        // Changes at once, and passes on tere even when it is empty, unlike Act.
        model->PlayExpression(expression.expressionName, 0);
        model->PlayTere(expression.tere);
    }
}

// Light

void PuppetCommandPlayer::SetLightingLayerList(std::string_view backgroundName)
{
    const auto* place =
        backgroundName.empty()
            ? nullptr
            : table->MstBackgroundDetailTable->TryFindByBackgroundDetailFileName(std::string(backgroundName));
    // Nobody is seen in the dark.
    Story().heroine->Enter(place && Story().IsHeroineHere(), Story().GetStoryTime(FaceFade));
    // Cleared first, so that ApplyLighting finds no list of the former place if the new one has
    // none.
    lightingLayerList = nullptr;
    placePicture = nullptr;
    if (place) {
        if (const auto picture = StoryController::GetSprite(backgroundName))
            placePicture = picture->texture;
        const std::string name(place->LightingFileName);
        lightingLayerList =
            PuppetLightingConverter::Read(name, ResourceManager::LoadDirect<ColorSetResource>(name).Get());
        // If the light can't be read, models on the stage keep what they have, while those shown
        // later start without any.
        if (!lightingLayerList)
            return;
    }
    // Also runs when there is no place, which takes the light off everybody.
    for (const auto& [name, actor] : dict) {
        if (actor.model)
            ApplyLighting(*actor.model);
    }
}

void PuppetCommandPlayer::ApplyLighting(PuppetController& model) const
{
    // One converter per model is reused, however often the light changes.
    auto* converter = model.GetNode().GetOrAdd<PuppetLightingConverter>();
    if (!lightingLayerList)
        return converter->Initialize(nullptr, nullptr);
    converter->Initialize(lightingLayerList);
    // Faces stay warm, and the light of the place draws an edge on the side that turns to it.
    converter->SetEdge(model.GetLocalPos().x < 0 ? 1 : -1, 0.42F);
    converter->SetPlace(placePicture);
}

/// Those who listen step back into the shade; not while somebody speaks who can't be seen.
void PuppetCommandPlayer::LightSpeakers(const std::vector<std::string>& speakers, bool isHeroine)
{
    const auto speaks = [&](const auto& name) { return std::ranges::find(speakers, name) != speakers.end(); };
    // With "a" and "b" on the stage and "a" speaking, "a" gets a shade of 0 and "b" of 1. If "c"
    // speaks, who has no entry, both get 0.
    const bool isSpeakerSeen =
        isHeroine ? Story().heroine->IsSeen()
                  : std::ranges::any_of(dict, speaks, &std::pair<const std::string, Actor>::first);
    for (const auto& [name, actor] : dict) {
        engine::Material* light = actor.model ? actor.model->GetMaterial() : nullptr;
        if (!light)
            continue;
        const float shade = isSpeakerSeen && !speaks(name) ? 1 : 0;
        engine::Tweens::ChangeFloat(light, "_Shade", shade, Story().GetStoryTime(FaceFade));
    }
}

// Two places at once

void PuppetCommandPlayer::ChangeSplitMode(SplitMode splitMode, std::string_view splitCharacter, float seconds)
{
    // The names and pointers refer into dict. They stay valid because nothing is inserted, and
    // only splitCharacter, who isn't among them, is erased.
    std::vector<std::pair<std::string_view, Actor*>> others;
    for (auto& [name, actor] : dict) {
        if (actor.model && name != splitCharacter)
            others.emplace_back(name, &actor);
    }
    if (splitMode == SplitMode::None) {
        for (const auto& [name, actor] : others) {
            // The exchanges here reset what was remembered, so a second call with None moves
            // nobody. The size comes before the move, which depends on it.
            if (std::exchange(actor->isCloseAfterSplit, false))
                SetSizeClass(*actor, name, "l", seconds);
            if (const auto place = std::exchange(actor->placeBeforeSplit, std::nullopt))
                MoveTo(*actor, name, *place, seconds);
        }
        // For a picture in the second place there is no model: Leave then gets null and erase
        // finds nothing.
        Leave(Find(splitCharacter), seconds);
        dict.erase(std::string(splitCharacter));
        return FocusPlace();
    }
    // From the left to the right, where the second place leaves room.
    std::ranges::sort(others, {}, [](const auto& entry) { return entry.second->place.x; });
    // Two people both move, of one or three only the leftmost does, and from four on nobody. Two
    // at 0.3 and 0.7 go to 0.5 and 0.75; one alone goes to 0.5.
    const std::size_t moving = others.size() == 2   ? 2
                               : others.size() <= 3 ? std::min<std::size_t>(others.size(), 1)
                                                    : 0;
    constexpr float places[] = {0.5F, 0.75F};
    for (std::size_t i = 0; i < moving; ++i) {
        const auto& [name, actor] = others[i];
        // SplitCommandPlayer ends a split before it begins another, so this records the place from
        // before and not one made for a split.
        actor->placeBeforeSplit = actor->place;
        // Only two people side by side lose their close-up; one alone keeps it.
        actor->isCloseAfterSplit = moving > 1 && actor->size == "l";
        if (actor->isCloseAfterSplit)
            SetSizeClass(*actor, name, "s", seconds);
        MoveTo(*actor, name, {places[i], actor->place.y}, seconds);
    }
}

} // namespace k7n::Story
