#pragma once

#include "client/frame/packs/Gacha.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/illust/GachaFix.h"
#include "game/gacha/GachaDraw.h"
#include "game/gacha/GachaOptions.h"

#include <optional>

namespace k7n {
class SceneLoaderManager;
}

/// The cards of a draw together, and the way to the next one.
namespace k7n::Gacha {

/// Where a drawn card is, and how large. A star shows its illustration and its name.
struct Seat
{
    engine::Vec2 position;
    engine::Vec2 size;
    float scale = 1;
    float angle = 0;
    bool isStar = false;
    std::optional<engine::Vec2> person; ///< Where the card's character stands in front, if at all.
    float personScale = 1;
};

class GachaResultCardIcon : public engine::Component
{
    COMPONENT(GachaResultCardIcon)

public:
    void Init(const GachaResultData& card, const Seat& seat, Delegate<void(Own<CardData>)> showDetail);
    /// Rare cards come after the others, each with a flash, and the star of ten last.
    enum class Turn : std::uint8_t
    {
        Soon,
        Late,
        Last
    };
    Turn WhoseTurn() const { return !isBest ? Turn::Soon : isStar ? Turn::Last : Turn::Late; }
    bool IsStar() const { return isStar; }
    /// The rays of the best lie behind all cards.
    void PutLightInto(engine::Node& layer);
    /// Whoever is on the card is glad in front of all cards.
    void PutPersonInto(engine::Node& layer, const GachaResultData& card, const Seat& seat);
    /// Comes in: from above, or for the best with a flash. At once where everything is shown at once.
    void Appear(bool atOnce);

private:
    void ShowPicture(const GachaResultData& card, engine::Vec2 size);

    Ref<CardContent> cardIcon;
    Ref<engine::Node> newMark;
    Ref<engine::Node> srEffect;
    Ref<engine::Node> srName;
    Ref<engine::Node> ssrEffect;
    Ref<engine::Node> ssrName;
    Ref<engine::Node> back;
    Ref<engine::Node> ssrRays;
    Ref<engine::Node> poster; ///< The illustration with all that is written on it.
    Ref<engine::Image> illust;
    Ref<engine::Label> rarity;
    Ref<engine::Label> characterName;
    Ref<engine::Label> cardName;
    Ref<engine::Node> person;
    Ref<engine::Image> personPicture;
    LatePicture picture;
    bool isBest = false;
    bool isStar = false;
};

class GachaResultSceneModel : public Model
{
public:
    Delegate<void(const std::string& fileName, std::int64_t before, std::int64_t after)> OnUpdateUserStatus;
    Delegate<void(bool isStepGacha, bool isActive)> OnSetGachaButton;
    Delegate<void()> OnSetShopTypeUI;
    Delegate<void(const Results&)> OnInitCharacterIcon;
    Delegate<void(Delegate<void()>)> ShowPanel; ///< Calls back when all cards are there.

    void Initialize() override {}
    void AfterBind() override;
    void ReceiveData(const std::any& data) override;
    void Close();
    void ShowGachaConfirmation();
    void OpenCardDetails(Own<CardData> card);

private:
    GachaResultSceneDataPack& Pack() { return sceneDataPack->GetData<GachaResultSceneDataPack>(); }
    void ShowGachaAnimation();
    void ShowReward();
    void UpdateUserStatus();
    void SetGachaButton();
    Task<> GachaRun(GachaButtonId button);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<SceneLoaderManager> sceneLoaderManager;
    GachaOptions options;
    Own<GachaDraw> gachaDraw = engine::New<GachaDraw>();
    GachaButtonId next{}; ///< What "again" draws: of a step-up gacha, the next step.
};

class GachaResultSceneView : public View
{
    COMPONENT(GachaResultSceneView)

public:
    Delegate<void()> OnClose;
    Delegate<void()> OnShowGachaConfirm;
    Delegate<void(Own<CardData>)> OnShowGachaResultDetail;

    void Initialize() override;
    void AfterBind() override;
    void UpdateUserStatus(const std::string& fileName, std::int64_t before, std::int64_t after);
    void SetGachaButton(bool isStepGacha, bool isActive);
    void SetShopTypeUI();
    void InitCharacterIcon(const Results& results);
    void ShowPanel(Delegate<void()> onShown) { Present(std::move(onShown)).Forget(); }

private:
    Task<> PlayGuide();
    Task<> Present(Delegate<void()> onShown);
    Task<bool> Rest(double seconds);
    void CountPoints();

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<engine::Image> ptIcon;
    Ref<engine::Label> exchangePtBefore;
    Ref<engine::Label> exchangePtAfter;
    Ref<engine::Node> exchangePtLabel;
    Ref<engine::Node> iconTemplate;
    Ref<engine::Node> IconParent;
    Ref<engine::Node> lights; ///< Behind the cards.
    Ref<engine::Node> people; ///< In front of them.
    Ref<engine::Node> panel;
    Ref<engine::Node> note; ///< What cards are good for that the player has already.
    Ref<engine::Node> leftCurtain;
    Ref<engine::Node> rightCurtain;
    Ref<engine::Graphic> flash;
    Ref<MainButton> touch;
    Ref<MainButton> gachaButton;
    Ref<MainButton> closeButton;
    Ref<MainButton> closeButtonShopType;
    Ref<Home::HomeInfoBar> infoBar;

    std::vector<Ref<GachaResultCardIcon>> icons;
    std::int64_t points = 0;
    std::int64_t pointsAfter = 0;
    bool isAtOnce = false; ///< The player has tapped.
    LatePicture picture;
};

class GachaResultScenePresenter : public Presenter<GachaResultSceneView, GachaResultSceneModel>
{
public:
    explicit GachaResultScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class GachaResultSceneLifeTimeScope
    : public MVPLifetimeScope<GachaResultScenePresenter, GachaResultSceneModel, GachaResultSceneView>
{
    COMPONENT(GachaResultSceneLifeTimeScope)
};

} // namespace k7n::Gacha
