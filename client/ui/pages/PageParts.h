#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/pages/LayoutDocument.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Image;
class Label;
class Sprite;
} // namespace engine

namespace k7n {
class GachaHistoryFoldingParent;
class MainButton;
enum class HomeBannerType : std::uint32_t;
} // namespace k7n

/// What stands on a page.
namespace k7n::Pages {

class UIContent;

/// Makes a label's object as large as its text.
class RichTextAssistant : public engine::Component
{
    COMPONENT(RichTextAssistant)

public:
    static constexpr float DEFAULT_WIDTH = 1600;

    /// As wide as the text, or else this wide.
    void SetTextSize(std::optional<float> overrideWidth, bool isNaturalWidth);
    /// What was measured, with the room around it.
    engine::Vec2 GetTextSize() const { return textSize; }

private:
    engine::Optional<engine::Label> textLabel; ///< The one beside it, if not told otherwise.
    engine::Vec2 padding;                      ///< Room at the sides, and above and below.
    engine::Vec2 textSize;
};

/// Reads :pictures: and **signs** in a label's text, and opens its links. Touches beside a link go on to what
/// lies behind.
class MarkDownText : public engine::Component, public engine::IPointerClick, public engine::IRaycastFilter
{
    COMPONENT(MarkDownText)

public:
    bool emoji = true;
    StyleMode style = StyleMode::None;

    std::string PreprocessText(std::string text) const;
    void OnPointerClick(engine::PointerEvent& event) override;
    bool IsRaycastLocationValid(engine::Vec2 screen) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::string LinkAt(engine::Vec2 screen) const;
    Ref<engine::Label> text;
};

/// A heading with a line behind it.
class DividingLineController : public engine::Component
{
    COMPONENT(DividingLineController)

public:
    void SetTitle(std::string_view title);
    /// As wide as its line, if not told otherwise.
    void RefreshWidth(std::optional<float> width);

private:
    Ref<engine::Label> _title;
    Ref<engine::Node> _lineRect;
};

/// A heading whose body folds out below it. What follows on the page makes room.
class AccordionPreSet : public engine::Component
{
    COMPONENT(AccordionPreSet)

public:
    static constexpr float CLOSE_BUTTON_SPPACE = 28;
    static constexpr float SLIDEANIMATION_TIME = 0.15F;

    /// What the body holds, from top to bottom.
    std::vector<Ref<UIContent>> uiContentList;

    void SetTitle(std::string_view value);
    /// Gives the body the room for all that is in it, down to the last part.
    void InitializeHeight(const engine::Node& lastObject);
    /// Folds it, without making anybody wait. From now on it can be touched, and tells when it has folded or
    /// unfolded.
    void Initialize(Delegate<void()> calcFinishCallBack, engine::Node* createParent);
    void OnClickSetInfo();

    bool IsOpen() const { return OpenFold; }
    engine::Node& GetAccordionParent() const { return *foldingParent; }
    engine::Node& GetFoldingRect() const { return *foldingRect; }

private:
    void ShowArrow();
    Task<> AccordionAction();
    Task<> CalcLayout();

    Ref<engine::Label> title;
    Ref<engine::Node> foldingParent; ///< Holds the body's parts.
    Ref<engine::Node> foldingRect;   ///< Opens and closes.
    std::vector<Ref<MainButton>>
        arrow; ///< Of the folded one, of the open one, and one at the open one's foot.
    Ref<GachaHistoryFoldingParent> foldingRecAnimationScript;

    bool OpenFold = true;
    float folderHeight = 0;
    Ref<engine::Node> createRect;
    Delegate<void()> CalcFinishCallBack;
};

/// Parts side by side.
class HorizontalLayout : public engine::Component
{
    COMPONENT(HorizontalLayout)

public:
    int RefreshChildList();
    /// As high as its highest part.
    void RefreshHeight();
    void SetAlignment(engine::ChildAlignment anchor);
    void SetSpace(float space);
    void SetRightPadding(float right);

private:
    engine::HorizontalLayoutGroup& Group() const;
    std::vector<Ref<engine::Node>> _childRects;
    float maxHeight = 0;
};

/// A picture that leads somewhere.
struct BannerInfo
{
    HomeBannerType homeBannerType{};
    std::string bannerFileName;
    int targetId = 0;
    bool isTransition = false;
};
class BannerButton : public engine::Component
{
    COMPONENT(BannerButton)

public:
    void Initialize(Delegate<void(const BannerInfo&)> onClick);
    void ShowData(BannerInfo info);

private:
    Task<> Load();

    Ref<MainButton> bannerButton;
    Ref<engine::Image> bannerImg;
    Own<engine::Sprite> defaultImg;
    BannerInfo bannerInfo;
};

} // namespace k7n::Pages
