#pragma once

#include "client/frame/ReceiveData.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUp.h"
#include "client/ui/icons/HonorContent.h"
#include "client/ui/icons/RewardIcons.h"
#include "client/ui/lists/LoopList.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

#include <array>

namespace k7n {
class ICostumeUtil;
class ITable;
class ITextUtil;
class SceneLoaderManager;
} // namespace k7n

namespace k7n::Item {

using Rewards = std::vector<Own<ReceiveData>>;

/// What rewards are called in their window, and which line stands below. In a shop, crystals have names of
/// their own.
class RewardTexts
{
public:
    std::string NameOf(const ReceiveData& reward, bool isSingle) const;
    /// Until when an item can be used; empty for all others.
    std::string EndOf(const ReceiveData& reward, bool isSingle) const;

private:
    std::string ItemName(ItemId id, bool isSingle) const;
    std::string CardName(CharacterCardId id) const;
    std::string With(int textId, std::string_view value) const;

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<ICostumeUtil> costumeUtil;
};

/// The same reward as icons want it.
RewardContent ContentOf(const ReceiveData& reward);

/// How many of a kind the player gets; 0 for what there is only one of.
int CountOf(const ReceiveData& reward);

/// A reward's picture. Honors and pins that are still to be won are riddles.
class RewardPicture
{
public:
    void Show(const ReceiveData& reward, ItemReceiveWindowTextType type, bool isSingle,
              RewardContentIcon& icon, HonorContent& riddle) const;

private:
    bool IsRiddle(const ReceiveData& reward, ItemReceiveWindowTextType type) const;

    Inject<IUserData> userData;
};

class ReceiveItemContent : public LoopContentBase<Own<ReceiveData>>
{
    COMPONENT(ReceiveItemContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData(ItemReceiveWindowTextType type);

private:
    RewardTexts texts;
    RewardPicture picture;
    Ref<RewardContentIcon> icon;
    Ref<HonorContent> riddle;
    Ref<engine::Label> itemName;
    Ref<engine::Label> itemLimitAlertText;
    Ref<engine::Label> itemCountText;
    Ref<MainButton> detailBtn;
};

class ReceiveItemContentLoop : public ContentLoopVertical<Own<ReceiveData>>
{
    COMPONENT(ReceiveItemContentLoop)

public:
    ItemReceiveWindowTextType windowType{};

protected:
    void ContentSetInfo(Content& item, const Own<ReceiveData>&) override
    {
        static_cast<ReceiveItemContent&>(item).ShowData(windowType);
    }
};

/// Shows what the player has received: one thing large, several as a list.
class ItemReceivePopUp : public PopUpBase
{
    COMPONENT(ItemReceivePopUp)

public:
    struct Actions
    {
        Delegate<void()> returnScene; ///< After every way of closing but the other button.
        Delegate<void()> otherButton;
        /// Opens a second window for an honor or a pin.
        Delegate<void(ItemReceiveSceneDataPack)> openDetail;
    };
    void InitWindow(ItemReceiveSceneDataPack pack, Actions actions);
    void CurtainCallBack() override;
    void Refresh() override;

private:
    /// The parts that both layouts have.
    struct Layout
    {
        Ref<engine::Node> window;
        Ref<engine::Label> title;
        Ref<engine::Image> emblem;
        Ref<MainButton> okButton;
        Ref<MainButton> closeButton;
        Ref<MainButton> otherButton;
        FIELDS(window, title, emblem, okButton, closeButton, otherButton)
    };
    std::string Title();
    void SetUpButtons(const Layout& layout, CommonSE okSound);
    void ShowSingle();
    void ShowWhoIsGlad(const ReceiveData& reward);
    void ShowList();
    void ShowHeld(const ReceiveData& reward);
    void OpenDetailPopUp(const Own<ReceiveData>& reward);
    void OpenSecond(ItemReceiveWindowTextType type, Own<ReceiveData> reward);
    Delegate<void()> DetailScreenOf(const ReceiveData& reward);
    Task<> CloseProcess();
    void CloseByOtherButton();
    Task<> AutoClose(CancellationToken token);

    static constexpr int AutoTransitionTime = 2000;

    Inject<ITextUtil> textUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    RewardTexts texts;
    RewardPicture picture;
    Layout single;
    Layout multi;
    std::vector<Own<engine::Sprite>> emblems; ///< A gift, a mission's flag, the crown of a new rank.
    Ref<RewardContentIcon> singleContent;
    Ref<HonorContent> singleRiddle;
    Ref<engine::Label> singleItemName;
    Ref<engine::Label> singleItemLimitAlertText;
    Ref<engine::Node> singleBoard;    ///< Behind an honor, which is but a ribbon.
    Ref<engine::Node> singleRays;     ///< Behind a thing, which has no frame here.
    Ref<engine::Node> singleGivers;   ///< Hand the player a thing.
    Ref<engine::Node> singleBearers;  ///< Hold the board.
    Ref<engine::Node> singleAdmirers; ///< Look at a picture.
    Ref<engine::Node> singleCount;
    Ref<engine::Label> singleCountText;
    Ref<ReceiveItemContentLoop> receiveItemContentLoop;
    Ref<RewardContentIcon> heldContent; ///< The first thing of a list, in somebody's hands.
    Ref<HonorContent> heldRiddle;

    ItemReceiveSceneDataPack scenePack;
    Actions actions;
    engine::CancellationSource autoProcess;
};

} // namespace k7n::Item
