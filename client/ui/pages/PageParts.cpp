/*
 * Gives the parts of a page their behaviour: measured text, signs and links in text, headings,
 * folds, rows and banners. Written text goes through a preprocessor that first swaps picture names
 * for sprite tags and then paired signs for style tags, each step working on the outcome of the
 * one before. A fold is set up once; from then on a click flips its state, starts the animation,
 * slides the page's later parts and at last calls back. A row must list its children before it
 * takes their height, and a banner stores its data before its picture loads.
 */
#include "client/ui/pages/PageParts.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/UtilText.h"
#include "client/ui/FoldingParent.h"
#include "client/ui/MainButton.h"
#include "client/ui/TextWidgets.h"
#include "client/ui/pages/UIContent.h"
#include "engine/device/Phone.h"
#include "engine/device/System.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "engine/text/Utf.h"

#include <algorithm>
#include <cmath>

namespace k7n::Pages {

REGISTER_COMPONENT(RichTextAssistant, engine::Component, textLabel, padding)
REGISTER_COMPONENT(MarkDownText, engine::Component, emoji)
REGISTER_COMPONENT(DividingLineController, engine::Component, _title, _lineRect)
REGISTER_COMPONENT(AccordionPreSet, engine::Component, title, foldingParent, foldingRect, arrow,
                   foldingRecAnimationScript)
REGISTER_COMPONENT(HorizontalLayout, engine::Component)
REGISTER_COMPONENT(BannerButton, engine::Component, bannerButton, bannerImg, defaultImg)

using engine::Vec2;

// With a fixed width, the text gets what the side padding leaves: 1600 with a padding.x of 20
// leaves 1560, yet textSize.x stays 1600. With a natural width, overrideWidth is ignored and the
// measured width counts.
void RichTextAssistant::SetTextSize(std::optional<float> overrideWidth, bool isNaturalWidth)
{
    constexpr float noText = 10, emptyLine = 35;
    const engine::Label* const label = textLabel ? textLabel.Get() : Get<engine::Label>();
    const float width = isNaturalWidth ? 0 : overrideWidth.value_or(DEFAULT_WIDTH);
    const float room = isNaturalWidth ? 0 : width - padding.x * 2;
    textSize = label->PreferredSize(room) + padding * 2;
    if (!isNaturalWidth)
        textSize.x = width;
    // Only the node gets the substitute height of 35 when the measured one is below 10;
    // GetTextSize still returns what was measured. The padding counts towards that 10.
    GetNode().SetSize({textSize.x, textSize.y < noText ? emptyLine : textSize.y});
}

// Signs in texts

namespace {

// Decides which characters may stand in a picture's name. The multiplication and division signs,
// 0xD7 and 0xF7, lie amid the accented letters and are cut out of that range.
bool IsWordCharacter(char32_t c)
{
    if (c < 0x80)
        return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_';
    const auto isIn = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
    // Letters with accents, Greek and Cyrillic; kana; ideographs; Korean; wide letters and digits.
    return (isIn(0xC0, 0x52F) && c != 0xD7 && c != 0xF7) || isIn(0x3005, 0x3007) || isIn(0x3041, 0x3096) ||
           isIn(0x3099, 0x309A) || isIn(0x309D, 0x309F) || isIn(0x30A1, 0x30FA) || isIn(0x30FC, 0x30FF) ||
           isIn(0x3400, 0x4DBF) || isIn(0x4E00, 0x9FFF) || isIn(0xAC00, 0xD7A3) || isIn(0xF900, 0xFAFF) ||
           isIn(0xFF10, 0xFF19) || isIn(0xFF21, 0xFF3A) || isIn(0xFF41, 0xFF5A) || isIn(0xFF66, 0xFF9F);
}

/// All ":name:", from left to right.
std::vector<std::string> FindNames(std::string_view text)
{
    std::vector<std::string> found;
    for (std::size_t start = text.find(':'); start != text.npos; start = text.find(':', start)) {
        std::string_view rest = text.substr(start + 1);
        std::size_t end = start + 1;
        while (!rest.empty()) {
            std::string_view after = rest;
            const char32_t c = engine::TakeCharacter(after);
            if (!IsWordCharacter(c) && c != '|' && c != '-')
                break;
            // Counts bytes, not characters, since end is an index into the UTF-8 text: a kana
            // moves it by 3.
            end += rest.size() - after.size();
            rest = after;
        }
        // A name needs at least one character and a closing colon, which is then used up: ":a:b:"
        // yields ":a:" alone.
        if (end > start + 1 && text.substr(end).starts_with(':')) {
            found.emplace_back(text.substr(start, end + 1 - start));
            start = end + 1;
        } else {
            // The character that ended the name may be a colon that opens the next one. In "::a:"
            // the first colon finds no name, and the second yields ":a:".
            start = end;
        }
    }
    return found;
}

/// In each line, from the first such sign to the last.
std::vector<std::string> FindMarked(std::string_view text, std::string_view sign)
{
    std::vector<std::string> found;
    for (std::size_t start = 0; start <= text.size();) {
        const std::size_t end = std::min(text.find('\n', start), text.size());
        const std::string_view line = text.substr(start, end - start);
        // Takes the widest span, so signs in between stay inside it: "a **b** c **d**" yields the
        // one piece "**b** c **d**".
        const std::size_t first = line.find(sign), last = line.rfind(sign);
        // The last sign must begin behind the whole first one, or the two would share characters.
        // In "***" the first "**" is at 0 and the last at 1, so nothing is found.
        if (first != line.npos && last >= first + sign.size())
            found.emplace_back(line.substr(first, last + sign.size() - first));
        start = end + 1;
    }
    return found;
}

/// Between two lines below the letters, with none in between.
std::vector<std::string> FindUnderlined(std::string_view text)
{
    std::vector<std::string> found;
    for (std::size_t start = text.find("__"); start != text.npos; start = text.find("__", start)) {
        const std::size_t end = text.find('_', start + 2);
        // A lone underline inside spoils the pair: in "__a_b__" the next one after the opening is
        // at 3, with no second beside it, so nothing is found.
        if (end != text.npos && text.substr(end).starts_with("__")) {
            found.emplace_back(text.substr(start, end + 2 - start));
            start = end + 2;
        } else {
            ++start;
        }
    }
    return found;
}

bool EmojiExists(const std::string& name)
{
    return static_cast<bool>(engine::Sprite::TryLoad("text/" + name)) ||
           static_cast<bool>(engine::Sprite::TryLoad("icons/" + name));
}

} // namespace

std::string MarkDownText::PreprocessText(std::string text) const
{
    if (emoji) {
        // The matches are copies, so the text may change while the loop runs. A name without a
        // sprite stays as it was written.
        for (const std::string& match : FindNames(text)) {
            const std::string name = match.substr(1, match.size() - 2);
            if (EmojiExists(name))
                text = Util::ReplaceAll(std::move(text), match, "<sprite name=\"" + name + "\">");
        }
    }
    if (style == StyleMode::None)
        return text;
    const auto replace = [&](const std::vector<std::string>& matches, std::size_t signs, const char* tag) {
        for (const std::string& match : matches) {
            // A preview keeps the signs inside the tags. Otherwise they are cut off at both ends:
            // "**b**" has 5 bytes and 2 signs at each end, which leaves "b".
            const std::string inner =
                style == StyleMode::Preview ? match : match.substr(signs, match.size() - signs * 2);
            text = Util::ReplaceAll(std::move(text), match,
                                    std::string("<") + tag + ">" + inner + "</" + tag + ">");
        }
    };
    // Double stars must go before single ones. The other way round, "**b**" would be taken as a
    // single pair around "*b*" and become italic.
    replace(FindMarked(text, "**"), 2, "b");
    replace(FindMarked(text, "*"), 1, "i");
    replace(FindMarked(text, "~~"), 2, "s");
    replace(FindUnderlined(text), 2, "u");
    return text;
}

void MarkDownText::OnEnable()
{
    text = Get<engine::Label>();
    if (!text)
        return;
    // The label now holds a function that points to this component, so OnDisable has to take it
    // away again.
    text->SetPreprocessor([this](const std::string& written) { return PreprocessText(written); });
    text->SetRaycastTarget(true);
}

void MarkDownText::OnDisable()
{
    if (text)
        text->SetPreprocessor({});
}

std::string MarkDownText::LinkAt(Vec2 screen) const
{
    return text ? text->LinkAt(engine::ScreenToLocal(text->GetNode(), screen)) : std::string();
}

void MarkDownText::OnPointerClick(engine::PointerEvent& event)
{
    if (Get<HyperLinkAssistant>()) // Opens it already.
        return;
    if (const std::string link = LinkAt(event.position); !link.empty())
        engine::Phone::Get().system->OpenUrl(link);
}

bool MarkDownText::IsRaycastLocationValid(Vec2 screen)
{
    // The same lookup decides here whether a touch counts and in OnPointerClick what it opens, so
    // the two agree on where a link is.
    return !LinkAt(screen).empty();
}

// Lines

void DividingLineController::SetTitle(std::string_view title)
{
    _title->SetText(title);
}

void DividingLineController::RefreshWidth(std::optional<float> width)
{
    const Vec2 line = _lineRect->Size();
    const Vec2 size{width.value_or(line.x), line.y};
    _lineRect->SetSize(size);
    GetNode().SetSize(size);
}

// Folds

void AccordionPreSet::SetTitle(std::string_view value)
{
    title->SetText(value);
}

// Adds up the last part's distance from the top, its height, the second arrow's height and a gap
// on either side of that: at y -300, 120 high, with an arrow of 40, it is 300 + 120 + 40 + 56 =
// 516. Needs at least two arrows.
void AccordionPreSet::InitializeHeight(const engine::Node& lastObject)
{
    foldingParent->SetHeight(std::abs(lastObject.AnchoredPosition().y) + lastObject.Size().y +
                             arrow[1]->GetNode().Size().y + CLOSE_BUTTON_SPPACE * 2);
}

void AccordionPreSet::Initialize(Delegate<void()> calcFinishCallBack, engine::Node* createParent)
{
    // The open height must be read before the next line sets it to 0. A second call while folded
    // would remember 0, and the fold would open to nothing.
    folderHeight = foldingRect->Size().y;
    foldingRect->SetHeight(0);
    foldingRect->SetActive(false);
    OpenFold = false;
    for (const auto& button : arrow)
        button->OnClick.Set(Bind(this, &AccordionPreSet::OnClickSetInfo));
    ShowArrow();
    CalcFinishCallBack = std::move(calcFinishCallBack);
    createRect = createParent;
}

void AccordionPreSet::ShowArrow()
{
    // Folded, only the first arrow shows; open, all but the first.
    for (std::size_t i = 0; i < arrow.size(); ++i)
        arrow[i]->GetNode().SetActive((i == 0) != OpenFold);
}

void AccordionPreSet::OnClickSetInfo()
{
    // Flipped first, because the animation, the arrows and the direction of the slide all go by
    // the new state.
    OpenFold = !OpenFold;
    if (OpenFold)
        foldingRecAnimationScript->Open({}, folderHeight, SLIDEANIMATION_TIME);
    else
        foldingRecAnimationScript->Close(true);
    ShowArrow();
    AccordionAction().Forget();
}

Task<> AccordionPreSet::AccordionAction()
{
    co_await CalcLayout();
    CalcFinishCallBack();
}

Task<> AccordionPreSet::CalcLayout()
{
    // Later parts move down when it opens and back up when it closes: with a folderHeight of 400,
    // by -400 and then by +400.
    const float way = OpenFold ? -folderHeight : folderHeight;
    bool isBelow = false;
    for (const Own<engine::Node>& child : createRect->Children()) {
        auto* const part = child->Get<UIContent>();
        // Tested before isBelow is updated, so the fold itself stays put. This relies on the fold
        // being a direct child of createRect and on the children's order being that of the page.
        if (part && isBelow)
            part->Slide(way, SLIDEANIMATION_TIME);
        isBelow = isBelow || child.Get() == &GetNode();
    }
    // Waits as long as the slide takes, 0.15 seconds or 150 milliseconds, so that the callback
    // finds the parts in place.
    co_await engine::Delay(static_cast<int>(SLIDEANIMATION_TIME * 1000));
    co_await engine::NextFrame(); // The last step comes later in a frame than this.
}

// Side by side

engine::HorizontalLayoutGroup& HorizontalLayout::Group() const
{
    return *GetNode().GetOrAdd<engine::HorizontalLayoutGroup>();
}

int HorizontalLayout::RefreshChildList()
{
    _childRects.clear();
    for (const Own<engine::Node>& child : GetNode().Children()) {
        _childRects.emplace_back(child);
        maxHeight = std::max(maxHeight, child->Size().y);
    }
    return static_cast<int>(_childRects.size());
}

void HorizontalLayout::RefreshHeight()
{
    // Starts from the present height, so the row can grow but not shrink: at 80 with parts of 60
    // and 120 it becomes 120, and stays so if the parts get lower. Without RefreshChildList before
    // it, the list is empty and nothing changes.
    float height = GetNode().Size().y;
    for (const auto& child : _childRects)
        height = std::max(height, child->Size().y);
    GetNode().SetHeight(height);
}

void HorizontalLayout::SetAlignment(engine::ChildAlignment anchor)
{
    Group().SetAlignment(anchor);
}
void HorizontalLayout::SetSpace(float space)
{
    Group().SetSpacing(space);
}
void HorizontalLayout::SetRightPadding(float right)
{
    // Sets the other three sides to 0 as well.
    Group().SetPadding(0, 0, right, 0);
}

// Banners

void BannerButton::Initialize(Delegate<void(const BannerInfo&)> onClick)
{
    // Reads bannerInfo at the time of the click, so a later ShowData needs no new Initialize.
    bannerButton->OnClick.Set(Bind(this, [this, onClick = std::move(onClick)] { onClick(bannerInfo); }));
}

void BannerButton::ShowData(BannerInfo info)
{
    bannerInfo = std::move(info);
    Load().Forget();
}

Task<> BannerButton::Load()
{
    const auto picture =
        co_await ResourceManager::LoadAsync<engine::Sprite>(bannerInfo.bannerFileName, DestroyToken());
    // A picture that can't be had is replaced by the default one. The node is switched on last, so
    // a hidden banner appears with its picture already set.
    bannerImg->SetSprite(picture ? picture : defaultImg);
    bannerButton->GetNode().SetActive(bannerInfo.isTransition);
    GetNode().SetActive(true);
}

} // namespace k7n::Pages
