/*
 * Checks the widgets that show long or numbered texts: when a text scrolls, when a window appears
 * that has to be filled first, and which text a ribbon asks for. TextsOfTheTest stands behind
 * ITextUtil, so the widgets get whatever text the test sets, and asked keeps the last id they
 * wanted. Its long texts come three frames late, which makes a widget that does not wait for them
 * visible.
 */
#include "client/frame/TextUtil.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/ImportantSubjectsPopUp.h"
#include "client/ui/PopUpFrame.h"
#include "client/ui/TextWidgets.h"
#include "engine/ui/ScrollView.h"
#include "tests/gameui/UiFixture.h"

using namespace engine;
using namespace k7n;

namespace {

/// Master texts that are as long as the test wants.
class TextsOfTheTest : public ITextUtil
{
public:
    std::string text;
    int asked = 0;

    const std::map<int, TextFontData>& TextFontDataDict() const override { return fonts; }
    const TextFontData* GetFontMaterial(int) const override { return nullptr; }
    void SetLabelText(k7n::ITextUtil::Label* label, int textId) override
    {
        asked = textId;
        label->SetText(text);
    }
    // The replacements are ignored, but the id is still written down.
    void SetLabelText(k7n::ITextUtil::Label* label, int textId, Replacements) override
    {
        SetLabelText(label, textId);
    }
    std::string GetText(int) override { return text; }
    Vec2 GetTotalTextSize(const k7n::ITextUtil::Label*) override { return {}; }
    bool CheckAlertWords(std::span<const std::string>, TextType, Delegate<void()>) override { return false; }
    Task<> SetLabelLongText(k7n::ITextUtil::Label* label, int textId, int) override
    {
        co_await DelayFrames(3);
        SetLabelText(label, textId);
    }
    // Here the caller brings the text itself, so asked stays as it was.
    Task<> SetLabelLongText(k7n::ITextUtil::Label* label, std::string fullText, int) override
    {
        co_await DelayFrames(3);
        label->SetText(fullText);
    }

private:
    std::map<int, TextFontData> fonts;
};

// Lines(3) gives "1<br>2<br>3". A count below 1 still gives the first line.
std::string Lines(int count)
{
    std::string lines = "1";
    for (int i = 2; i <= count; ++i)
        lines += "<br>" + std::to_string(i);
    return lines;
}

struct TextTest : GameUiTest
{
    TextsOfTheTest* texts = nullptr;
    Node* screen = nullptr;

    TextTest()
    {
        // Registered before a screen is opened and under its own type too, so that the test can
        // set the text of the object that the widgets use.
        services->Register<TextsOfTheTest, TextsOfTheTest, ITextUtil>(Lifetime::Single);
        texts = &services->Resolve<TextsOfTheTest>();
        screen = OpenEmpty();
    }
};

} // namespace

TEST_F(TextTest, OnlyLongTextsScroll)
{
    auto* view = Make<LongTextScrollView>(screen, "longText");
    view->GetNode().SetSizeDelta({800, 400});
    auto& scroll = *view->GetNode().GetInChildren<ScrollView>();
    const auto fill = [&](int lines) {
        view->SetLongText(texts, 0, Lines(lines)).Forget();
        // Long enough for the three frames by which the text is late.
        Wait(0.2);
    };
    fill(12);
    EXPECT_FALSE(scroll.vertical);
    EXPECT_EQ(scroll.movementType, ScrollView::MovementType::Clamped);
    // One line more is the border: twelve lines stay still and clamped, thirteen scroll.
    fill(13);
    EXPECT_TRUE(scroll.vertical);
    EXPECT_EQ(scroll.movementType, ScrollView::MovementType::Elastic);
    fill(40);
    EXPECT_GT(scroll.content->Size().y, 1000);
    // A vertical position of 1 is the top.
    EXPECT_FLOAT_EQ(scroll.NormalizedPosition().y, 1) << "it begins with its beginning";
}

TEST_F(TextTest, ImportantSubjectsAreThereWhenTheirWindowOpens)
{
    auto* stack = screen->AddComponent<PopUpContainer>();
    texts->text = Lines(30);
    std::string order;
    const Ref<ImportantSubjectsPopUp> popUp = stack->CreatePopup<ImportantSubjectsPopUp>();
    // The Ref turns false once the pop-up is destroyed, so the text tells whether the callback ran
    // while it still existed.
    popUp->Open(engine::Lasting([&] { order += popUp ? "after closing" : "too late"; }));
    app.StepFrames(1);
    // One frame has passed, and the text needs three.
    EXPECT_FALSE(popUp->GetPopUpFrame()->PopUpCamera()->IsActiveAndEnabled()) << "not before it is filled";
    Wait(0.5);
    EXPECT_TRUE(popUp->GetRebuildData().IsOpened);
    EXPECT_EQ(texts->asked, 90300000);
    Screenshot("ImportantSubjects");
    // The second tap must not close it again: the callback would then have added its words twice.
    TapTwice("Close");
    Wait(0.6);
    EXPECT_EQ(order, "after closing");
    EXPECT_TRUE(stack->PopUps().empty());
    stack->CreatePopup<ImportantSubjectsPopUp>()->Open(); // Nobody waits for it.
    WaitFor("Close");
}

TEST_F(TextTest, RibbonsKnowTheirTexts)
{
    auto* stack = screen->AddComponent<PopUpContainer>();
    stack->CreatePopup<BlackRibbon>()->Init(BlackRibbonTextCode::SpinLock);
    // Checked without a frame in between, so Init has to ask for its text at once.
    EXPECT_EQ(texts->asked, 10000050);
    // A code without a text of its own gets a common one, 10800067, and no exception.
    stack->CreatePopup<BlackRibbon>()->Init(static_cast<BlackRibbonTextCode>(99));
    EXPECT_EQ(texts->asked, 10800067);
}
