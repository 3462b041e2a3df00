/*
 * Shows a balloon of details beside a touched point, over whatever scene is there. For each
 * opening a new balloon copies the pressed icon if there is one, takes its place, is filled with
 * the data and only then opens. The kind of the extra data picks a Show overload, which decides
 * what appears besides title and description. While the icon's copy is shown, the scroll views
 * around the icon are off, and closing gives them back their earlier state.
 */
#include "client/app/OverScenePopUpContent.h"

#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Palette.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"

namespace k7n {

using engine::Node;
using engine::Vec2;

REGISTER_COMPONENT(OverScenePopUpContent, PopUpBase, balloon, contentRect, titleText, lineImage,
                   descriptionText, expirationDateArea, expirationDateLabel, expirationDateText,
                   posessionArea, posessionText)

namespace {

/// Gives a fresh copy of a tree the look that its original has by now.
void CopyLook(const Node& from, Node& to)
{
    // The original is taken to have each component that the copy has, so both trees must be built
    // alike.
    to.SetActive(from.IsActiveSelf());
    if (auto* image = to.Get<engine::Image>())
        image->SetSprite(engine::Own<engine::Sprite>(from.Get<engine::Image>()->GetSprite()));
    if (auto* label = to.Get<engine::Label>())
        label->SetText(from.Get<engine::Label>()->Text());
    if (auto* graphic = to.Get<engine::Graphic>()) {
        const auto* original = from.Get<engine::Graphic>();
        graphic->SetColor(original->GetColor());
        graphic->SetMaterial(engine::Own<engine::Material>(original->GetMaterial())); // That of a mere shape.
    }
    // Children are matched by position. With three on one side and five on the other, the first
    // three are done and the rest stay as they are.
    const std::size_t count = std::min(from.Children().size(), to.Children().size());
    for (std::size_t i = 0; i < count; ++i)
        CopyLook(*from.Children()[i], *to.Children()[i]);
}

} // namespace

void OverScenePopUpContent::Place(Vec2 screenPos)
{
    const Vec2 touched = engine::ScreenToLocal(GetNode(), screenPos);
    // A touch at x = 120 puts the balloon's x at 120 - 300 = -180, a touch at x = -120 puts it at
    // 180. Exactly 0 counts as the left half.
    const float side = touched.x > 0 ? -1.0F : 1.0F;
    const Vec2 wanted = touched + ShiftPosition * side;
    // Measured from the middle of the node. In a node 1000 high, a balloon 180 high gives 90 - 500
    // + 200 = -210: its lower edge is then at -300, which is 200 above the node's.
    const float lowest = balloon->Size().y / 2 - GetNode().Size().y / 2 + MarginAtBottom;
    balloon->SetLocalPosition({wanted.x, std::max(wanted.y, lowest)});
}

void OverScenePopUpContent::ShowAbove(Node& icon)
{
    Node* copy = engine::Instantiate(icon, &GetNode());
    CopyLook(icon, *copy);
    // The first sibling is drawn first, so the copy lies under the balloon.
    copy->SetAsFirstSibling();
    copy->SetAnchors({0.5F, 0.5F}, {0.5F, 0.5F});
    copy->SetSize(icon.Size());
    // The icon lies in another tree, so its position goes by way of the screen into this node's
    // coordinates.
    copy->SetLocalPosition(engine::ScreenToLocal(GetNode(), engine::LocalToScreen(icon, {})));

    Node* root = &icon;
    while (root->Parent())
        root = root->Parent();
    for (auto* scroll : root->AllInChildren<engine::ScrollView>()) {
        // A view that was already off must still be off after closing, so its state is kept with
        // it.
        parentScrolls.emplace_back(scroll, scroll->IsEnabled());
        scroll->SetEnabled(false);
    }
    // The balloon may go before the icon does, hence the test of self.
    iconGone = icon.DestroyToken().Register([self = Ref(this)] {
        if (self)
            self->Leave().Forget();
    });
}

void OverScenePopUpContent::CloseCallBack()
{
    // The list is emptied before the loop, so a second call finds nothing to give back. Views that
    // are gone by now are passed over.
    for (const auto& [scroll, wasEnabled] : std::exchange(parentScrolls, {})) {
        if (scroll)
            scroll->SetEnabled(wasEnabled);
    }
}

void OverScenePopUpContent::ShowData(const OverScenePopUpData& popUpData)
{
    titleText->SetText(popUpData.Title);
    descriptionText->SetText(popUpData.Description);
    // The Show overloads only ever switch these areas on, so both start hidden.
    expirationDateArea->SetActive(false);
    posessionArea->SetActive(false);
    std::visit([this](const auto& extra) { Show(extra); }, popUpData.Extra);
    // The height follows from what the overload has left on: 213 if either area is shown, 185 if
    // none is.
    const bool isLong = expirationDateArea->IsActiveSelf() || posessionArea->IsActiveSelf();
    contentRect->SetHeight(isLong ? LongContentHeight : ShortContentHeight);
    audio->PlaySE(CommonSE::Open);
}

void OverScenePopUpContent::Show(const OverScenePopUpData::ItemDetailC& item)
{
    ShowExpiration(item.expirationDate, "まで");
}

void OverScenePopUpContent::Show(const OverScenePopUpData::ItemDetailC_Dash& item)
{
    posessionArea->SetActive(true);
    // 9999998 is shown in full; from 9999999 on the text stays at the limit with a plus.
    posessionText->SetText(item.Posession < ShownPosessionLimit
                               ? Util::GroupDigits(item.Posession)
                               : Util::GroupDigits(ShownPosessionLimit) + "+");
    ShowExpiration(item.ExpirationDate, "");
}

void OverScenePopUpContent::ShowExpiration(DateTime date, std::string_view suffix)
{
    // A default date means that there is none, and the area stays hidden.
    if (date == DateTime{})
        return;
    expirationDateArea->SetActive(true);
    expirationDateText->SetText(date.Format("yyyy.M.d") + std::string(suffix));
    // With three days left the labels turn red, with five they don't. A date already past has a
    // negative difference and is red too.
    const bool isNear = (date - TimeManager::GetActualServerTime()).Days() <= DayOfAlertToLimitedTime;
    for (auto* label : {expirationDateLabel.Get(), expirationDateText.Get()})
        label->SetStyle(isNear ? "Red" : "Text");
}

void OverScenePopUpContent::Show(const OverScenePopUpData::HonorGetCondition&)
{
    // Runs after ShowData has set the title, and so replaces it.
    textUtil->SetLabelText(titleText, 10800072);
}

void OverScenePopUpContent::Show(const OverScenePopUpData::CardLiveClipUnlockCondition& clip)
{
    balloon->SetSize({432, 182});
    lineImage->GetNode().SetSize({364, 2});
    // The same colour at both ends makes the line plain. The fields are written directly, so
    // SetDirty has to tell the graphic.
    lineImage->fill = lineImage->fillEnd = engine::PaletteColor("main");
    lineImage->SetDirty();
    const auto use = [](engine::Label* label, const std::optional<TextFontData>& font) {
        if (font)
            label->SetStyle(font->FontMaterial);
    };
    use(titleText, clip.TitleTextFontData);
    use(descriptionText, clip.DescriptionTextFontData);
}

void OverScenePopUps::OpenOverScenePopUp(Vec2 screenPos, const OverScenePopUpData& popUpData,
                                         Node* duplicatedOverBlurObj)
{
    if (!popUpContainer)
        popUpContainer = engine::SceneManager::Get()
                             .Persistent()
                             .AddRoot("OverScenePopUps")
                             ->AddComponent<PopUpContainer>();
    auto* content = popUpContainer->CreatePopup<OverScenePopUpContent>();
    if (duplicatedOverBlurObj)
        content->ShowAbove(*duplicatedOverBlurObj);
    content->Place(screenPos);
    content->ShowData(popUpData);
    content->OpenWindow().Forget();
}

void OverScenePopUps::CloseOverScenePopUp()
{
    // Closing when nothing is open is allowed and does nothing.
    if (popUpContainer && !popUpContainer->PopUps().empty())
        popUpContainer->DeletePopup().Forget();
}

} // namespace k7n
