/*
 * Declares the parts of the player's birthday scene and ties them together. The model hands a
 * BirthdayParty to the view through OnInit, the view reports the end through OnClose, and the
 * model offers the view's fade-out to the login sequence through OnRootCanvasFadeOut. The
 * presenter binds these delegates, which must happen before the model's AfterBind, since that
 * calls OnInit or Close.
 */
#pragma once

#include "client/models/PuppetController.h"
#include "game/bonuses/BonusSheet.h"

namespace engine {
class Animator;
}

namespace k7n {
class AudioManager;
class ICharacterUtil;
class ICostumeUtil;
class IUserData;
class VoiceTextBox;
} // namespace k7n

namespace k7n::Home {

/// Who celebrates with the player, and what he brings.
struct BirthdayParty
{
    // Decides whether the scene is shown at all: the model closes it when this is empty.
    std::vector<RewardContent> presents;
    // Empty when no costume model was found; the view then makes no puppet.
    std::string costumeFile;
    std::string voiceSheet;
    // Empty means a celebration without voice, text and motions.
    std::string voiceCue;
    std::vector<PuppetMotionData> motions;
    std::string characterName;
    engine::Color characterColor;
    std::string birthdayAndName;
    // In seconds, for the fade-in as well as the fade-out.
    float fadeTime = 0;
};

/// The player's own birthday. It waits until it was seen, also over a restart.
class UserBirthdayLoginBonusSceneModel : public Model
{
public:
    Delegate<void(BirthdayParty)> OnInit;
    Delegate<Task<>()> OnRootCanvasFadeOut;

    void Initialize() override {}
    void AfterBind() override;
    void Close();

private:
    BirthdayParty Prepare();

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICostumeUtil> costumeUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<ISceneLoader> sceneLoader;
};

class UserBirthdayLoginBonusSceneView : public View
{
    COMPONENT(UserBirthdayLoginBonusSceneView)

public:
    Delegate<void()> OnClose;

    void Initialize() override;
    // Starts the celebration and returns without waiting for it; its end is told by OnClose.
    void Init(BirthdayParty value) { Celebrate(std::move(value)).Forget(); }
    Task<> RootCanvasFadeOut();

private:
    Task<> Celebrate(BirthdayParty value);
    Task<> Greet();
    Task<> ShowRibbons();
    std::size_t ShownPresents() const;

    Inject<AudioManager> audio;
    Inject<ISceneLoader> sceneLoader;
    Ref<PopUpContainer> popUpContainer;
    Ref<engine::CanvasGroup> rootCanvasGroup;
    Ref<engine::CanvasGroup> contentRootCanvasGroup;
    Ref<MainButton> curtain;
    Ref<engine::Node> puppetParent;
    Ref<VoiceTextBox> voiceTextBox;
    Ref<engine::Label> birthdayAndUserNameText;
    std::vector<Ref<LoginBonusContent>> contentList;
    Ref<engine::Animator> decoration;

    // A member, because Greet, ShowRibbons and RootCanvasFadeOut still read it after Init has
    // returned.
    BirthdayParty party;
    Ref<PuppetController> puppet;
    // Set by a tap on the curtain and reset by Celebrate just before it waits for one.
    bool isTapped = false;
};

class UserBirthdayLoginBonusScenePresenter
    : public Presenter<UserBirthdayLoginBonusSceneView, UserBirthdayLoginBonusSceneModel>
{
public:
    explicit UserBirthdayLoginBonusScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnInit = Bind(view, &UserBirthdayLoginBonusSceneView::Init);
        model->OnRootCanvasFadeOut = Bind(view, &UserBirthdayLoginBonusSceneView::RootCanvasFadeOut);
    }
    void BindToView() override { view->OnClose = Bind(model, &UserBirthdayLoginBonusSceneModel::Close); }
};

class UserBirthdayLoginBonusSceneLifeTimeScope
    : public MVPLifetimeScope<UserBirthdayLoginBonusScenePresenter, UserBirthdayLoginBonusSceneModel,
                              UserBirthdayLoginBonusSceneView>
{
    COMPONENT(UserBirthdayLoginBonusSceneLifeTimeScope)
};

} // namespace k7n::Home
