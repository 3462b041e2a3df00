#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/LatePicture.h"
#include "engine/core/DateTime.h"
#include "schema/enums/Items.h"
#include "schema/enums/Shops.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Graphic;
class Label;
class LayoutElement;
} // namespace engine

namespace k7n {

class IParamUtil;
class IShopUtil;
class ITable;
class ITextUtil;
class IUserData;
class MainButton;
class SceneLoaderManager;
class TextScroll;

} // namespace k7n

namespace k7n::Home {

/// What an entry of the resource bar shows. Means are ordered by these numbers.
enum class HomeInfoBarContentType : std::int32_t
{
    None = -1,
    Stamina = 0,
    Money = 1,
    Crystal = 2, ///< Paid and free ones together.
    PaidCrystal = 3,
    FreeCrystal = 4,
    StoryKey = 5,
    ScrollText = 6,   ///< A caption, such as the name of a shop.
    ExchangeCost = 7, ///< What the current shop takes.
    SplitCrystal = 8, ///< All crystals, and both kinds beside them.
    Rank = 9,
    CommonBtn = 10, ///< A button of the screen's own.
    AnyItem = 11
};

struct HomeInfoBarParam
{
    HomeInfoBarContentType type = HomeInfoBarContentType::None;
    bool isActionButton = false; ///< Whether a tap leads to where more of it can be had.
    ExchangeCategoryCode categoryCode{};
    ItemId costId{};
    std::string scrollText;
    ItemId anyItemId{};
    Delegate<void()> onCallback; ///< Of the screen's own button.
    std::string commonBtnText;
};

/// One of the counters.
class HomeInfoBarContent : public engine::Component
{
    COMPONENT(HomeInfoBarContent)

public:
    void SetInfo(HomeInfoBarParam param, Own<engine::Sprite> icon, const engine::Color& color,
                 bool isSpinScene);
    void ShowData(std::string scrollText);
    void SetCostId(ItemId costId) { info.costId = costId; }
    HomeInfoBarContentType ContentType() const { return info.type; }

private:
    void SetUpParts();
    void SetUpIcon(Own<engine::Sprite> icon, const engine::Color& color);
    void AutoRefresh();
    void ShowValue();
    std::string GetTypeValue();
    std::string StaminaText() const;
    void ShowMaxStamina();
    void ShowRecoveryTime(engine::TimeSpan time);
    std::int64_t CountOf(ItemId id) const;
    std::uint32_t MaxStamina() const;
    void OpenMore();
    void OpenCrystalShop();

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IParamUtil> paramUtil;
    Inject<IShopUtil> shopUtil;
    Inject<ITextUtil> textUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;

    Ref<engine::Image> icon;
    Own<engine::Sprite> defaultIconSprite;
    Ref<engine::Label> valueText;
    Ref<engine::LayoutElement> valueSize;
    Ref<engine::Label> recoveryText;
    Ref<engine::Node> crystals; ///< How many are paid, and how many free.
    Ref<engine::Label> paidText;
    Ref<engine::Label> freeText;
    Ref<engine::Node> staminaMax;
    Ref<MainButton> actionButton;
    Ref<TextScroll> textScroll;
    Ref<MainButton> commonBtn;
    Ref<engine::Graphic> ground;

    HomeInfoBarParam info;
    bool isSpinScene = false;
    LatePicture picture;
};

/// The player's counters at the head of a screen. They follow the player's data by themselves.
///
///     infoBar->Initialize({{.type = Type::Stamina, .isActionButton = true}, {.type = Type::Money}});
class HomeInfoBar : public engine::Component
{
    COMPONENT(HomeInfoBar)

public:
    /// Puts the player's means into their usual order, unless told to leave all as it is.
    void Initialize(std::vector<HomeInfoBarParam> typeList, bool isSpinScene = false,
                    bool isIgnoreSort = false);
    /// What the screens of an event show.
    void InitializeForEvent();
    /// After a change that only the screen knows of. The caption, if there is one, takes the text, too.
    void RefreshData(HomeInfoBarContentType type, const std::string& scrollText = {});
    void RefreshData(ItemId costId, HomeInfoBarContentType type, const std::string& scrollText = {});

    static std::vector<HomeInfoBarParam> FixRegulation(std::vector<HomeInfoBarParam> typeList);

protected:
    void OnAppPause(bool paused) override;

private:
    struct IconMapPair
    {
        HomeInfoBarContentType type = HomeInfoBarContentType::None;
        Own<engine::Sprite> icon;
        engine::Color color;
        FIELDS(type, icon, color)
    };
    HomeInfoBarContent* Find(HomeInfoBarContentType type) const;

    Inject<IParamUtil> paramUtil;
    Ref<engine::Node> parent;
    Ref<HomeInfoBarContent> content;
    std::vector<IconMapPair> iconMap;
    std::vector<Ref<HomeInfoBarContent>> contentList;
};

} // namespace k7n::Home
