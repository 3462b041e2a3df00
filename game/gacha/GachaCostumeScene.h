/*
 * Declares the costume screen: the card list with its cells, the model that keeps the choice, the
 * view, and what joins them. A tap on a cell passes through the view's `OnSetCostume` to
 * `SelectCostume`, and the answer comes back through the model's delegates. `CostumeType` is kept
 * only in the model; list and cells learn it as `isMini`, which decides which cards can be tapped.
 */
#pragma once

#include "client/frame/packs/Gacha.h"
#include "client/models/PuppetController.h"
#include "client/models/SkeletalController.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/illust/CardThumbnail.h"
#include "client/ui/illust/GachaFix.h"
#include "client/ui/lists/PageList.h"

/// The costumes that a gacha's cards bring, on large characters and on small ones.
namespace k7n::Gacha {

// Which figure is shown. The model flips between the two and takes whatever isn't `Puppet` as
// small, so a third kind would need changes there.
enum class CostumeType : std::int32_t
{
    Puppet = 0,
    MiniKyara = 1
};

class GachaCostumeContent : public LoopContentBase<Own<GachaCardData>>
{
    COMPONENT(GachaCostumeContent)

public:
    void Init(const Callbacks& funcList) override;
    /// Cards of the rarity R have no small costume.
    void ShowData(bool isMini);

private:
    Ref<CardContent> cardContent;
};

class GachaCostumeContentLoop : public BasicPageContentLoopVertical<Own<GachaCardData>>
{
    COMPONENT(GachaCostumeContentLoop)

public:
    // Redraws the visible cells for a changed kind or choice; `SelectCostume` asks for it too,
    // though the kind stays the same.
    void RefreshSelectInfo(bool isMini);

protected:
    void ContentSetInfo(Content& item, const Own<GachaCardData>&) override;

private:
    Ref<engine::Node> downArrow;
    bool isMini = false;
};

class GachaCostumeSceneModel : public Model
{
public:
    // An empty `fileName` means that there is no costume to load. `isDefault` says that the card
    // has none of its own, which hides the note.
    Delegate<void(const std::string& fileName, bool isDefault, CharacterId)> OnSetPuppet;
    Delegate<void(CostumeMiniId, bool isDefault)> OnSetMiniKyara;
    Delegate<void(const std::vector<Own<GachaCardData>>&)> OnInitGachaCostumeList;
    Delegate<void(bool isMini)> OnRefreshSelectInfo;
    // Shows the type button for a chosen card above R and hides it for the others.
    Delegate<void(bool isUpperR)> OnSetTypeBtn;
    Delegate<void(const GachaResultData&)> OnShowCard;

    void Initialize() override {}
    void AfterBind() override;
    void SelectCostume(const Own<GachaCardData>& card);
    void SetCostumeType();
    void Close();

private:
    void ShowCostume();
    void SetPuppet(CharacterId character);
    void SetMiniKyara(CharacterId character);

    Inject<ITable> table;
    std::vector<Own<GachaCardData>> gachaCostumeInfos;
    // Null if there are no cards; otherwise one of the objects in `gachaCostumeInfos`, and the one
    // that the model marks with `isSelected`.
    Own<GachaCardData> chosen;
    CostumeType costumeType = CostumeType::Puppet;
};

class GachaCostumeSceneView : public View
{
    COMPONENT(GachaCostumeSceneView)

public:
    Delegate<void()> OnClose;
    Delegate<void()> OnSetCostumeType;
    Delegate<void(const Own<GachaCardData>&)> OnSetCostume;

    void Initialize() override;
    void InitGachaCostumeList(const std::vector<Own<GachaCardData>>& infos);
    void RefreshSelectInfo(bool isMini) { gachaCostumeContentLoop->RefreshSelectInfo(isMini); }
    void SetTypeBtn(bool isUpperR) { setCostumeTypeButton->GetNode().SetActive(isUpperR); }
    void ShowCard(const GachaResultData& card);
    void SetPuppet(const std::string& fileName, bool isDefault, CharacterId character);
    void SetMiniKyara(CostumeMiniId costume, bool isDefault);

private:
    void ShowNote(int textId, bool isShown);
    void DestoryCostume();
    Task<> LoadPuppet(std::string fileName, CancellationToken token);
    Task<> LoadMiniKyara(CostumeMiniId costume, CancellationToken token);

    Inject<ITextUtil> textUtil;
    Ref<GachaCostumeContentLoop> gachaCostumeContentLoop;
    Ref<engine::Node> costumeParent;
    Ref<MainButton> setCostumeTypeButton;
    Ref<MainButton> closeBtn;
    Ref<CardThumbnail> cardPicture;
    Ref<engine::Label> characterName;
    Ref<engine::Label> cardName;
    Ref<engine::Label> note;
    Ref<engine::Node> loadingMark;
    // This figure and the next come from the loads, not from the screen's layout; a new choice
    // destroys what stands there before it loads.
    Ref<PuppetController> puppet;
    Ref<SkeletalController> skeletal;
    engine::CancellationSource loading; ///< The latest choice counts.
};

class GachaCostumeScenePresenter : public Presenter<GachaCostumeSceneView, GachaCostumeSceneModel>
{
public:
    explicit GachaCostumeScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class GachaCostumeSceneLifeTimeScope
    : public MVPLifetimeScope<GachaCostumeScenePresenter, GachaCostumeSceneModel, GachaCostumeSceneView>
{
    COMPONENT(GachaCostumeSceneLifeTimeScope)
};

} // namespace k7n::Gacha
