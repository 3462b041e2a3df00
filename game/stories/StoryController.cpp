#include "game/stories/StoryController.h"

#include "client/assets/LoadFiles.h"
#include "client/assets/ResourceManager.h"
#include "client/frame/RenderFeatureManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/models/PuppetAsset.h"
#include "game/stories/CharaCommandPlayer.h"
#include "game/stories/ChatCommandPlayer.h"
#include "game/stories/CutInCommandPlayer.h"
#include "game/stories/EffectCommandPlayer.h"
#include "game/stories/HeroineView.h"
#include "game/stories/ImageCommandPlayer.h"
#include "game/stories/LimeCommandPlayer.h"
#include "game/stories/MusicCommandPlayer.h"
#include "game/stories/OtherCommandPlayer.h"
#include "game/stories/PuppetCommandPlayer.h"
#include "game/stories/SelectionCommandPlayer.h"
#include "game/stories/SplitCommandPlayer.h"
#include "game/stories/StoryLog.h"
#include "game/stories/StoryMenu.h"
#include "game/stories/TitleCommandPlayer.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"
#include "schema/messages/Profile.h"

#include <algorithm>
#include <ranges>

namespace k7n::Story {

using engine::Sprite;
using StoryEngine::CommandInfo;

COMPONENT_FIELDS(IStoryLipSyncController, engine::Component)
COMPONENT_FIELDS(CommandPlayer, IStoryLipSyncController)
REGISTER_COMPONENT(StoryController, IStoryController, titleCommandPlayer, puppetCommandPlayer,
                   charaCommandPlayer, chatCommandPlayer, imageCommandPlayer, otherCommandPlayer,
                   effectCommandPlayer, musicCommandPlayer, selectionCommandPlayer, cameraCommandPlayer,
                   limeCommandPlayer, charaAppearanceCommandPlayer, splitCommandPlayer, cutInCommandPlayer,
                   heroine, menuController, storyLogWindow, storyInterface, touchScreen)

namespace {

/// The size of the screen that places are parts of.
constexpr engine::Vec2 ReferenceSize{1600, 900};
/// Commands that ask for no time are many in a row; a script that runs in circles must not hold the game up.
constexpr int CommandsPerFrame = 400;

} // namespace

struct StoryController::Category
{
    std::string_view name;
    CommandPlayer* (*player)(const StoryController& story);
};

const StoryController::Category StoryController::Categories[] = {
    {"Chara", [](const StoryController& s) -> CommandPlayer* { return s.charaCommandPlayer; }},
    {"Split", [](const StoryController& s) -> CommandPlayer* { return s.splitCommandPlayer; }},
    {"Chat", [](const StoryController& s) -> CommandPlayer* { return s.chatCommandPlayer; }},
    {"Title", [](const StoryController& s) -> CommandPlayer* { return s.titleCommandPlayer; }},
    {"Music", [](const StoryController& s) -> CommandPlayer* { return s.musicCommandPlayer; }},
    {"Image", [](const StoryController& s) -> CommandPlayer* { return s.imageCommandPlayer; }},
    {"Puppet", [](const StoryController& s) -> CommandPlayer* { return s.puppetCommandPlayer; }},
    {"Other", [](const StoryController& s) -> CommandPlayer* { return s.otherCommandPlayer; }},
    {"Effect", [](const StoryController& s) -> CommandPlayer* { return s.effectCommandPlayer; }},
    {"Lime", [](const StoryController& s) -> CommandPlayer* { return s.limeCommandPlayer; }},
    {"CutIn", [](const StoryController& s) -> CommandPlayer* { return s.cutInCommandPlayer; }},
    {"Selection", [](const StoryController& s) -> CommandPlayer* { return s.selectionCommandPlayer; }},
    {"CharaAppearance",
     [](const StoryController& s) -> CommandPlayer* { return s.charaAppearanceCommandPlayer; }},
    {"Camera", [](const StoryController& s) -> CommandPlayer* { return s.cameraCommandPlayer; }},
};

void StoryController::Awake()
{
    for (const Category& category : Categories)
        category.player(*this)->SetStory(this);
    menuController->SetStory(this);
    storyLogWindow->Initialize(this);
    storyLogWindow->OnClose = Bind(menuController, &StoryMenuController::ResumeAutoMode);
    touchScreen->OnClick.Set({this, &StoryController::TouchScreen});
}

void StoryController::OnDestroy()
{
    playing.Cancel();
    audio->SwitchVolumeType(VolumeType::System);
    if (std::exchange(grabs, 0) > 0)
        RenderFeatureManager::Instance().SetDisableBlur(BlurLayer::Grab);
}

// Loading

Task<StoryLoadStatus> StoryController::LoadStory(Own<ScriptResource> script, StorySounds newSounds,
                                                 bool hasVoice)
{
    info = script && script->ScriptData ? StoryEngine::LoadStory(*script->ScriptData) : nullptr;
    if (!info)
        co_return StoryLoadStatus::Fail;
    places.clear();
    for (std::size_t i = 0; i < info->Commands.size(); ++i) {
        if (info->Commands[i])
            places.emplace(info->Commands[i]->Id, i); // The first of its id counts.
    }
    sounds = std::move(newSounds);
    isVoice = hasVoice && !sounds.voices.empty();
    names = NamesOfPlayer();
    Reset();
    co_await LoadStoryData();
    co_return StoryLoadStatus::Success;
}

/// The first stories come before the account is complete.
StoryNames StoryController::NamesOfPlayer() const
{
    const auto& profile = userData->ProfileInfo;
    auto [userName, heroineName] = profile && !profile->HeroineName.empty()
                                       ? ITutorialUtil::PlayerNames{profile->UserName, profile->HeroineName}
                                       : tutorialUtil->GetPlayerNames();
    if (heroineName.empty())
        heroineName = IParamUtil::DefaultHeroineFirstName;
    return {std::string(IParamUtil::DefaultHeroineLastName), AsPlainText(heroineName), AsPlainText(userName)};
}

/// Whatever a script shows and plays is there before it begins.
Task<> StoryController::LoadStoryData()
{
    const auto needs = [this](ParamResourceType kind) {
        const auto files = StoryEngine::GetResourceList(*info, kind);
        return std::vector<std::string>(files.begin(), files.end());
    };
    std::vector<std::string> models = needs(ParamResourceType::Puppet);
    std::vector<std::string> pictures = needs(ParamResourceType::Image);
    std::vector<std::string> lights;
    for (const std::string& picture : pictures) {
        const auto* place = table->MstBackgroundDetailTable->TryFindByBackgroundDetailFileName(picture);
        if (place && !place->LightingFileName.empty())
            lights.push_back(place->LightingFileName);
    }
    // People without a model are pictures.
    std::erase_if(models, [&pictures](std::string name) {
        const bool isPicture = CharaCommandPlayer::RemoveHeader(name);
        if (isPicture)
            pictures.push_back(name);
        return isPicture;
    });
    std::erase_if(pictures, ImageCommandPlayer::IsPlainColor);

    const CancellationToken token = DestroyToken();
    const std::vector<Task<>> loads{LoadFiles<engine::PuppetAsset>(models, LoadingSign::None, token),
                                    LoadFiles<Sprite>(pictures, LoadingSign::None, token),
                                    LoadFiles<ColorSetResource>(lights, LoadingSign::None, token),
                                    musicCommandPlayer->AddCueSheet(needs(ParamResourceType::BGM))};
    co_await engine::WhenAll(loads);
    token.ThrowIfCancellationRequested(); // The reader has been sent elsewhere.
}

void StoryController::Reset()
{
    playing.Renew();
    nextCommandId = currentCommandId = bookmarkCommandId = StoryCommandId::None;
    resumed = {};
    conditionParams.clear();
    isSkipping = isChatOff = isMenuShown = fastMode = skipFlag = touched = needWaitTouch = false;
    touchScreen->GetNode().SetActive(!isPuzzleStory);
    for (const Category& category : Categories)
        category.player(*this)->Init();
    heroine->Init();
}

void StoryController::SetBookmark(StoryCommandId commandId,
                                  const engine::Dictionary<engine::Text, int>& choices)
{
    if (!Find(commandId))
        return; // The script has changed since: the story starts anew.
    bookmarkCommandId = commandId;
    for (const auto& [name, answer] : choices)
        conditionParams[name] = answer;
}

engine::Dictionary<engine::Text, int> StoryController::Choices() const
{
    engine::Dictionary<engine::Text, int> choices;
    for (const auto& [name, answer] : conditionParams)
        choices[name] = answer;
    return choices;
}

// Playing

Task<> StoryController::PlayStory()
{
    if (!info) {
        engine::LogError("スクリプトを読み込んでから再生してください");
        co_return;
    }
    if (bookmarkCommandId == StoryCommandId::None)
        resumed.TrySetResult();
    audio->StopBGM();
    audio->SwitchVolumeType(VolumeType::Story);
    const engine::Finally over([this] { EndSkipping(); });
    try {
        co_await PlayCommands(playing.Token());
    } catch (const engine::OperationCanceled&) {
        // The reader has skipped the rest, or left.
        if (IsDestroyed())
            throw;
    }
}

void StoryController::SkipStory()
{
    skipFlag = true;
    selectionCommandPlayer->HideAnswers();
    chatCommandPlayer->EndLine();
    playing.Cancel();
}

void StoryController::ClearScreen()
{
    imageCommandPlayer->EndBlur();
    effectCommandPlayer->ClearScreen();
    musicCommandPlayer->StopLoops();
}

Task<StoryLoadStatus> StoryController::LoadPuzzleStory(Own<ScriptResource> storyScript,
                                                       std::string voiceCueSheetName)
{
    isPuzzleStory = true;
    return LoadStory(std::move(storyScript), {std::move(voiceCueSheetName)}, true);
}

/// Nobody can tap here, so everything goes on by itself.
Task<> StoryController::PlayPuzzleStory(Own<ScriptResource> storyScript, Delegate<void()> callBackOnEndStory)
{
    const engine::Finally handBack([this, callBackOnEndStory] {
        if (!IsDestroyed()) {
            ClearScreen();
            audio->SwitchVolumeType(VolumeType::System);
        }
        callBackOnEndStory();
    });
    // What it needs is there: only the script is read anew.
    if (co_await LoadPuzzleStory(std::move(storyScript), sounds.voices) == StoryLoadStatus::Fail)
        co_return;
    audio->SwitchVolumeType(VolumeType::Story);
    isAuto = true;
    chatCommandPlayer->SetTextSpeed();
    co_await PlayCommands(playing.Token());
}

Task<> StoryController::PlayCommands(CancellationToken token)
{
    const auto script = info;
    // A script that runs in circles never comes to the bookmark.
    const int longestWay = static_cast<int>(script->Commands.size()) * 4;
    nextCommandId = script->FirstCommandId;
    for (int played = 1; nextCommandId != StoryCommandId::None && !skipFlag; ++played) {
        const CommandInfo* command = Find(nextCommandId);
        if (!command)
            break;
        currentCommandId = nextCommandId;
        nextCommandId = StoryEngine::GetNextCommandId(*command, 0);
        UpdateSkipping();
        co_await PlayNext(*command, token);
        if (played % CommandsPerFrame == 0)
            co_await engine::NextFrame(token);
        if (played == longestWay)
            EndSkipping();
    }
}

/// What goes wrong with one command doesn't end the story.
Task<> StoryController::PlayNext(const CommandInfo& next, CancellationToken token)
{
    touched = needWaitTouch = false;
    const auto command = StoryEngine::GetCommandClass(*info, next);
    if (!command)
        co_return;
    ShowMenuOnce(*command);
    if (next.CommandType == "Condition")
        FollowAnswer(next, *command);
    else if (CommandPlayer* player = PlayerOf(next.CommandType)) {
        try {
            co_await player->PlayCommand(*command, token);
        } catch (const std::exception& e) {
            token.ThrowIfCancellationRequested();
            if (IsDestroyed())
                throw;
            engine::LogWarning("a command of the story has ended early: " + std::string(e.what()));
        }
    }
    if (needWaitTouch && !isSkipping)
        co_await WaitForUserTouch(token);
    chatCommandPlayer->EndLine();
}

void StoryController::FollowAnswer(const CommandInfo& next, const Command& command)
{
    const auto* param = dynamic_cast<const StoryEngine::ConditionCommandType::Param*>(&command);
    const auto answer = param ? conditionParams.find(param->paramName) : conditionParams.end();
    if (answer != conditionParams.end())
        nextCommandId = StoryEngine::GetNextCommandId(next, answer->second);
}

Task<> StoryController::WaitForUserTouch(CancellationToken token)
{
    const engine::Loop& loop = engine::Loop::Get();
    double start = loop.Time();
    while (!MayGoOn() && !(isAuto && loop.Time() - start >= AutoWaitTime)) {
        co_await engine::NextFrame(token);
        if (!isAuto)
            start = loop.Time();
    }
}

const CommandInfo* StoryController::Find(StoryCommandId id) const
{
    const auto found = places.find(id);
    return found == places.end() ? nullptr : info->Commands[found->second].Get();
}

bool StoryController::IsHeroineHere() const
{
    const auto now = places.find(currentCommandId);
    if (isPuzzleStory || now == places.end())
        return false;
    for (const auto& next : info->Commands | std::views::drop(now->second + 1)) {
        if (!next || next->CommandName != "Show" ||
            (next->CommandType != "Chat" && next->CommandType != "Image"))
            continue;
        const auto command = StoryEngine::GetCommandClass(*info, *next);
        const auto* line = dynamic_cast<const ChatCommandPlayer::Line*>(command.get());
        if (line && ChatCommandPlayer::IsHeroine(*line))
            return true;
        const auto* picture = dynamic_cast<const StoryEngine::K7NImageCommandType::Show*>(command.get());
        if (picture && ImageCommandPlayer::IsPlace(*picture))
            break;
    }
    return false;
}

CommandPlayer* StoryController::PlayerOf(std::string_view category) const
{
    const auto found = std::ranges::find(Categories, category, &Category::name);
    return found == std::end(Categories) ? nullptr : found->player(*this);
}

void StoryController::ShowMenuOnce(const Command& command)
{
    // The opening of a chapter stands alone.
    if (isPuzzleStory || isMenuShown ||
        dynamic_cast<const StoryEngine::K7NEffectCommandType::MainStart*>(&command))
        return;
    isMenuShown = true;
    menuController->Show();
    titleCommandPlayer->ShowEpisodeNumber();
}

// The way to a bookmark

/// Scripts list their commands in the order in which they play, so that all before the bookmark belongs to
/// the way there.
void StoryController::UpdateSkipping()
{
    if (bookmarkCommandId == StoryCommandId::None)
        return;
    isSkipping = places[currentCommandId] < places[bookmarkCommandId];
    if (!isSkipping)
        EndSkipping();
}

void StoryController::EndSkipping()
{
    resumed.TrySetResult();
    if (std::exchange(bookmarkCommandId, StoryCommandId::None) == StoryCommandId::None)
        return;
    isSkipping = false;
    musicCommandPlayer->Restore();
    chatCommandPlayer->Restore();
}

// The reader

void StoryController::TouchScreen()
{
    if (!std::exchange(isChatOff, false)) {
        touched = true;
        return;
    }
    for (const auto& part : storyInterface)
        part->SetActive(true);
}

void StoryController::ChatOffButton()
{
    isChatOff = true;
    for (const auto& part : storyInterface)
        part->SetActive(false);
    if (isAuto)
        menuController->StopAutoMode();
}

// What players ask for

void StoryController::GrabStage(bool isNeeded)
{
    grabs += isNeeded ? 1 : -1;
    if (isNeeded && grabs == 1)
        RenderFeatureManager::Instance().SetEnableBlur(BlurLayer::Grab);
    else if (!isNeeded && grabs == 0)
        RenderFeatureManager::Instance().SetDisableBlur(BlurLayer::Grab);
}

engine::Vec2 StoryController::GetPosbyInputVector(engine::Vec2 place) const
{
    return StoryEngine::GetPosbyInputVector(place, ReferenceSize);
}

engine::Vec2 StoryController::GetScreenPosition(engine::Vec2 position) const
{
    return StoryEngine::GetScreenPosition(position, ReferenceSize);
}

Own<Sprite> StoryController::GetSprite(std::string_view fileName)
{
    return ResourceManager::LoadDirect<Sprite>(fileName);
}

} // namespace k7n::Story
