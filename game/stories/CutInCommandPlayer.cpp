#include "game/stories/CutInCommandPlayer.h"

#include "client/frame/AssetNames.h"
#include "client/frame/CharacterResourceData.h"
#include "client/frame/ColorUtil.h"
#include "client/frame/screens/GameManager.h"
#include "client/media/AudioManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Strings.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/text/Utf.h"
#include "game/stories/ImageCommandPlayer.h"
#include "game/stories/OtherCommandPlayer.h"
#include "game/stories/StoryController.h"
#include "schema/runtime/Enum.h"

namespace k7n::Story {

using engine::Ease;
using engine::Sequence;
using engine::Tweens;
using engine::Vec2;

REGISTER_COMPONENT(StoryCharacterCutIn, engine::Component, characterGradationImage, tagBaseImage,
                   characterNameText, characterSubNameText, ghostText, belongingsText, nameCg, baseCg,
                   bgImage, characterTachie)
REGISTER_COMPONENT(CharaAppearanceCommandPlayer, CommandPlayer, characterCutInTemplate)
REGISTER_COMPONENT(CameraCommandPlayer, CommandPlayer, targets)
REGISTER_COMPONENT(CloseupCutInEffect, engine::Component, character, background, canvasGroup)
REGISTER_COMPONENT(CutInCommandPlayer, CommandPlayer, cutInPrefab)

namespace {

engine::Color ColorOf(CharacterGroupCode department)
{
    constexpr engine::Color colors[] = {ColorUtil::MainOffice,         ColorUtil::SimulationDept,
                                        ColorUtil::AdministrativeDept, ColorUtil::WatchdogDept,
                                        ColorUtil::NegotiationDept,    ColorUtil::STDept};
    const auto index = static_cast<std::size_t>(department) - 1;
    return index < std::size(colors) ? colors[index] : ColorUtil::MainColor;
}

} // namespace

// Name cards

Task<> StoryCharacterCutIn::Show(const LocalCharacterResourceInfo& person,
                                 const engine::Color& belongingsColor)
{
    characterGradationImage->fill = person.CharacterColor;
    characterGradationImage->SetDirty();
    tagBaseImage->fill = belongingsColor;
    tagBaseImage->SetDirty();
    characterNameText->SetText(person.characterName_JP);
    characterSubNameText->SetText(person.characterName_En);
    ghostText->SetText(person.characterName_En);
    belongingsText->SetText(person.belongName);
    characterTachie->SetSprite(engine::Sprite::TryLoad(person.bustUpChara_Img));
    nameCg->SetAlpha(0);
    // Long names need the room beside them.
    constexpr std::size_t longName = 4;
    if (engine::ToUtf32(person.characterName_JP).size() == longName)
        Tweens::MoveX(&nameCg->GetNode(), nameCg->GetNode().AnchoredPosition().x - 50, 0.3F);

    engine::Node& figure = characterTachie->GetNode();
    engine::Node& ground = bgImage->GetNode();
    const float figureX = figure.AnchoredPosition().x;
    const float groundX = ground.AnchoredPosition().x;
    characterTachie->SetAlpha(0);
    figure.SetAnchoredPosition({figureX + 50, figure.AnchoredPosition().y});
    ground.SetAnchoredPosition({groundX - 230, ground.AnchoredPosition().y});
    ground.SetScale(2);
    bgImage->SetAlpha(0);
    Sequence show;
    show.Append(Tweens::Fade(characterTachie, 1, 0.25F));
    show.Join(Tweens::MoveX(&figure, figureX, 0.25F));
    show.Append(Tweens::Scale(&ground, 1, 0.3F));
    show.Join(Tweens::Fade(bgImage, 0.88F, 0.3F));
    show.Join(Tweens::MoveX(&ground, groundX, 0.3F));
    show.Append(Tweens::Fade(nameCg, 1, 0.5F));
    return show.Wait(DestroyToken());
}

Task<> StoryCharacterCutIn::Hide()
{
    return Tweens::Fade(baseCg, 0, 0.3F).Wait(DestroyToken());
}

Task<> CharaAppearanceCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &CharaAppearanceCommandPlayer::Show);
}

Task<> CharaAppearanceCommandPlayer::Show(const StoryEngine::K7NCharaAppearanceCommandType::Show& show,
                                          CancellationToken token)
{
    constexpr double longEnoughToRead = 3;
    CharacterId id{};
    if (!TryParseEnum(show.characterId, id))
        id = static_cast<CharacterId>(engine::ToNumber<std::uint32_t>(show.characterId).value_or(0));
    if (Story().IsSkipping())
        co_return co_await Story().otherCommandPlayer->ClearChatAndCharacters(0, token);
    if (EnumName(id).empty() || id == CharacterId::NotSetCharacter)
        co_return;

    audio->PlaySE(Util::LocalSe, "character_profile_se", {}, true, DestroyToken());
    Story().imageCommandPlayer->StartBlur();
    co_await Story().otherCommandPlayer->ClearChatAndCharacters(0.2F, token);
    const Ref<StoryCharacterCutIn> card = engine::Instantiate(characterCutInTemplate, &GetNode());
    const auto& person = gameManager->GetDownLoadResourceData()->FindByCharacterId(id);
    co_await card->Show(person, ColorOf(person.characterGroupCode));
    co_await engine::WaitUntil([this] { return Story().IsHurrying(); }, engine::Within(longEnoughToRead),
                               token);
    Story().touched = false;
    co_await engine::WaitUntil([this] { return Story().MayGoOn() || Story().isAuto; }, token);
    Story().imageCommandPlayer->EndBlur();
    co_await card->Hide();
    card->GetNode().Destroy();
}

// The camera

void CameraCommandPlayer::Init()
{
    for (const auto& target : targets) {
        Tweens::Kill(target);
        target->SetAnchoredPosition({});
        target->SetScale(1);
    }
}

Task<> CameraCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &CameraCommandPlayer::Move, &CameraCommandPlayer::Scale);
}

Task<> CameraCommandPlayer::Move(const StoryEngine::CameraCommandType::Move& move, CancellationToken token)
{
    const float seconds = Story().IsSkipping() ? 0 : move.time;
    for (const auto& target : targets)
        Tweens::Move(target, -Story().GetPosbyInputVector(move.pos), seconds).SetEase(Ease::Linear);
    return move.next == "True" ? Task<>() : engine::Delay(static_cast<int>(seconds * 1000), token);
}

Task<> CameraCommandPlayer::Scale(const StoryEngine::CameraCommandType::Scale& scale, CancellationToken token)
{
    const float seconds = Story().IsSkipping() ? 0 : scale.time;
    for (const auto& target : targets)
        Tweens::Scale(target, scale.scale, seconds).SetEase(Ease::Linear);
    return scale.next == "True" ? Task<>() : engine::Delay(static_cast<int>(seconds * 1000), token);
}

// Eyes and mouths

bool CloseupCutInEffect::SetUp(std::string_view characterFile, std::string_view backgroundFile)
{
    character->SetSprite(StoryController::GetSprite(characterFile));
    background->SetSprite(StoryController::GetSprite(backgroundFile));
    const bool isThere = character->GetSprite() && background->GetSprite();
    if (!isThere)
        engine::LogWarning("口元・目元カットイン: Show: SetUpCharacter or SetUpBackground failed");
    return isThere;
}

Task<> CloseupCutInEffect::Show(StoryCloseupCutInPosition position, bool isReverseExit,
                                CancellationToken token)
{
    using enum StoryCloseupCutInPosition;
    constexpr float height = 125;
    constexpr float enter = 0.35F;
    constexpr float glide = 0.5F;
    const float side = position == Bottom ? -1 : 1;
    const Vec2 rest = position == Center ? Vec2{} : Vec2{-200 * side, height * side};
    const float exit = isReverseExit ? -side : side;
    engine::Node& node = GetNode();
    node.SetAnchoredPosition(rest - Vec2{200 * side, 0});
    canvasGroup->SetAlpha(0);
    node.SetActive(true);

    Sequence way;
    way.Append(Tweens::Fade(canvasGroup, 1, enter));
    way.Join(Tweens::MoveX(&node, rest.x - 10 * side, enter));
    way.Append(Tweens::MoveX(&node, rest.x, glide));
    way.AppendInterval(0.5F);
    way.Append(Tweens::MoveX(&node, rest.x + 10 * exit, glide));
    way.Append(Tweens::Fade(canvasGroup, 0, enter));
    way.Join(Tweens::MoveX(&node, rest.x + 200 * exit, enter));
    way.AppendInterval(0.3F);
    return way.Wait(token);
}

Task<> CutInCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &CutInCommandPlayer::Show);
}

Task<> CutInCommandPlayer::Show(const CutIn::Show& show, CancellationToken token)
{
    using enum CloseupCutInEffect::StoryCloseupCutInPosition;
    if (Story().IsSkipping() || Story().IsPuzzleStory())
        co_return; // Over a board they would be in the way.
    const std::string kind = dynamic_cast<const CutIn::Eye*>(&show) ? "eye_" : "mouth_";
    const std::size_t colon = show.characterIds.find(':');
    const std::string first = show.characterIds.substr(0, colon);
    const std::string second = colon == std::string::npos ? "" : show.characterIds.substr(colon + 1);
    std::vector<Task<>> strips;
    std::vector<Ref<engine::Node>> nodes;
    const auto add = [&](const std::string& id, CloseupCutInEffect::StoryCloseupCutInPosition position) {
        if (id.empty())
            return;
        auto* strip = engine::Instantiate(cutInPrefab, &GetNode());
        nodes.emplace_back(&strip->GetNode());
        if (strip->SetUp("scenario_cutin_" + kind + id, show.background))
            strips.push_back(strip->Show(position, show.isReverseExit, token));
        else
            strip->GetNode().SetActive(false);
    };
    add(second, Bottom);
    add(first, second.empty() ? Center : Top);
    co_await engine::WhenAll(std::move(strips));
    for (const auto& node : nodes) {
        if (node)
            node->Destroy();
    }
}

} // namespace k7n::Story
