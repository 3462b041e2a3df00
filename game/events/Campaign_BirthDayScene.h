#pragma once

#include "client/frame/ReceiveData.h"
#include "client/models/PuppetController.h"
#include "client/ui/Curtains.h"
#include "game/events/CampaignSceneBase.h"
#include "schema/Constants.h"

#include <algorithm>
#include <array>
#include <utility>

namespace k7n {
class AudioManager;
class IApiManager;
class ICharacterUtil;
class ICostumeUtil;
class IErrorManager;
class IRewardUtil;
class PuppetCharacterPosAndScaleData;
class VoiceTextBox;
} // namespace k7n

/// A character's birthday: whoever congratulates by tapping gets words and presents for it.
namespace k7n::Campaign {

/// Counts every tap, whether the server knows of it yet or not.
class BirthdayTaps
{
public:
    static constexpr std::uint32_t Most = CampaignConstants::CharacterBirthdayPresentTapCountLimit;

    std::uint32_t Saved() const { return saved; }
    std::uint32_t Shown() const { return std::min(saved + sent + fresh, Most); }
    bool HasFresh() const { return fresh > 0; }

    void Load(std::uint32_t count) { saved = count; }
    void Tap() { ++fresh; }
    /// The total with which the server is told of all taps up to now.
    std::uint32_t Send()
    {
        sent = std::exchange(fresh, 0);
        return std::min(saved + sent, Most);
    }
    void Confirm(std::uint32_t count)
    {
        saved = count;
        sent = 0;
    }
    /// They are sent again with the next ones.
    void TakeBack() { fresh += std::exchange(sent, 0); }

private:
    std::uint32_t saved = 0;
    std::uint32_t sent = 0;
    std::uint32_t fresh = 0;
};

enum class PresentState : std::int32_t
{
    Present_Lock, ///< Its day is still to come.
    Hide,         ///< To be earned.
    PresentGet
};

/// How far the player is.
struct BirthdayProgress
{
    std::uint32_t count = 0;
    std::array<PresentState, 3> presents{}; ///< Of the three days.
    bool isWaiting = false;                 ///< For a present or new words: taps don't count then.
};

/// What the character answers.
struct BirthdayAnswer
{
    const MstCharacterBirthdayMiniGameMotion* motion = nullptr;
    const MstCharacterBirthdayMiniGameText* words = nullptr;
};

class Campaign_BirthDaySceneModel : public Model, public Item::ItemReceiveSceneUpdater
{
public:
    Delegate<void(const BirthdayProgress&)> OnProgress;
    Delegate<void(const BirthdayAnswer&)> OnAnswer;
    Delegate<void(std::uint32_t count)> OnNewWords;

    void Initialize() override;
    void AfterBind() override;
    void Tap();
    void ShowProgress();
    /// One save at a time: taps that come meanwhile are the next one's.
    Task<> Save();

    void OnClickItemReceiveSceneOkOrCurtainButton() override { rewardClosed.TrySetResult(); }
    void OnClickItemReceiveSceneOtherButton() override {}

protected:
    /// Who leaves in the middle of it has congratulated all the same.
    void OnDestroy() override { Save().Forget(); }

private:
    /// Of the three days, and the secret one.
    using Received = std::array<bool, 4>;

    void LoadRecord();
    bool IsDue(std::size_t present) const;
    BirthdayAnswer PickAnswer();
    /// With how many taps the character finds new words; 0 for never.
    std::uint32_t NextWords() const;
    Task<bool> TapCountSaveApi();
    Task<> ShowRewards(const Received& before);

    Inject<IApiManager> apiManager;
    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICharacterUtil> charaUtil;
    Inject<IRewardUtil> rewardUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;

    CharacterId character{};
    std::int32_t year = 0;
    BirthdayTaps taps;
    Received received{};
    bool isWaiting = false;
    bool isSaving = false;
    const MstCharacterBirthdayMiniGameMotion* lastMotion = nullptr;
    engine::CompletionSource<> rewardClosed;
};

/// One day's present.
class CampaignBirthDayPresentContent : public engine::Component
{
    COMPONENT(CampaignBirthDayPresentContent)

public:
    void RefreshIcon(PresentState state);

private:
    Ref<engine::Image> presentIcon;
    Ref<engine::Node> lockObj;
    Ref<engine::Node> checkObj;
};

class Campaign_BirthDaySceneView : public CampaignSceneBase
{
    COMPONENT(Campaign_BirthDaySceneView)

public:
    Delegate<void()> OnTap;
    Delegate<void()> OnQuiet; ///< For a moment, nobody has tapped.
    Delegate<void()> OnNewDay;

    void Initialize() override;
    void AfterBind() override;
    void ShowProgress(const BirthdayProgress& progress);
    void Answer(const BirthdayAnswer& answer) { ControlAnimationPlayback(answer).Forget(); }
    void ReleaseThinkingPopup(std::uint32_t count);

protected:
    CampaignId GetCampaignId() const override { return Pack().campaignId; }

private:
    const Campaign_BirthDaySceneDataPack& Pack() const
    {
        return sceneDataPack->GetData<Campaign_BirthDaySceneDataPack>();
    }
    std::string GetDate() const;
    Task<> SetPuppet();
    void Tap();
    void ShowHeart();
    Task<> WaitForQuiet(CancellationToken token);
    Task<> FollowDays();
    Task<> ControlAnimationPlayback(BirthdayAnswer answer);

    Inject<ITextUtil> textUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<ICostumeUtil> costumeUtil;
    Inject<IErrorManager> errorManager;
    Inject<AudioManager> audio;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<MainButton> niceButton;
    Ref<engine::Label> niceCountText;
    Ref<engine::Node> particleParent;
    Ref<engine::Node> heartParticle;
    Ref<engine::Node> puppetParent;
    Ref<PuppetCharacterPosAndScaleData> puppetCharacterPosAndScaleData;
    std::vector<Ref<CampaignBirthDayPresentContent>> presentContents;
    Ref<VoiceTextBox> voiceTextBox;

    Ref<PuppetController> puppet;
    bool isAnswering = false;
    engine::CancellationSource waiting;
};

class Campaign_BirthDayScenePresenter
    : public Presenter<Campaign_BirthDaySceneView, Campaign_BirthDaySceneModel>
{
public:
    explicit Campaign_BirthDayScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnProgress = Bind(view, &Campaign_BirthDaySceneView::ShowProgress);
        model->OnAnswer = Bind(view, &Campaign_BirthDaySceneView::Answer);
        model->OnNewWords = Bind(view, &Campaign_BirthDaySceneView::ReleaseThinkingPopup);
    }
    void BindToView() override
    {
        view->OnTap = Bind(model, &Campaign_BirthDaySceneModel::Tap);
        view->OnNewDay = Bind(model, &Campaign_BirthDaySceneModel::ShowProgress);
        view->OnQuiet = Bind(model, [model = model] { model->Save().Forget(); });
    }
};

class Campaign_BirthDaySceneLifeTimeScope
    : public MVPLifetimeScope<Campaign_BirthDayScenePresenter, Campaign_BirthDaySceneModel,
                              Campaign_BirthDaySceneView>
{
    COMPONENT(Campaign_BirthDaySceneLifeTimeScope)
};

} // namespace k7n::Campaign
