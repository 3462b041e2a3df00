/*
 * Declares the profile screen: two components that write a character's data into labels, and the
 * model, view and presenter around them. The model owns the choice of character, which it keeps in
 * the scene's data pack, and the view keeps what it needs for voices and buttons. Neither refers
 * to the other; each has public delegates that the presenter fills with the other's methods.
 * Delegates that return a task let the caller wait for loading or for an animation.
 */
#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/packs/Stories.h"
#include "engine/sound/Sound.h"
#include "engine/text/Label.h"
#include "schema/master/Characters.h"

namespace engine {
class Image;
}

namespace k7n {
class AudioManager;
class ICharacterUtil;
class ISceneLoader;
class IStaffDataUtil;
class ITable;
class ITextUtil;
class LabelReturnButton;
class MainButton;

namespace TimeLine {
class StaffDetailTimeLineController;
}
} // namespace k7n

namespace k7n::StaffData {

class CastGround;
class StaffDataTachieData;

/// Whose profile it is. It has two forms: for English names on one line, and on two.
class ProfileHead : public engine::Component
{
    COMPONENT(ProfileHead)

public:
    // The English name is passed in, as the caller has already looked it up to choose between the
    // two heads.
    void Show(const MstCharacter& character, const std::string& englishName);
    // Lets the view hide the button and set its callback, which are not the head's own concern.
    MainButton* PlayVoiceButton() const { return playVoiceButton; }

private:
    Inject<ICharacterUtil> characterUtil;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> groupName;
    Ref<engine::Graphic> baseByGroupColor;
    Ref<engine::Label> characterNameJpn;
    Ref<engine::Label> characterNameEng;
    Ref<engine::Label> characterVoiceActor;
    // Shows the character's Catchphrase, the same text that the view gives to the timeline.
    Ref<engine::Label> slogan;
    Ref<MainButton> playVoiceButton;
};

/// What there is to know: age, birthday, sign, height, blood type, hand, likes and dislikes.
class ProfileFacts : public engine::Component
{
    COMPONENT(ProfileFacts)

public:
    // Can be called again for another character; it overwrites the texts and colours of the rows.
    void Show(const MstCharacter& character);

private:
    Inject<ICharacterUtil> characterUtil;
    Inject<IStaffDataUtil> staffDataUtil;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> personalInfomationLabel;
    // Values and labels are paired by index, in the order in which Show builds its facts.
    std::vector<Ref<engine::Label>> values;
    std::vector<Ref<engine::Label>> labels;
    Ref<engine::Graphic> baseByCharacterColor;
};

/// A character's profile. A new player chooses his first partner by it.
class StaffDataProfileSceneModel : public Model
{
public:
    // The presenter fills these four with the view's methods. OnSetOpenType has to be called
    // before OnSetInfo.
    Delegate<void(const MstCharacter&)> OnSetInfo;
    Delegate<void(StaffDataProfileOpenType)> OnSetOpenType;
    Delegate<Task<>(const MstCharacter&)> OnStaffDetailAnimation;
    Delegate<Task<>(StaffDataProfileOpenType)> OnSetPlayVoiceButtonAndAddCueSheet;

    void Initialize() override {}
    // Starts the coroutine and returns. The base's AfterBind is called inside Open, once the view
    // has been filled.
    void AfterBind() override { Begin(Open()); }
    /// The cast is a ring.
    Task<> ChangeCharacter(int step);
    // Reports the choice to the tutorial's home screen, if that is open.
    void OnSelectCharacter(CharacterId id);
    void Close();

private:
    // The scene's data as a reference, so that a new CurrentCharacterId is written into the pack
    // itself.
    StaffDataProfileSceneDataPack& Pack() { return sceneDataPack->GetData<StaffDataProfileSceneDataPack>(); }
    // The pointers lead into the master table; the list itself is built anew at each call.
    std::vector<const MstCharacter*> MstCharacterList() const;
    Task<> Open();

    Inject<ITable> table;
    Inject<ISceneLoader> sceneLoader;
};

// Draws the profile and plays the samples. It doesn't decide who comes next: it passes the
// direction to the model and waits for SetInfo.
class StaffDataProfileSceneView : public View
{
    COMPONENT(StaffDataProfileSceneView)

public:
    Delegate<void()> OnClose;
    // Takes -1 for the left button and 1 for the right one.
    Delegate<Task<>(int)> OnChangeCharacter;
    Delegate<void(CharacterId)> OnSelectCharacter;

    void Initialize() override;
    void SetOpenType(StaffDataProfileOpenType type);
    Task<> SetPlayVoiceButtonAndAddCueSheet(StaffDataProfileOpenType type);
    void SetInfo(const MstCharacter& character);
    Task<> StaffDetailAnimation(const MstCharacter& character);

protected:
    void OnDestroy() override;

private:
    // Common path of both arrow buttons.
    Task<> Step(int way);
    void PlaySampleVoice();
    // The head that SetInfo fills; it must match the one made visible there.
    ProfileHead& Head(bool isOneLine) { return isOneLine ? *headWhenOneLine : *headWhenTwoLine; }

    Inject<ITextUtil> textUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<AudioManager> audio;
    // Either this ground or the background below is active, depending on the open type.
    Ref<CastGround> staffDataProfileBackground;
    Ref<engine::Image> background;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<MainButton> leftButton;
    Ref<MainButton> rightButton;
    Ref<MainButton> okButton;
    Ref<engine::Image> tachie;
    Ref<StaffDataTachieData> tachieData;
    // Takes the character's colour, as the ground does.
    Ref<engine::Graphic> curtain;
    Ref<TimeLine::StaffDetailTimeLineController> timeLineController;
    // SetInfo makes one of these two visible, according to the line break in the English name.
    Ref<ProfileHead> headWhenOneLine;
    Ref<ProfileHead> headWhenTwoLine;
    Ref<ProfileFacts> facts;

    // Copied from the character in SetInfo, for the OK button and for the file names of the
    // samples.
    CharacterId currentCharacterId{};
    // Decides whether samples may be played; the value before SetOpenType is merely the type's
    // default.
    StaffDataProfileOpenType openType{};
    // The sample started last, empty until there is one. It is kept so that the next sample or the
    // end of the screen can stop it.
    Ref<engine::AudioPlayer> playingVoice;
    // Index of the sample to play next, from 0 to 2; SetInfo sets it back to 0.
    int nextPlayVoiceIndex = 0;
};

// Holds no state of its own and does nothing but connect the two sides.
class StaffDataProfileScenePresenter : public Presenter<StaffDataProfileSceneView, StaffDataProfileSceneModel>
{
public:
    explicit StaffDataProfileScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

// Names the three types that make up this screen for the common scope.
class StaffDataProfileSceneLifeTimeScope
    : public MVPLifetimeScope<StaffDataProfileScenePresenter, StaffDataProfileSceneModel,
                              StaffDataProfileSceneView>
{
    COMPONENT(StaffDataProfileSceneLifeTimeScope)
};

} // namespace k7n::StaffData
