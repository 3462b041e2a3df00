/*
 * Fills the game's list widgets with generated entries so that their behaviour can be watched.
 * Each test pairs an entry type with a cell that shows it and a list that creates or sizes such
 * cells, and a DebugScreen on top owns the data and the buttons. The screens change their own data
 * first and then hand it to the list, except for the observable collection, which its list was
 * given once at Init. Refresh follows where the counts in Status have changed.
 */
#include "client/ui/MainButton.h"
#include "client/ui/lists/AutoSwipeList.h"
#include "client/ui/lists/FadeInList.h"
#include "client/ui/lists/MultiSizeList.h"
#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/debug/DebugScreen.h"

#include <algorithm>

/// Screens that try out the lists with made-up entries.
namespace k7n::DebugMode {

// Entries that come up one after another, and close the gap where one is taken away

struct TestFadeInContentData
{
    int Index = 0;
    // std::erase and std::ranges::count below find entries by this comparison, so two entries with
    // the same Index are the same entry to them.
    bool operator==(const TestFadeInContentData&) const = default;
};

class TestFadeInContent : public LoopContentBase<TestFadeInContentData>
{
    COMPONENT(TestFadeInContent)

public:
    void Init(const Callbacks& funcList) override
    {
        // The first callback is the one that removes, so the list must be given at least one. info
        // is read at the tap and not copied here, so a cell that has been given another entry
        // removes the one it shows now.
        button->OnClick.Set(Bind(this, [this, remove = funcList.front()] { remove(info); }));
    }
    void ShowData() { indexText->SetText("Index: " + std::to_string(info.Index)); }

private:
    Ref<engine::Label> indexText;
    Ref<MainButton> button;
};
REGISTER_COMPONENT(TestFadeInContent, engine::Component, indexText, button)

class TestFadeInContentLoop
    : public ShowingList<FadeInContentLoopHorizontal<TestFadeInContentData>, TestFadeInContent>
{
    COMPONENT(TestFadeInContentLoop)
};
REGISTER_COMPONENT(TestFadeInContentLoop, FadeInContentLoopHorizontal<TestFadeInContentData>)

class TestFadeInContentLoopHorizontalSceneView : public DebugScreen
{
    COMPONENT(TestFadeInContentLoopHorizontalSceneView)

protected:
    void Build() override
    {
        testFadeInContentLoop->Init({}, {Bind(this, [this](const TestFadeInContentData& item) {
                                        // The entry leaves the screen's own data first, because
                                        // the shortened list is what ReduceContentInfo gets,
                                        // together with the entry that went.
                                        std::erase(entries, item);
                                        testFadeInContentLoop->ReduceContentInfo(entries, item).Forget();
                                        Refresh();
                                    })});
        const auto* index = &AddNumber("Index", 0);
        AddButton("そこまで動かす", [=, this] {
            const TestFadeInContentData wanted{index->Value()};
            // The entry may have been tapped away, or the number may never have existed. The list
            // is only asked to move to an entry it has.
            if (std::ranges::count(entries, wanted) == 0)
                return Say("指定したIndexのInfoが存在しません");
            testFadeInContentLoop->SetSpecifiedInfo(wanted);
        });
        AddButton("はじめから", [this] { Fill(); });
        // Init has to come first, since this already hands entries to the list.
        Fill();
    }
    std::string Status() override { return std::to_string(entries.size()) + "件。タップすると消えます。"; }

private:
    void Fill()
    {
        constexpr int Count = 30;
        // Cleared first, so that starting again gives the numbers 0 to 29 once, whatever was
        // removed before.
        entries.clear();
        for (int i = 0; i < Count; ++i)
            entries.push_back({i});
        testFadeInContentLoop->RefreshInfoList(entries, 0, false);
        Refresh();
    }

    Ref<TestFadeInContentLoop> testFadeInContentLoop;
    std::vector<TestFadeInContentData> entries;
};
REGISTER_COMPONENT(TestFadeInContentLoopHorizontalSceneView, DebugScreen, testFadeInContentLoop)

// Entries with heights of their own, in a list that is told all and in one that follows a collection

enum class MultiSizeContentLoopType
{
    SmallToBig,
    BigToSmall,
    Constant,
    Random
};

struct TestMultiSizeContentData
{
    int Id = 0;
    MultiSizeContentLoopType Type{};

    float Height() const
    {
        switch (Type) {
        case MultiSizeContentLoopType::SmallToBig:
            // Grows by 10 with each entry: Id 0 is 10 high, Id 11 is 120.
            return static_cast<float>(Id * 10 + 10);
        case MultiSizeContentLoopType::BigToSmall:
            // Whole-number division: Id 0 gives 100, Id 2 gives 33 and Id 11 gives 8. Ids start at
            // 0, so the divisor is at least 1.
            return static_cast<float>(100 / (Id + 1));
        case MultiSizeContentLoopType::Constant:
            return 100;
        case MultiSizeContentLoopType::Random:
            // Not random but alternating, 60 for even and 120 for odd Ids, so each run looks
            // alike.
            return Id % 2 == 0 ? 60 : 120;
        }
        // Reached only by a value outside the enum.
        return 100;
    }
};

class TestMultiSizeContent : public MultiSizeLoopContentBase<TestMultiSizeContentData>
{
    COMPONENT(TestMultiSizeContent)

public:
    void SetSizeByInfo() override
    {
        idText->SetText(std::to_string(info.Id));
        // Keeps the width the cell has and takes only the height from the entry.
        SetSize({GetNode().Size().x, info.Height()});
    }

private:
    Ref<engine::Label> idText;
};
REGISTER_COMPONENT(TestMultiSizeContent, engine::Component, idText)

class TestMultiSizeContentLoopVertical : public MultiSizeContentLoopVertical<TestMultiSizeContentData>
{
    COMPONENT(TestMultiSizeContentLoopVertical)

protected:
    void ContentSetInfo(Content& item, const TestMultiSizeContentData&) override
    {
        // The unchecked cast holds only while the cells of this list are TestMultiSizeContent. The
        // cell sizes itself from its own info, which must therefore be set before this call.
        static_cast<TestMultiSizeContent&>(item).SetSizeByInfo();
    }
};
REGISTER_COMPONENT(TestMultiSizeContentLoopVertical, MultiSizeContentLoopVertical<TestMultiSizeContentData>)

class TestMultiSizeDynamicContentLoopVertical
    : public MultiSizeDynamicContentLoopVertical<TestMultiSizeContentData>
{
    COMPONENT(TestMultiSizeDynamicContentLoopVertical)

protected:
    void ContentSetInfo(Content& item, const TestMultiSizeContentData&) override
    {
        static_cast<TestMultiSizeContent&>(item).SetSizeByInfo();
    }
};
REGISTER_COMPONENT(TestMultiSizeDynamicContentLoopVertical,
                   MultiSizeDynamicContentLoopVertical<TestMultiSizeContentData>)

class TestMultiSizeContentLoopSceneView : public DebugScreen
{
    COMPONENT(TestMultiSizeContentLoopSceneView)

protected:
    void Build() override
    {
        plain->Init({});
        // Bound once: later changes go to the collection, while the plain list has to be given its
        // entries each time.
        dynamic->Init(observableCollection);
        const auto* count = &AddNumber("件数", 12);
        type = &AddChoice("高さ", {"だんだん高く", "だんだん低く", "同じ", "交互"});
        AddButton(
            "両方に並べる",
            [=, this] {
                // Both lists get the same entries. The plain one comes first, because the
                // collection then takes the vector by move and leaves nothing to rely on.
                std::vector<TestMultiSizeContentData> entries;
                for (int i = 0; i < count->Value(); ++i)
                    entries.push_back({i, Type()});
                plain->RefreshInfoList(entries);
                observableCollection.Set(std::move(entries));
                Refresh();
            },
            [=] { return count->IsWithin(0, 10000); });
        AddButton("右のリストに1つ足す", [this] {
            // The present size serves as the next Id, so after 0 to 11 comes 12. The height
            // follows the option chosen now, which may differ from that of the entries before it.
            observableCollection.Add({static_cast<int>(observableCollection.Items().size()), Type()});
            Refresh();
        });
    }
    std::string Status() override
    {
        // The left number is asked of the list itself, the right one of the collection that feeds
        // the other list.
        return "左 " + std::to_string(plain->InfoList().size()) + "件   右 " +
               std::to_string(observableCollection.Items().size()) + "件";
    }

private:
    MultiSizeContentLoopType Type() const { return static_cast<MultiSizeContentLoopType>(type->Value()); }

    engine::ObservableList<TestMultiSizeContentData> observableCollection;
    Ref<TestMultiSizeContentLoopVertical> plain;
    Ref<TestMultiSizeDynamicContentLoopVertical> dynamic;
    const DebugChoice* type = nullptr;
};
REGISTER_COMPONENT(TestMultiSizeContentLoopSceneView, DebugScreen, plain, dynamic)

// Banners that turn by themselves

class AutoBannerContent : public LoopContentBase<engine::Color>
{
    COMPONENT(AutoBannerContent)

public:
    // The entry is the colour itself, so there is no data type of its own for these banners.
    void ShowData() { image->SetColor(info); }

private:
    Ref<engine::BoxGraphic> image;
};
REGISTER_COMPONENT(AutoBannerContent, engine::Component, image)

class AutoBannerContentLoop
    : public ShowingList<AutoSwipePageContentLoopHorizontal<engine::Color>, AutoBannerContent>
{
    COMPONENT(AutoBannerContentLoop)
};
REGISTER_COMPONENT(AutoBannerContentLoop, AutoSwipePageContentLoopHorizontal<engine::Color>)

class AutoSwipeTestSceneView : public DebugScreen
{
    COMPONENT(AutoSwipeTestSceneView)

protected:
    void Build() override
    {
        // The colours aren't set in code. They are registered next to the list as a bound field
        // and have to be there before Build.
        swipeScrollContentLoop->Init(colors);
        AddButton("自動でめくる", [this] { swipeScrollContentLoop->OnReStart(); });
        AddButton("止める", [this] { swipeScrollContentLoop->OnClose(); });
        AddButton("すぐにめくる", [this] { swipeScrollContentLoop->SwipeNow(); });
    }

private:
    Ref<AutoBannerContentLoop> swipeScrollContentLoop;
    std::vector<engine::Color> colors;
};
REGISTER_COMPONENT(AutoSwipeTestSceneView, DebugScreen, swipeScrollContentLoop, colors)

} // namespace k7n::DebugMode
