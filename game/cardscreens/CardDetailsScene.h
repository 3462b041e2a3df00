/*
 * Declares the card's detail screen: a model that reads the scene's pack and talks to the server
 * and other screens, a view that shows the card and gathers the player's choices, and a presenter
 * that joins their delegates. The heart is a component of its own that reports taps to the view.
 * The view keeps the known and the chosen favourite state side by side, so the server hears of a
 * change and not of every tap.
 */
#pragma once

#include "client/frame/services/TutorialUtil.h"
#include "client/ui/Curtains.h"
#include "client/ui/PopUp.h"
#include "game/cardscreens/CardFacts.h"
#include "game/cardscreens/Packs.h"

namespace engine {
class AudioPlayer;
}

namespace k7n {
class AudioManager;
class ICardResources;
class CardIllustAnimation;
class IApiManager;
class MainButton;
class SceneLoaderManager;
class SimpleToggle;
struct MstHomeVoice;
} // namespace k7n

/// A card with all that belongs to it, before its illustration.
namespace k7n::CardScreens {

/// The heart: it fills when the player chooses the card.
class CardDetailsFavoriteToggle : public engine::Component
{
    COMPONENT(CardDetailsFavoriteToggle)

public:
    // Gets the new state after the heart has shown its effect. The view sets it anew for each
    // card.
    Delegate<void(bool)> Onclick;
    /// Without the animation.
    void SetIsOn(bool value);

protected:
    void Start() override;

private:
    void OnAnimation();

    Ref<SimpleToggle> toggle;
    Ref<engine::Image> heart;
    Ref<engine::Node> favoriteEffect;
};

// Keeps no copy of the card: each action reads it from the pack at the moment it is called.
class CardDetailsSceneModel : public Model
{
public:
    engine::Delegate<void(Own<CardData>)> SetCardData;
    // The task ends when the screen has faded in, and Appear waits for that.
    engine::Delegate<Task<>()> WaitCardIllustAnimationPlay;

    void Initialize() override {}
    Task<> LoadSceneResource() override;
    void AfterBind() override;

    void OpenCardFullScreenScene();
    void OpenCardEnhanceScene();
    void OpenCardDetailsCostumeScene();
    /// Turns the card's mark over. It doesn't hold up the player, and the screen below learns of it.
    void SwitchFavorite();
    Task<> ReturnScene();
    /// The first time that the screen comes up.
    bool TakePlayOpenSE();

private:
    Task<> Appear();
    // Returns a reference because TakePlayOpenSE changes the pack; in a copy the cleared flag
    // would be lost.
    CardDetailsSceneDataPack& Pack() { return sceneDataPack->GetData<CardDetailsSceneDataPack>(); }

    Inject<ICardResources> cardResources;
    Inject<ICardUtil> cardUtil;
    Inject<IUserData> userData;
    Inject<IApiManager> apiManager;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

// Everything shown follows from OpenCard, which has to run before the other public steps except
// Initialize.
class CardDetailsSceneView : public View
{
    COMPONENT(CardDetailsSceneView)

public:
    Delegate<void()> OpenCardFullScreenAction;
    Delegate<void()> OpenCardEnhanceWinAction;
    Delegate<void()> OpenCostumeWinAction;
    Delegate<void()> SwitchFavoriteAction;
    Delegate<void()> ReturnSceneAction;
    Delegate<bool()> TakePlayOpenSE;

    void Initialize() override;
    void OpenCard(Own<CardData> data);
    Task<> WaitCardIllustAnimationPlay();

protected:
    void OnDestroy() override;

private:
    // Also decides isPlaying and canChooseLiveClip, so it isn't just a matter of showing buttons.
    void ShowTools(const CardData& data);
    void ShowFavorite();
    void PlayBtn_OnClick();
    Task<> VoiceBtn_OnClick();
    void ShowVoice(bool isPlaying);
    void ShowLockRibbon(int rank);
    /// Once, when the player leaves for good.
    void SaveFavorite();
    // Runs on opening the full screen as well, unlike SaveFavorite. Saving twice is harmless to
    // the choice, as it states the wanted state and doesn't switch it.
    void SaveLiveClip();
    bool HoldsLastVoiceBack() const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;
    Inject<ICostumeUtil> costumeUtil;
    Inject<AudioManager> audio;

    Ref<DefaultCanvasFadeController> canvasFade;
    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<CardIllustAnimation> cardIllustAnimation;
    Ref<CardHeadline> headline;
    Ref<CardStatusPanel> status;
    Ref<engine::Node> panel;
    Ref<engine::Node> supportLabelObj;
    Ref<CardDetailsFavoriteToggle> favToggle;
    Ref<MainButton> backBtn;
    Ref<MainButton> lvUpBtn;
    Ref<engine::Node> enhanceableNewBadge;
    Ref<MainButton> fullScreenBtn;
    Ref<MainButton> voiceBtn;
    Ref<engine::Node> voicePlayingIcon;
    Ref<MainButton> playBtn;
    Ref<engine::Node> liveClipPlayingIcon;
    Ref<MainButton> playLockBtn;
    Ref<MainButton> OpenCostumeSceneBtn;
    Ref<MainButton> costumeLockBtn;

    Own<CardData> cardData;
    // Filled by OpenCard; the tools, the voices and the saving of the live clip take the card's id
    // or rank from here.
    CardNumbers numbers;
    bool actualFavorite = false; ///< What the server knows.
    // What the heart shows. It may differ from actualFavorite until SaveFavorite brings the two
    // together.
    bool isFavorite = false;
    // True for an owned card of rank Three or more that isn't an event card. While false,
    // isPlaying is shown but not stored.
    bool canChooseLiveClip = false;
    // What the picture does now: ShowTools sets the start, and the play button turns it over.
    bool isPlaying = false;
    // Empty until a card is opened, which OnDestroy uses to tell whether there is anything to
    // release.
    std::string voiceCueSheetName;
    std::vector<const MstHomeVoice*> mstHomeVoiceList;
    // Advances with each voice and goes round within those that may be played.
    std::size_t nextPlayVoiceIndex = 0;
    Ref<engine::AudioPlayer> playingVoice;
    // Goes up by one with each voice started, so an older wait can tell that it has been
    // overtaken.
    int voiceTurn = 0;
};

class CardDetailsScenePresenter : public Presenter<CardDetailsSceneView, CardDetailsSceneModel>
{
public:
    explicit CardDetailsScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    // Gives the model its two ways into the view: handing over the card, and waiting for its
    // picture.
    void BindToModel() override;
    // Gives the view its ways out: to other screens, to the favourite call and to the pack's sound
    // flag.
    void BindToView() override;
};

class CardDetailsSceneLifeTimeScope
    : public MVPLifetimeScope<CardDetailsScenePresenter, CardDetailsSceneModel, CardDetailsSceneView>
{
    COMPONENT(CardDetailsSceneLifeTimeScope)
};

} // namespace k7n::CardScreens
