/*
 * Builds one group of a scene, a stage object with the characters around it, and lets it act or
 * stand still at a chosen moment. Init comes first, then the object, then the characters, because
 * these depend on the object's kind and may hang on its bones; PlayAnimation or PlaySnap follows
 * when all that has finished. Characters and their motion data lie in two lists that share an
 * index. Drops and gain texts run as detached tasks beside the motions, while head effects are
 * started and stopped by callbacks put on the characters and are kept by character and position.
 * Times are seconds at plain speed; the speed is divided in when something is waited for or
 * tweened.
 */
#include "client/spinsets/SpinSetObjectContainer.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/TextUtil.h"
#include "client/media/AudioManager.h"
#include "client/models/SkeletalManager.h"
#include "client/spinsets/SpinHeadEffectController.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"
#include "schema/ITable.h"
#include "schema/master/SpinScenes.h"

#include <algorithm>
#include <stdexcept>

namespace k7n {

using engine::Node;
using engine::Tweens;
using enum GenerateSkeletalOptionAtSpin;

REGISTER_COMPONENT(SpinSetObjectContainer, engine::Component, backParent, backObjParent, centerParent,
                   frontObjParent, frontParent, objectSprites, expTextPrefab, headEffectController,
                   spinItemDrop)

namespace {

/// A drawing's unit has so many of a small character's.
constexpr float PictureUnit = 8;
// Multiplied with PictureUnit, so most pictures get a scale of 24; PhotoStandIn and Chair stay at
// 8.
constexpr float SpriteScale = 3;
constexpr float PandaCarMoveDistance = 400;
// At plain speed: 400 units in 5 seconds, or 80 each second.
constexpr float PandaCarSeconds = 5;

// The options are bits of one number and may be combined. An option whose value is 0 would never
// be found.
bool Has(GenerateSkeletalOptionAtSpin options, GenerateSkeletalOptionAtSpin option)
{
    return (static_cast<int>(options) & static_cast<int>(option)) != 0;
}

bool Says(std::string_view name, std::string_view word)
{
    return name.find(word) != std::string_view::npos;
}

// An object marked DualParent must come with Back or Front. None throws, as there is no file name
// to build without the half.
std::string_view HalfOf(DualParentObjectOption option)
{
    switch (option) {
    case DualParentObjectOption::Back:
        return "_back";
    case DualParentObjectOption::Front:
        return "_front";
    case DualParentObjectOption::None:
        break;
    }
    throw std::logic_error("half of a stage object was asked for, but not which");
}

} // namespace

// The object.

Task<SkeletalController*> SpinSetObjectContainer::GenerateSkeletal(std::string fileName, Node* parent)
{
    SkeletalController* made = co_await SkeletalManager::GenerateSkeletal(
        std::move(fileName), parent, {}, 1, "Default", 1, "", true, DestroyToken());
    // Nothing may have been made. The null is handed on, and whoever keeps the result has to check
    // it.
    if (made)
        made->SetSpeed(directingSpeed);
    co_return made;
}

engine::Image* SpinSetObjectContainer::GenerateImage(const std::string& fileName, Node* parent) const
{
    // Compares only what follows the last slash, or the whole name when there is none, since npos
    // + 1 is 0. Capitals are lowered in the sprite's name but not in fileName: "stage/Chair_Back"
    // is found by "chair_back", and never by "Chair_Back".
    const auto isWanted = [&](const Own<engine::Sprite>& sprite) {
        const std::string_view name = sprite->name;
        return std::ranges::equal(name.substr(name.rfind('/') + 1), fileName, {}, [](char c) {
            return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c;
        });
    };
    const auto sprite = std::ranges::find_if(objectSprites, isWanted);
    if (sprite == objectSprites.end())
        throw std::runtime_error("a stage has no picture " + fileName);
    Node* node = parent->AddChild(fileName);
    node->SetPivot({0.5F, 0});
    // Reads objectCode, so GenerateBgObject has to set it before any picture is made.
    const bool isFullSize = objectCode == SpinObjectCode::PhotoStandIn || objectCode == SpinObjectCode::Chair;
    node->SetScale(PictureUnit * (isFullSize ? 1 : SpriteScale));
    auto* image = node->AddComponent<engine::Image>();
    image->SetRaycastTarget(false);
    image->SetSprite(*sprite);
    // Has to follow SetSprite, because the size is taken from the sprite.
    image->SetNativeSize();
    node->SetAnchoredPosition({});
    return image;
}

Task<> SpinSetObjectContainer::GenerateBgObject(std::vector<SpinObjectMotionId> motionIds,
                                                SpinObjectCode code, std::string fileName,
                                                GenerateSkeletalOptionAtSpin option,
                                                DualParentObjectOption dualParentObjectOption)
{
    // Both are kept before anything is made: the kind decides the scale of pictures, and later
    // also the shadows and the drive; the ids give the animations when the group starts.
    objectMotionIds = std::move(motionIds);
    objectCode = code;
    const bool isImage = Has(option, Image);
    // FrontBack is asked first and wins over DualParent: this container then holds both halves
    // itself, so "car" becomes "car_back" and "car_front" on two layers, and
    // dualParentObjectOption is not looked at.
    if (isImage && Has(option, FrontBack)) {
        GenerateImage(fileName + "_back", backObjParent);
        GenerateImage(fileName + "_front", frontObjParent);
        co_return;
    }
    // Pictures leave bgSkeletalList empty. Such an object has no animations to play and no bones
    // for characters to hang on.
    if (isImage) {
        if (Has(option, DualParent))
            fileName += HalfOf(dualParentObjectOption);
        GenerateImage(fileName, centerParent);
        co_return;
    }
    // Collected here and handed over at the end, so bgSkeletalList stays empty until all parts
    // have been waited for. A part that could not be made stays in it as null.
    std::vector<Ref<SkeletalController>> parts;
    if (Has(option, FrontBack)) {
        parts.emplace_back(co_await GenerateSkeletal(fileName + "_back", backObjParent));
        parts.emplace_back(co_await GenerateSkeletal(fileName + "_front", frontObjParent));
    } else {
        if (Has(option, DualParent))
            fileName += HalfOf(dualParentObjectOption);
        parts.emplace_back(co_await GenerateSkeletal(std::move(fileName), centerParent));
    }
    bgSkeletalList = std::move(parts);
}

std::vector<std::string> SpinSetObjectContainer::ObjectAnimations() const
{
    std::vector<std::string> names;
    // Keeps the order of the ids, which is the order in which PlayAnimationList goes through them.
    for (const SpinObjectMotionId id : objectMotionIds)
        names.push_back(
            table->MstSpinObjectMotionTable->FindBySpinObjectMotionId(id).SpinObjectMotionFileName);
    return names;
}

// The result is an offset in x, negative as the car moves towards smaller x. At 2.5 seconds it is
// 0.5 * -400 = -200; from 5 seconds on it stays at -400. It is 0 for other objects, and also when
// the first animation is another one.
float SpinSetObjectContainer::DriveOf(const std::vector<std::string>& objectAnimations, float seconds) const
{
    const bool isDriving = objectCode == SpinObjectCode::PandaCar && !objectAnimations.empty() &&
                           objectAnimations.front() == "Bg003_AnimalCarAnim01_Move01";
    return isDriving ? std::min(seconds / PandaCarSeconds, 1.0F) * -PandaCarMoveDistance : 0;
}

/// Each plays once, and the last one goes on.
void SpinSetObjectContainer::PlayAnimationList(Ref<SkeletalController> part, std::vector<std::string> names,
                                               std::size_t index, float start)
{
    // Also covers an object without animations, whose list is empty at index 0.
    if (!part || index >= names.size())
        return;
    // A copy, because names is moved into the callback below before this name is played.
    const std::string name = names[index];
    const bool isLast = index + 1 == names.size();
    SkeletalController::OnComplete next;
    if (!isLast) {
        // Carries its own part, list and start, as this call is long over when the animation ends.
        // With three names the callbacks run index 1 and then 2; the last gets no callback and
        // loops instead.
        next = Bind(this, [this, part, names = std::move(names), index, start](engine::TrackEntry&) {
            PlayAnimationList(part, names, index + 1, start);
        });
    }
    // Only names with "_Random" make use of start; the others are played without it.
    if (Says(name, "_Random"))
        part->PlayAnimationRandomTime(name, start, isLast, std::move(next));
    else
        part->PlayAnimation(name, MotionType::General, isLast, std::move(next));
}

// The characters.

Task<SkeletalController*> SpinSetObjectContainer::GenerateCharaSkeletal(CostumeMiniId costume, Node* parent)
{
    SkeletalController* made = co_await SkeletalManager::GenerateCharacterSkeletal(
        *GetScene()->GetContainer(), costume, parent, {}, 1, "Default", 1, "None", true, DestroyToken());
    if (made)
        made->SetSpeed(directingSpeed);
    // Added even when it is null, so that the index still fits the motion data that
    // GenerateCharacter adds for the same character.
    charaSkeletalList.emplace_back(made);
    co_return made;
}

// Names other than "back" and "front" give the centre, also an empty one or the name of a bone. A
// character meant for a bone therefore begins in the centre layer.
Node* SpinSetObjectContainer::LayerOf(std::string_view name) const
{
    return name == "back" ? backParent : name == "front" ? frontParent : centerParent;
}

Task<> SpinSetObjectContainer::GenerateCharacter(std::vector<SpinCharacterMotionId> motionIds,
                                                 Costumes costumes,
                                                 std::vector<CharacterId> itemDropCharaList,
                                                 StoryExps storyExp, bool isSnap)
{
    for (const SpinCharacterMotionId id : motionIds) {
        const MstSpinCharacterMotion& motion =
            table->MstSpinCharacterMotionTable->FindBySpinCharacterMotionId(id);
        const auto worn = costumes.find(motion.CharacterId);
        // Without an entry the character's own number serves as the costume's: character 12 wears
        // costume 12.
        const auto costume =
            worn != costumes.end() ? worn->second : static_cast<CostumeMiniId>(motion.CharacterId);
        const std::string parentName = motion.SpinObjectParentName;
        const Ref<SkeletalController> character =
            co_await GenerateCharaSkeletal(costume, LayerOf(parentName));
        // Only for groups without a stage object, whose code is still the zero value. The shadow
        // goes in as first child, before the layers.
        if (character && objectCode == SpinObjectCode{})
            engine::Instantiate("spinShadow", &GetNode())->SetSiblingIndex(0);
        // Any name that is not a layer is taken as a bone of the stage object.
        const bool isBone =
            !parentName.empty() && parentName != "back" && parentName != "center" && parentName != "front";
        // Only the first part is asked for the bone, which is the back half when there are two.
        // When there is no such part, as with pictures, the character remains in the centre layer.
        if (isBone && character && !bgSkeletalList.empty() && bgSkeletalList.front())
            co_await bgSkeletalList.front()->SetItemSkeletal(parentName, &character->GetNode(), {});
        if (character && !isSnap)
            SetHeadEffects(*character,
                           {motion.SpinHeadEffectIdsList.begin(), motion.SpinHeadEffectIdsList.end()});
        // A character without an entry gets 0, which still brings up a text later.
        const auto exp = storyExp.find(motion.CharacterId);
        // Added for a missing character too, to keep both lists in step. While a character is
        // being hung on its bone the lists differ in length, so playing has to wait until this
        // method is through.
        characterMotionCreateDataList.push_back(
            {.CharacterMotionId = id,
             .AccessoryIds = motion.SpinAccessoryIds,
             .CharacterMotionName = motion.SpinCharacterMotionFileName,
             .MotionEndTime = static_cast<float>(motion.DirectionEndTime),
             .EffectStartTime = static_cast<float>(motion.EffectStartTime),
             .IsDrop = std::ranges::count(itemDropCharaList, motion.CharacterId) > 0,
             .StoryExp = exp != storyExp.end() ? exp->second : 0});
    }
}

// Takes its arguments by value, because the strings of the caller's loop are gone before the
// texture is loaded.
Task<> SpinSetObjectContainer::SetItemTexture(std::string fileName, std::string target,
                                              Ref<SkeletalController> character)
{
    auto texture = co_await ResourceManager::LoadAsync<engine::Texture>(std::move(fileName), DestroyToken());
    // Asked after the loading, since the character may have been destroyed meanwhile.
    if (character && texture)
        character->SetItem(target, std::move(texture));
}

// Gathers one task for each accessory and returns them joined, so waiting for the result waits for
// them all. A negative poseTime gives moving accessories, any other value those posed at that
// time.
Task<> SpinSetObjectContainer::GiveAccessories(std::size_t index, float poseTime)
{
    const Ref<SkeletalController> character = charaSkeletalList[index];
    const std::vector<SpinAccessoryId> accessories = characterMotionCreateDataList[index].AccessoryIds;
    std::vector<Task<>> tasks;
    for (int place = 0; place < static_cast<int>(accessories.size()); ++place) {
        const SpinAccessoryId id = accessories[static_cast<std::size_t>(place)];
        // An empty id is skipped but still takes up its place, because the place chooses the bone.
        // In a list of an empty id and another, the second is held at place 1, not 0.
        if (id == SpinAccessoryId{})
            continue;
        const MstSpinAccessory& accessory = table->MstSpinAccessoryTable->FindBySpinAccessoryId(id);
        const AccessoryType type = spinUtil->GetAccessoryStatus(accessory.SpinAccessoryFileName);
        const std::string target(spinUtil->GetBoneName(place, type));
        if (type == AccessoryType::Texture)
            tasks.push_back(SetItemTexture(accessory.SpinAccessoryFileName, target, character));
        else if (type == AccessoryType::Skeletal && character && poseTime < 0)
            tasks.push_back(character->SetItemSkeletal(target, accessory.SpinAccessoryFileName,
                                                       accessory.SpinAccessoryMotionFileName, true));
        else if (type == AccessoryType::Skeletal && character)
            tasks.push_back(character->SetItemSkeletalPose(target, accessory.SpinAccessoryFileName,
                                                           accessory.SpinAccessoryMotionFileName, true,
                                                           poseTime));
    }
    return engine::WhenAll(std::move(tasks));
}

// Acting.

Task<> SpinSetObjectContainer::PlayAnimation(float objAnimationNormalizedTime)
{
    const std::vector<std::string> animations = ObjectAnimations();
    // All parts get the same list and the same start, so the halves of one object stay together.
    for (const auto& part : bgSkeletalList)
        PlayAnimationList(part, animations, 0, objAnimationNormalizedTime);
    // Asked for the full duration, DriveOf gives the whole way, -400, or 0 for whatever doesn't
    // drive. The tween is linear as DriveOf is, so a snap shows the car where the moving scene has
    // it. At speed 2 it takes 2.5 seconds.
    if (const float drive = DriveOf(animations, PandaCarSeconds); drive != 0) {
        Tweens::LocalMoveX(&GetNode(), GetNode().LocalPosition().x + drive, PandaCarSeconds / directingSpeed)
            .SetEase(engine::Ease::Linear);
    }
    for (std::size_t i = 0; i < charaSkeletalList.size(); ++i) {
        const CharacterMotionCreateData data = characterMotionCreateDataList[i];
        if (charaSkeletalList[i]) {
            // The motion repeats only when its name says so; otherwise it plays once.
            charaSkeletalList[i]->PlayAnimation(data.CharacterMotionName, MotionType::General,
                                                Says(data.CharacterMotionName, "_Loop"));
        }
        // Waited for before the next character starts, so characters begin one after another. The
        // times of this one's effects are counted from here, not from the start of its motion.
        co_await GiveAccessories(i, -1);
        // Not waited for, as it outlasts this method, which ends when the accessories are in
        // place.
        ShowOnMotionEndEffect(charaSkeletalList[i], data).Forget();
    }
}

Task<> SpinSetObjectContainer::PlaySnap(float snapTime)
{
    const std::vector<std::string> animations = ObjectAnimations();
    for (const auto& part : bgSkeletalList) {
        // Gets the whole list, unlike a character, which has a single motion.
        if (part && !animations.empty())
            part->PlayPose(animations, snapTime);
    }
    // Added to where the group stands, so it is to be posed once: a second call would move the car
    // again.
    GetNode().SetLocalPosition(GetNode().LocalPosition() + engine::Vec2{DriveOf(animations, snapTime), 0});
    for (std::size_t i = 0; i < charaSkeletalList.size(); ++i) {
        if (charaSkeletalList[i])
            charaSkeletalList[i]->PlayPose(characterMotionCreateDataList[i].CharacterMotionName, snapTime);
        co_await GiveAccessories(i, snapTime);
    }
}

// What everybody takes home.

Task<> SpinSetObjectContainer::Wait(float seconds)
{
    // Times already past count as 0. The rest is turned into milliseconds and cut to a whole
    // number: 1.5 seconds at speed 2 are 750. Init must have given a speed above 0.
    return engine::Delay(static_cast<int>(std::max(seconds, 0.0F) * 1000 / directingSpeed), DestroyToken());
}

Task<> SpinSetObjectContainer::ShowOnMotionEndEffect(Ref<SkeletalController> character,
                                                     CharacterMotionCreateData data)
{
    if (!character)
        co_return;
    const engine::Vec2 place = spinUtil->SpinHeadEffectPositions().front();
    // A node of its own, shared by the dropped item and the text, so that both follow the
    // character's "Move" bone.
    const Ref<Node> anchor = character->GetNode().AddChild("Gains");
    co_await character->SetItemSkeletal("Move", anchor, {});
    // Set after the node has been attached, so that these values hold on the bone.
    anchor->SetAngle(0);
    anchor->SetScale(1);
    anchor->SetLocalPosition(place);
    // Both waiters count from the same moment and run side by side. The text comes for everybody,
    // the item only for those with a drop.
    if (data.IsDrop)
        ItemDropWaiter(anchor, data.EffectStartTime).Forget();
    GetExpWaiter(character, anchor, data.EffectStartTime, data.StoryExp).Forget();
}

Task<> SpinSetObjectContainer::ItemDropWaiter(Ref<Node> anchor, float effectStartTime)
{
    co_await Wait(effectStartTime);
    audio->PlaySE(ISpinUtil::SpinSeCueSheetName, ISpinUtil::SpinSeDrop);
    Node* item = engine::Instantiate(spinItemDrop, anchor);
    item->SetScale(10);
    item->SetLocalPosition({0, 300});
    const Ref<engine::Animator> animator = item->Get<engine::Animator>();
    if (!animator)
        co_return;
    // The waits are divided by the speed, so the animator has to run at it too, or it would fall
    // out of step.
    animator->SetSpeed(directingSpeed);
    animator->SetBool("IsPlay", true);
    // Lasts until the scene's end. With an end at 8 and a start at 5 the item plays for 3 seconds;
    // if the effect starts after the end, the wait is 0 and it is switched off at once.
    co_await Wait(directingEndTime - effectStartTime);
    if (animator)
        animator->SetBool("IsPlay", false);
}

/// The text stands where bubbles are: whatever was said goes first.
Task<> SpinSetObjectContainer::GetExpWaiter(Ref<SkeletalController> character, Ref<Node> anchor,
                                            float effectStartTime, std::uint32_t storyExp)
{
    // The bubbles are told to stop 0.4 seconds before the text. A start at 3 is split into 2.6 and
    // 0.4; a start at 0.25 into 0 and 0.25, so the sum remains the effect's start.
    const float goodbye = std::min(effectStartTime, 0.4F);
    co_await Wait(effectStartTime - goodbye);
    if (character)
        StopAllHeadEffect(character).Forget();
    co_await Wait(goodbye);
    if (anchor)
        ShowExpText(anchor, storyExp);
}

void SpinSetObjectContainer::ShowExpText(Node* anchor, std::uint32_t storyExp)
{
    struct Grade
    {
        std::uint32_t from;
        std::string_view sound;
        int textId;
        const char* look;
    };
    // Must be sorted from high to low, because the first row that fits is taken. The last has to
    // begin at 0: then every unsigned number finds a row and the result can be dereferenced.
    constexpr Grade grades[] = {{100, ISpinUtil::SpinSeGetExp3, 40100039, "SpinExp3"},
                                {50, ISpinUtil::SpinSeGetExp2, 40100034, "SpinExp2"},
                                {0, ISpinUtil::SpinSeGetExp1, 40100035, "SpinExp1"}};
    // For 70 the row of 100 fails and that of 50 fits, so "SpinExp2" is used; 0 gives "SpinExp1".
    const Grade& grade =
        *std::ranges::find_if(grades, [=](const Grade& row) { return storyExp >= row.from; });
    audio->PlaySE(ISpinUtil::SpinSeCueSheetName, grade.sound);
    Node* text = engine::Instantiate(expTextPrefab, anchor, {{"look", grade.look}});
    text->SetScale(10);
    text->SetLocalPosition({0, -500});
    const StringReplaceParam count{"{0}", std::to_string(storyExp)};
    textUtil->SetLabelText(text->GetInChildren<engine::Label>(true), grade.textId, {&count, 1});
    // Rises by 300 units, from -500 to -200, in a third of a second at plain speed.
    Tweens::LocalMoveY(text, -200, 1.0F / 3 / directingSpeed);
}

// Signs above their heads.

void SpinSetObjectContainer::SetHeadEffects(SkeletalController& character, HeadEffects effects)
{
    // Shared by the callback and the tasks it starts. Each call uses up one group, so the queue
    // has to outlive the single call.
    const auto queue = std::make_shared<HeadEffects>(std::move(effects));
    const Ref<SkeletalController> who = &character;
    character.PlayHeadEffectAction = Bind(this, [this, queue, who] { PlayHeadEffect(queue, who).Forget(); });
    character.StopHeadEffectAction = Bind(this, [this, who] { StopAllHeadEffect(who).Forget(); });
}

Task<> SpinSetObjectContainer::PlayHeadEffect(std::shared_ptr<HeadEffects> headEffectIdsList,
                                              Ref<SkeletalController> parentSkeletal)
{
    if (headEffectIdsList->empty())
        co_return;
    // Taken out before the first wait. A call that comes while this group is still being attached
    // gets the next group, not the same one again.
    const std::vector<SpinHeadEffectId> group = std::move(headEffectIdsList->front());
    headEffectIdsList->pop_front();
    for (const SpinHeadEffectId id : group) {
        const MstSpinHeadEffect& row = table->MstSpinHeadEffectTable->FindBySpinHeadEffectId(id);
        const EffectKey key{parentSkeletal.Get(), row.SpinHeadEffectPositionCode};
        // One effect at a time for each position. The old entry has to leave the dict before the
        // new one is stored under the same key.
        StopEffectAtPosition(key).Forget();
        // A row without a file only clears its position.
        if (row.SpinEffectFileName.empty())
            continue;
        const auto positions = spinUtil->SpinHeadEffectPositions();
        // Codes begin at 1, so code 3 reads positions[2]. Code 0 wraps round to the largest
        // unsigned number, fails the range check and gets a zero offset, as does a code beyond the
        // list.
        const auto place = static_cast<std::uint32_t>(row.SpinHeadEffectPositionCode) - 1;
        const engine::Vec2 offset = place < positions.size() ? positions[place] : engine::Vec2{};
        Node* made = engine::Instantiate(headEffectController, &parentSkeletal->GetNode());
        made->SetScale(0); // Until it is in its place.
        const Ref<SpinHeadEffectController> effect = made->Get<SpinHeadEffectController>();
        // Entered before the wait, so that a stop arriving during the attachment finds this
        // effect.
        headEffectDict[key] = effect;
        co_await parentSkeletal->SetItemSkeletal("Move", made, offset);
        // It may have been stopped and destroyed during the wait; the rest of the group still goes
        // on.
        if (!effect)
            continue;
        effect->GetNode().SetAngle(0);
        effect->GetNode().SetScale(10);
        effect->ShowData(row.SpinSpeechBubbleTypeCode, row.SpinEffectFileName, row.SpinHeadEffectDisplayType,
                         directingSpeed * static_cast<float>(row.SpinHeadEffectSpeed), offset.x < 0);
    }
}

Task<> SpinSetObjectContainer::StopAllHeadEffect(Ref<SkeletalController> character)
{
    std::vector<Task<>> tasks;
    // Goes through codes 1 to 7 whether they are in use or not, as a position without an entry
    // ends at once. A code above 7 would need this bound raised.
    for (std::uint32_t code = 1; code <= 7; ++code)
        tasks.push_back(
            StopEffectAtPosition({character.Get(), static_cast<SpinHeadEffectPositionCode>(code)}));
    return engine::WhenAll(std::move(tasks));
}

Task<> SpinSetObjectContainer::StopEffectAtPosition(EffectKey key)
{
    // Taking the entry out first means that a second stop finds nothing, and that a new effect can
    // be entered here while the old one is still ending.
    const auto found = headEffectDict.extract(key);
    if (found.empty() || !found.mapped())
        co_return;
    const Ref<SpinHeadEffectController> effect = found.mapped();
    co_await effect->Stop();
    // Destroyed only after Stop has finished, and only if it still exists by then.
    if (effect)
        effect->GetNode().Destroy();
}

} // namespace k7n
