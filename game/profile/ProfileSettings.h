/*
 * Declares the pages of the profile editor and the rows that some of them list. An owner calls
 * Initialize with the profile, switches pages with Show and Hide, and collects the changes through
 * the getter of each page. For the card, the favourite character and the birthday, the page opens
 * no scene or pop-up itself: it calls delegates that the owner sets, and learns the outcome
 * through separate methods. Honors, pins and music are shown by loops of row components.
 */
#pragma once

#include "client/ui/Buttons.h"
#include "client/ui/QuestionPopUp.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/icons/ItemContent.h"
#include "engine/ui/InputField.h"
#include "game/profile/PinPlaces.h"

namespace engine {
class AudioPlayer;
}

namespace k7n {
class AudioSpectrumVisualizer;
class IOverScenePopUp;
class TextScroll;
// The underlying type is given so that SetUp and EndEdit can take the enum by value without its
// definition; both declarations must name the same type.
enum class TextType : std::int32_t;
} // namespace k7n

/// The pages on which a profile is edited. Each begins with the profile that it is given, keeps what the
/// player changes, and tells how that differs from the saved one.
namespace k7n::Profile {

// Common to the pages: Show turns the node on first and then calls OnShowSettingContent, so an
// override works on an active page.
class ProfileSettingItem : public engine::Component
{
    COMPONENT_BASE(ProfileSettingItem)

public:
    void Show();
    // Only the node is switched off, so what the player has chosen outlasts a visit to another
    // page.
    void Hide() { GetNode().SetActive(false); }

protected:
    virtual void OnShowSettingContent() {}
};

// Card, name, words, birthday and the favourite of the cast

class ProfileSetting : public ProfileSettingItem
{
    COMPONENT(ProfileSetting)

public:
    // The owner sets these; the page calls them on a click and passes the choice of that moment
    // where there is one.
    Delegate<void(CharacterCardId)> LoadCharacterCardSettingSceneAction;
    Delegate<void(Own<CardData>)> OpenCardDetailsSceneAction;
    Delegate<void(CharacterId)> LoadCharacterSettingSceneAction;
    Delegate<void()> OpenBirthdaySetPopUpAction;

    void Initialize(const ProfileInfo& shown);
    // Also takes a card that is chosen later. It sets the live clip toggle by itself, so a saved
    // value has to be put in afterwards.
    void UpdateProfileCard(CharacterCardId card);
    void UpadteEditScenePuzzleAchievementChara(CharacterId character);
    void SetBirthday();
    /// None when nothing has changed; so it is with the other pages.
    engine::Shared<ProfileSettings> GetProfileSettings() const;

private:
    /// A text that the player changes and the game may refuse.
    struct Line
    {
        Ref<engine::InputField> field;
        Ref<engine::Label> letterLimit;
        // The last accepted text, which can differ from the field during an edit. It is not among
        // FIELDS because SetUp fills it.
        std::string current;
        FIELDS(field, letterLimit)
    };
    void SetUp(Line& line, std::string_view text, TextType type);
    void EndEdit(Line& line, TextType type);
    static void Count(const Line& line);

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;

    Ref<CardContent> profileCardContent;
    Ref<MainButton> changeProfileCardButton;
    Ref<engine::Node> liveClipArea;
    Ref<SimpleToggle> liveClipToggle;
    Line userName;
    Line comment;
    Ref<engine::Label> birthdayText;
    Ref<engine::Node> birthdayChangedText;
    Ref<MainButton> changeBirthdayButton;
    Ref<CharaIconContent> charaIconContent;
    Ref<engine::Label> puzzleAchievementCharaNameText;
    Ref<MainButton> changePuzzleAchievementCharaButton;

    // The choices as they stand on the page, not as they are saved.
    CharacterCardId currentCharacterCardId{};
    CharacterId currentCharacterId{};
};

// Honors

class HonorContentLoop : public ShowingList<ContentLoopVertical<Own<HonorData>>, HonorContent>
{
    COMPONENT(HonorContentLoop)
};

// Gets its list from outside along with the profile, and overrides the hook, so it runs code of
// its own each time it is shown.
class HonorSetting : public ProfileSettingItem
{
    COMPONENT(HonorSetting)

public:
    using Honors = std::vector<Own<HonorData>>;
    Delegate<void(HonorId)> GetNewHonorRewardAction;

    void Initialize(const ProfileInfo& shown, Honors honors);
    engine::Shared<HonorSettings> GetHonorSettings() const;

protected:
    void OnShowSettingContent() override;

private:
    void SetDesc(bool isDesc);
    void RefreshInfoListSearchAll();
    void OnIconClick(HonorListData& honor);
    void OnIconLongClick(const HonorListData& honor);

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IOverScenePopUp> overScenePopUp;

    Ref<HonorContentLoop> honorContentLoop;
    Ref<MainSortFilterButton> mainSortFilterButton;
    Honors honorDataList;
    HonorId currentHonorId{};
};

// Pins

class PinListContent : public LoopContentBase<Own<PinData>>
{
    COMPONENT(PinListContent)

public:
    void Init(const Callbacks& funcList) override;
    // Draws what info holds at that moment, so the row's data must be in place first.
    void ShowData() { pinContent->ShowData(info); }

private:
    Ref<PinContent> pinContent;
};
class PinContentLoop : public ShowingList<ContentLoopVertical<Own<PinData>>, PinListContent>
{
    COMPONENT(PinContentLoop)
};

/// One of the nine places. Held, its pin can be carried along the row.
class PinPlaceContent : public engine::Component, public engine::IDrag
{
    COMPONENT(PinPlaceContent)

public:
    // Gestures go out through delegates because the order of the places belongs to PinSetting and
    // not to a single place.
    Delegate<void()> OnTap;
    Delegate<void()> OnLift;
    Delegate<void(engine::Vec2)> OnSlide; ///< Where the finger is, in pixels.
    Delegate<void()> OnDrop;

    void Init();
    void Show(const PinCopy& copy, bool isSelected);
    // The position is passed on unchanged, so the listener has to turn it into coordinates of its
    // own.
    void OnDrag(engine::PointerEvent& event) override { OnSlide(event.position); }

private:
    Ref<PinContent> pinContent;
};

class PinSetting : public ProfileSettingItem
{
    COMPONENT(PinSetting)

public:
    using Pins = std::vector<Own<PinListData>>;
    Delegate<void(PinId)> SaveRemovePinNewTagAction;
    Delegate<void()> OpenPinResetPopUpAction;

    void Initialize(const ProfileInfo& shown, Pins pins);
    void ResetAllPin();
    engine::Shared<PinSettings> GetPinSettings() const;

protected:
    void OnShowSettingContent() override;

private:
    void SetDesc(bool value);
    void Sort();
    void OrganizedPinList();
    void OnClickPinListIcon(PinListData& pin);
    void OnLongClickCurrentPinIcon(int place);
    void OnDragCurrentPinIcon(engine::Vec2 screenPosition);
    void OnReleaseCurrentPinIcon();

    Inject<IUserData> userData;
    Inject<ITable> table;

    std::vector<Ref<PinPlaceContent>> currentPinList; ///< In their order, which changes.
    Ref<PinContentLoop> pinContentLoop;
    Ref<engine::Node> pinsParent;
    Ref<MainButton> descButton;
    Ref<MainButton> resetButton;

    PinPlaces places;
    Pins pinDataList;
    std::vector<float> initialPinPosition; ///< Where the places rest.
    // Which place is being carried; -1, the value at the start, stands for none.
    int currentSlidingPinIndex = -1;
    bool isDesc = false;
};

/// Asks before all places are emptied.
class PinRemoveConfirmWindow : public QuestionPopUp
{
    COMPONENT(PinRemoveConfirmWindow)
};

// What others may know

class ProfilePublicSetting : public ProfileSettingItem
{
    COMPONENT(ProfilePublicSetting)

public:
    void Initialize(const ProfileInfo& shown);
    engine::Shared<ProfilePublicSettings> GetProfilePublicSettings() const;

private:
    // Ties one toggle to one code. The pages' methods walk through the list, so another fact needs
    // another entry and no new code.
    struct Fact
    {
        Ref<SimpleToggle> toggle;
        // A plain number that is cast to ProfilePublicSettingCode when used, so it must be one of
        // that enum's values.
        int code = 0;
        FIELDS(toggle, code)
    };
    Inject<IUserData> userData;
    std::vector<Fact> facts;
};

// Music

class BgmSettingContent : public LoopContentBase<Own<ProfileMusicData>>
{
    COMPONENT(BgmSettingContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();
    /// What sounds now moves its bars.
    void SetSoundPlayer(engine::AudioPlayer* player);

private:
    Inject<IMusicUtil> musicUtil;
    Inject<ITextUtil> textUtil;
    Ref<MainButton> bgmButton;
    Ref<TextScroll> bgmTitleText;
    Ref<engine::Node> selectFrame;
    Ref<AudioSpectrumVisualizer> spectrum;
};
class BgmSettingContentLoop
    : public ShowingList<ContentLoopVertical<Own<ProfileMusicData>>, BgmSettingContent>
{
    COMPONENT(BgmSettingContentLoop)

public:
    BgmSettingContent* FindRow(MusicId music) const;
};

class ProfileBgmSetting : public ProfileSettingItem
{
    COMPONENT(ProfileBgmSetting)

public:
    void Initialize(const ProfileInfo& shown);
    engine::Shared<ProfileBgmSettings> GetProfileBgmSettings() const;

protected:
    void OnShowSettingContent() override;

private:
    void Select(const Own<ProfileMusicData>& music);
    // May suspend, so currentMusicId can have changed by the time it goes on.
    Task<> PlayBgm(bool shouldRestart);

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IMusicUtil> musicUtil;
    Ref<BgmSettingContentLoop> bgmSettingContentLoop;
    MusicId currentMusicId{};
    // Starts at 0, so that no lock is in force at first.
    double lockedUntil = 0; ///< Taps that come too fast don't count.
};

} // namespace k7n::Profile
