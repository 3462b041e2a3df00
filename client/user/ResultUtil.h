#pragma once

#include "client/frame/screens/SceneLoaderManager.h"

#include <deque>
#include <functional>

namespace k7n {

class IErrorManager;
class IParamUtil;
class ITextUtil;
class IUserData;

/// What may have to be shown after a play.
enum class ResultSceneType : std::int32_t
{
    RankUp = 1,
    ReceiveRankRewardOfMaxAtWeek = 2,
    StoryUnlock = 3,
    EventResult = 4 ///< Has nothing to show.
};

/// Leads the player through the screens that follow a play, one after another, as far as there is reason for
/// them.
class IResultUtil : public engine::Object
{
public:
    using Action = Delegate<void()>;

    /// A puzzle was started; the stage selection asks for this once.
    virtual void OnPuzzlePlay() = 0;
    virtual bool GetPuzzlPlay() = 0;
    /// Remembers the player's state, before the play's result changes it.
    virtual void CacheParameter() = 0;
    virtual void ClearCache() = 0;

    /// Shows what there is of these, in this order, then calls back. Takes the place of an earlier chain.
    /// With `isAuto` the screens close by themselves.
    virtual void LoadResultProcess(std::vector<ResultSceneType> resultSceneTypeList, bool isAuto,
                                   Action callBack = {}) = 0;
    /// A screen of the chain has closed.
    virtual void OnCloseResult() = 0;
};

class ResultUtil final : public IResultUtil
{
public:
    void OnPuzzlePlay() override { isPuzzlePlay = true; }
    bool GetPuzzlPlay() override { return std::exchange(isPuzzlePlay, false); }
    void CacheParameter() override;
    void ClearCache() override { isPuzzlePlay = false; }
    void LoadResultProcess(std::vector<ResultSceneType> resultSceneTypeList, bool isAuto,
                           Action callBack) override;
    void OnCloseResult() override;

private:
    void LoadResult();
    /// False when there is no reason for it.
    bool Open(ResultSceneType type);
    bool CheckRankRewardReceiveOfMax();
    Task<> ShowRankRewardMaxAtWeek(CancellationToken closeToken);
    /// In auto mode the clock closes the window if the player doesn't.
    Task<> OpenRankRewardMaxAtWeekPopUp(CancellationToken token);
    void OnDestroy() override { popUp.Cancel(); }

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IParamUtil> paramUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<ITextUtil> textUtil;
    Inject<IErrorManager> errorManager;
    Inject<ISceneLoaderManager> sceneLoaderManager;

    std::deque<ResultSceneType> resultSceneTypes;
    bool isAuto = false;
    Action callBack;
    bool isScreenOpen = false;
    engine::CancellationSource popUp; ///< The window that the chain waits for.
    bool isPuzzlePlay = false;
};

} // namespace k7n
