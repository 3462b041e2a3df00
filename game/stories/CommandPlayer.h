#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/Log.h"
#include "schema/story/Commands.h"

#include <string>
#include <type_traits>

/// The story player: a script's commands, played on a stage one after another.
namespace k7n::Story {

using StoryEngine::Command;

class StoryController;

/// Plays the commands of one category.
class IStoryPlayer
{
public:
    virtual ~IStoryPlayer() = default;
    /// Ends when the story may go on.
    virtual Task<> PlayCommand(const Command& command, CancellationToken token) = 0;
};

/// Whoever moves the mouths of those who speak.
class IStoryLipSyncController : public engine::Component
{
    COMPONENT_BASE(IStoryLipSyncController)

public:
    virtual void StopLipSync() {}
};

/// A part of the stage that plays commands. Its class lists them:
///
///     Task<> PlayCommand(const Command& command, CancellationToken token) override
///     {
///         return Play(*this, command, token, &CameraCommandPlayer::Move, &CameraCommandPlayer::Scale);
///     }
///
/// What each takes tells which command it is for. A command lives until its task has ended: whoever goes on
/// alone takes copies along.
class CommandPlayer : public IStoryLipSyncController, public IStoryPlayer
{
    COMPONENT_BASE(CommandPlayer)

public:
    void SetStory(StoryController* value) { story = value; }
    /// Nothing of an earlier story is left on its part of the stage.
    virtual void Init() {}

protected:
    /// Ends the task of whoever outlives the stage.
    StoryController& Story() const { return *story; }

    template <class P, class... Handlers>
    static Task<> Play(P& player, const Command& command, const CancellationToken& token,
                       Handlers... handlers)
    {
        Task<> task;
        if (!(TryPlay(player, command, token, handlers, task) || ...))
            engine::LogError(std::string("Unregistered Command name : ") + typeid(command).name());
        return task;
    }

private:
    template <class P, class O, class T>
    static bool TryPlay(P& player, const Command& command, const CancellationToken& token,
                        Task<> (O::*handler)(const T&, CancellationToken), Task<>& task)
    {
        const T* match = dynamic_cast<const T*>(&command);
        if (match)
            task = (player.*handler)(*match, token);
        return match;
    }
    template <class P, class O, class T>
    static bool TryPlay(P& player, const Command& command, const CancellationToken&,
                        void (O::*handler)(const T&), Task<>&)
    {
        const T* match = dynamic_cast<const T*>(&command);
        if (match)
            (player.*handler)(*match);
        return match;
    }

    Ref<StoryController> story;
};

} // namespace k7n::Story
