/*
 * Declares a screen with two lists of voice lines, one for a character and one for a chosen card.
 * The model gathers the entries from the tables and the player's data and reports them through its
 * delegates, whose arguments match the setters of the view. The view shows the lists, plays a line
 * and raises delegates of its own for what the player does. Neither of them holds the other: the
 * presenter has both types and overrides the two binding hooks that join them.
 */
#pragma once

#include "client/frame/packs/Stories.h"
#include "client/ui/QuestionPopUp.h"
#include "game/encyclopedia/VoiceList.h"

namespace k7n {
// These classes are named below only inside an Inject or a Ref, so a declaration is enough here.
// Code that calls into one of them has to include its header.
class AudioManager;
class CardContent;
class DefaultCanvasFadeController;
class ICardUtil;
class ICharacterUtil;
class ICostumeUtil;
class ITable;
class IUserData;
class LabelReturnButton;
class PopUpContainer;
class SceneLoaderManager;
class SimpleToggle;
class VoiceTextBox;
// The underlying type must be the same as in the enum's definition, or a file that sees both does
// not compile.
enum class HomeVoiceTypeCode : std::uint8_t;
} // namespace k7n

namespace k7n::StaffData {

class CastGround;

/// What opens a line. A card's leads on to where the card is trained.
class StaffDataVoiceReleaseConditionPopup : public QuestionPopUp
{
    COMPONENT(StaffDataVoiceReleaseConditionPopup)

public:
    void OpenCharacterVoiceReleaseConditionPopUp(const std::string& charaName, std::uint32_t keyTargetValue);
    // The way to the training screen comes in as an action, so the popup itself needs no scene
    // loader.
    void OpenCardVoiceReleaseConditionPopUp(std::uint32_t keyTargetValue, Action openCardEnhanceScene);

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> conditionText;
};

/// All that a character says, and what is said on the cards that the player has.
class StaffDataVoiceSceneModel : public Model
{
public:
    Delegate<void(CharacterId)> OnSetCharacter;
    Delegate<void(std::string fileName, CharacterId)> OnSetPuppet;
    Delegate<void(std::vector<Voice>)> OnSetCharacterVoiceList;
    Delegate<void(CharacterCardId)> OnSetCharacterCard;
    Delegate<void(std::vector<Voice>)> OnSetCharacterCardVoiceList;
    Delegate<void(bool)> OnSetActiveCharacterCardVoiceToggle;
    Delegate<void(bool firstSelectIsCharacter)> OnInitTab;

    void Initialize() override {}
    // Work starts here and not in Initialize, because the model reports through the delegates
    // above and they must be bound before the first report.
    void AfterBind() override { Begin(Open()); }

    /// The card tab has come up.
    void ShowCharacterCardVoice();
    /// The player has chosen a card.
    Task<> RefreshVoiceList(CharacterCardId id);
    void OpenCardSelectScene();
    void OpenGachaAnimationScene(CharacterCardId id);
    void OpenCardEnhanceScene(CharacterCardId id);
    void Close();

private:
    // Returns a reference, so a change made through it reaches the pack itself and not a copy.
    StaffDataVoiceSceneDataPack& Pack() { return sceneDataPack->GetData<StaffDataVoiceSceneDataPack>(); }
    Task<> Open();
    std::vector<Voice> CharacterVoices();
    std::vector<Voice> CardVoices(CharacterCardId id) const;
    Voice MakeVoice(const MstHomeVoice& row) const;
    void SetCostumeModelByCardId(CharacterCardId id);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICardUtil> cardUtil;
    Inject<ICostumeUtil> costumeUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<AudioManager> audio;

    std::vector<CharacterCardId> lastSelectCardIdList;
    // An id of {} stands for no card, as it does in StaffDataVoiceInfo::VoiceSheetName.
    CharacterCardId lastSelectedCardId{};
    CharacterCardId prevSelectCardId{};
    bool isInitSelectCardTab = true;
};

class StaffDataVoiceSceneView : public View
{
    COMPONENT(StaffDataVoiceSceneView)

public:
    Delegate<void()> OnClose;
    Delegate<void()> OnShowCharacterCardVoice;
    Delegate<void()> OnSetCardBtnClick;
    Delegate<void(CharacterCardId)> OnOpenGachaAnimationScene;
    Delegate<void(CharacterCardId)> OnOpenCardEnhanceScene;

    void Initialize() override;
    void AfterBind() override;
    void InitTab(bool firstSelectIsCharacter);
    void SetCharacter(CharacterId id);
    void SetActiveCharacterCardVoiceToggle(bool value);
    void SetPuppet(std::string fileName, CharacterId id);
    void SetCharacterVoiceList(std::vector<Voice> voices);
    void SetCharacterCard(CharacterCardId id);
    void SetCharacterCardVoiceList(std::vector<Voice> voices);

protected:
    void OnDestroy() override;

private:
    void ShowTab(bool isCard);
    void OnPlayVoice(const Voice& voice);
    // Takes the voice by value, unlike the handlers beside it: the task can go on after its caller
    // has returned, when a reference to the caller's argument might no longer hold.
    Task<> Play(Voice voice, CancellationToken token);
    // The entry is meant by its address, as in SetRefreshPlayVoice: a copy with the same cue name
    // would not match, and null matches no line.
    void MarkPlaying(const StaffDataVoiceInfo* playing);
    void StopVoice();
    void TellCondition(const Voice& voice);

    Inject<ICharacterUtil> characterUtil;
    Inject<AudioManager> audio;
    Ref<PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> canvasFadeController;
    Ref<CastGround> ground;
    Ref<CastPuppet> puppet;
    Ref<StaffDataVoiceContentLoop> characterVoiceList;
    Ref<StaffDataVoiceContentLoop> cardVoiceList;
    Ref<engine::Node> cardPanel;
    std::vector<Ref<MainButton>> setCardButtons; ///< Before there is a card, and beside it.
    Ref<engine::Node> hint;
    Ref<CardContent> cardContent;
    Ref<VoiceTextBox> voiceTextBox;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<SimpleToggle> characterToggle;
    Ref<SimpleToggle> cardToggle;

    CharacterId characterId{};
    engine::CancellationSource speech;
};

class StaffDataVoiceScenePresenter : public Presenter<StaffDataVoiceSceneView, StaffDataVoiceSceneModel>
{
public:
    explicit StaffDataVoiceScenePresenter(Container& scope) : Presenter(scope) {}
    // The task is forgotten, so the caller returns at once and cannot tell when the list has been
    // refreshed.
    void RefreshVoiceList(CharacterCardId id) { model->RefreshVoiceList(id).Forget(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class StaffDataVoiceSceneLifeTimeScope
    : public MVPLifetimeScope<StaffDataVoiceScenePresenter, StaffDataVoiceSceneModel, StaffDataVoiceSceneView>
{
    COMPONENT(StaffDataVoiceSceneLifeTimeScope)
};

} // namespace k7n::StaffData
