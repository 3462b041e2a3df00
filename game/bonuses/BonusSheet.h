#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/LatePicture.h"
#include "game/bonuses/LoginBonusScene.h"
#include "schema/messages/Player.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class BoxGraphic;
class CanvasGroup;
class Label;
} // namespace engine

namespace k7n {
class RewardContentIcon;
class IMovieManager;
class ITextUtil;
class MainButton;
class PopUpContainer;
} // namespace k7n

/// All bonuses with days look alike: a ticket for each day, of which today's gets its stamp.
namespace k7n::Home {

class BonusSteps;

struct LoginBonusInfo
{
    RewardContent reward;
    std::string text;     ///< The day.
    bool isCheck = false; ///< Received before today.
    bool isToday = false;
    std::string sticker; ///< Comes with the day, on a corner of its ticket.
};
/// Three colours across the whole screen, from 0 at its lower edge to 1 at the upper one, turned by the
/// angle.
struct BonusGradient
{
    struct Stop
    {
        engine::Color color;
        float position;
    };
    Stop top;
    Stop center;
    Stop bottom;
    float angle = 0;

    void Show(engine::BoxGraphic& box) const;
};
struct BonusSheet
{
    std::vector<LoginBonusInfo> days;
    int ribbonText = 0;
    std::string ribbonName;
    float fadeTime = 1.0F / 3;
    bool isOverWhenSkipped = false; ///< Else a skip leads to the ribbon.
    // What gives it a face of its own.
    std::string movie;
    std::string background;
    std::string logo;
    std::string sticker;
    std::string presentBase;
    std::vector<std::string> balloons;
    std::vector<std::string> picturesOfNext; ///< Of the sheets that follow at once.
    std::string period;
    std::optional<engine::Color> periodColor;
    std::optional<BonusGradient> gradient;
};

class LoginBonusContent : public engine::Component
{
    COMPONENT(LoginBonusContent)

public:
    void Init(const LoginBonusInfo& info, const std::string& presentBase = {});
    void FadeIn(float seconds);
    /// Today's comes before the eyes of the player.
    void StickOn(bool isAnimated);
    /// Stamps the day; at once for who skips.
    void SetMark(bool isAnimated);

private:
    void Burst();

    Ref<RewardContentIcon> rewardIcon;
    Ref<engine::Label> dayText;
    Ref<engine::Label> countText;
    Ref<engine::CanvasGroup> rootCanvasGroup;
    Ref<engine::CanvasGroup> frameToday;
    Ref<engine::CanvasGroup> shadow;
    Ref<engine::Node> checkMark;
    Ref<engine::CanvasGroup> burst; ///< Light that jumps away where the stamp comes down.
    Ref<engine::Image> base;
    Ref<engine::Image> sticker;
    LatePicture basePicture;
    LatePicture stickerPicture;
};

class BonusSheetView : public View
{
    COMPONENT(BonusSheetView)

public:
    Delegate<void()> OnClose;

    void Initialize() override;
    Task<> Show(BonusSheet value);
    Task<> RootCanvasFadeOut();

private:
    void BuildCells();
    Task<> FetchFace();
    void ShowFace();
    Task<> PlayMovie();
    Task<> Present();
    Task<> FadeInCells();
    Task<> StampToday();
    Task<> ShowRibbon(const LoginBonusInfo& info);
    /// Until the time is over or the player skips.
    Task<bool> Pause(double seconds);

    Inject<ISceneLoader> sceneLoader;
    Inject<IMovieManager> movieManager;
    Ref<PopUpContainer> popUpContainer;
    Ref<engine::CanvasGroup> rootCanvasGroup;
    Ref<engine::CanvasGroup> titleGroup;
    Ref<engine::Label> titleText;
    Ref<engine::Label> alertText;
    Ref<engine::Label> periodText;
    Ref<engine::BoxGraphic> periodBase;
    Ref<MainButton> curtain;
    Ref<MainButton> skipBtn;
    Ref<engine::Node> movieTransform;
    Ref<engine::Node> contentParent;
    Ref<LoginBonusContent> content;
    Ref<engine::Image> background;
    Ref<engine::BoxGraphic> tint;
    engine::Optional<engine::Image> logo;
    engine::Optional<engine::Image> sticker;
    std::vector<engine::Optional<engine::Image>> balloons;
    float distance = 0; ///< Between the middles of two tickets.

    BonusSheet sheet;
    std::vector<Ref<LoginBonusContent>> contentList;
    Ref<BonusSteps> steps; ///< Only where the tickets are steps of one way.
    std::vector<LatePicture> pictures{8};
    bool isTapped = false;
    bool isSkipped = false;
};

/// Knows what is on the sheet. One that can't be made is left out, with a word in the log.
class BonusSheetModel : public Model
{
public:
    Delegate<void(BonusSheet)> OnInit;
    Delegate<Task<>()> OnRootCanvasFadeOut;

    void Initialize() override {}
    void AfterBind() override;
    void Close();

protected:
    virtual BonusSheet MakeSheet() = 0;
    /// The player has seen it.
    virtual void Seen() {}
    /// The first thing of a present.
    LoginBonusInfo InfoOf(PresentId present) const;
    /// "3日目".
    std::string DayText(std::uint32_t day) const;

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<ISceneLoader> sceneLoader;
};

template <class TModel>
class BonusSheetPresenter : public Presenter<BonusSheetView, TModel>
{
public:
    explicit BonusSheetPresenter(Container& scope) : Presenter<BonusSheetView, TModel>(scope) {}

protected:
    void BindToModel() override
    {
        this->model->OnInit = Bind(
            this->view, [view = this->view](BonusSheet sheet) { view->Show(std::move(sheet)).Forget(); });
        this->model->OnRootCanvasFadeOut = Bind(this->view, &BonusSheetView::RootCanvasFadeOut);
    }
    void BindToView() override { this->view->OnClose = Bind(this->model, &BonusSheetModel::Close); }
};

} // namespace k7n::Home
