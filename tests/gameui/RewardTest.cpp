/*
 * Checks which picture a reward icon shows for a kind of reward, and what it tells while a finger
 * rests on it. RewardTest registers its services before it makes the icon, because the icon takes
 * them from the container. Show fills the icon, Shown reads back which children are active, and
 * the balloon keeps the title it was given. One icon serves a whole test, so a later Show also
 * proves that the earlier picture has gone.
 */
#include "client/frame/OverScenePopUp.h"
#include "client/ui/icons/RewardIcons.h"
#include "client/user/RewardUtil.h"
#include "engine/draw/Image.h"
#include "schema/ITable.h"
#include "tests/gameui/UiFixture.h"

using namespace engine;
using namespace k7n;

namespace {

/// Tells each reward by its kind.
class RewardNames : public IRewardUtil
{
public:
    ReceiveDatas DirectRewardGroupIdToReceiveData(std::span<const DirectRewardGroupId>,
                                                  const RewardDisplay&) override
    {
        return {};
    }
    ReceiveDatas MstDirectRewardToReceiveData(std::span<const MstDirectReward* const>,
                                              const RewardDisplay&) override
    {
        return {};
    }
    ReceiveDatas PresentInfoToReceiveData(const Reward*, const RewardDisplay&) override { return {}; }
    std::string GetRewardName(RewardTypeCode, RewardTargetId) override { return {}; }
    // Puts the number of the kind into the title, so that a test can see which kind reached the
    // balloon: Honor comes out as "kind 6".
    std::pair<std::string, std::string> GetTitleAndDescription(RewardTypeCode kind, RewardTargetId) override
    {
        return {"kind " + std::to_string(static_cast<int>(kind)), "about it"};
    }
};

// Keeps nothing but the title; an empty one means that the balloon is closed or was never opened.
class Balloon : public IOverScenePopUp
{
public:
    std::string title;
    void OpenOverScenePopUp(Vec2, const OverScenePopUpData& data, Node*) override { title = data.Title; }
    void CloseOverScenePopUp() override { title.clear(); }
};

struct RewardTest : GameUiTest
{
    Balloon* balloon = nullptr;
    GeneralRewardContentIcon* icon = nullptr;

    RewardTest()
    {
        services->Register<RewardNames, RewardNames, IRewardUtil>(Lifetime::Single);
        // Registered under its own type too, so that the test can resolve the very object that the
        // icon opens through the interface.
        services->Register<Balloon, Balloon, IOverScenePopUp>(Lifetime::Single);
        services->Register<ITable>(Lifetime::Single);
        balloon = &services->Resolve<Balloon>();
        icon = Make<GeneralRewardContentIcon>(OpenEmpty(), "rewardIcon");
        app.StepFrames(1);
    }
    // Nobody awaits the task of SetIcon; the two frames let it finish before a test looks. An
    // exception has to come out of this call, as the last check of OneIconShowsAtATime relies on
    // it.
    void Show(RewardTypeCode kind, bool canTap = true, bool isSquare = true,
              ExtraRewardType extra = ExtraRewardType::None)
    {
        GeneralRewardContent content;
        content.RewardTypeCode = kind;
        content.ExtraRewardType = extra;
        icon->SetIcon<CardData>(content, canTap, {}, isSquare).Forget();
        app.StepFrames(2);
    }
    // Looks at direct children and their own active flag only, and leaves out "Missing". The
    // result is empty if no other child is active.
    std::vector<std::string> Shown() const
    {
        std::vector<std::string> names;
        for (const auto& child : icon->GetNode().Children()) {
            if (child->IsActiveSelf() && child->Name() != "Missing")
                names.push_back(child->Name());
        }
        return names;
    }
};

using Names = std::vector<std::string>;

} // namespace

TEST_F(RewardTest, OneIconShowsAtATime)
{
    Show(RewardTypeCode::Honor, true, false);
    EXPECT_EQ(Shown(), Names{"HonorButton"});
    EXPECT_EQ(icon->GetNode().SizeDelta(), (Vec2{266, 42})) << "the plate that profiles wear";
    EXPECT_FALSE(IsVisible("HonorFrame"));
    Show(RewardTypeCode::EventItem);
    EXPECT_EQ(Shown(), Names{"OtherIcon"});
    EXPECT_EQ(icon->GetNode().SizeDelta(), (Vec2{112, 112}));
    Show(RewardTypeCode::Honor);
    // The extra type wins over the kind: the same Honor that gave "HonorButton" now gives the
    // clip's button.
    Show(RewardTypeCode::Honor, true, true, ExtraRewardType::LiveClip);
    EXPECT_EQ(Shown(), Names{"LiveClipIconButton"});
    Show(RewardTypeCode::CostumeMini);
    EXPECT_EQ(Shown(), Names{"CostumeIcon"});
    EXPECT_TRUE(IsVisible("MiniBg")) << "the ground tells whose costume it is";
    Show(RewardTypeCode::CostumeModel);
    EXPECT_FALSE(IsVisible("MiniBg"));
    Show(RewardTypeCode::Pin);
    EXPECT_EQ(Shown(), Names{"PinIcon"});
    Show(RewardTypeCode::HomeBackground);
    EXPECT_EQ(Shown(), Names{"BackgroundIcon"});
    // A kind without a picture clears the icon and does not throw, unlike the extra type below.
    Show(static_cast<RewardTypeCode>(50));
    EXPECT_EQ(Shown(), Names());
    EXPECT_THROW(Show(RewardTypeCode::Item, true, true, static_cast<ExtraRewardType>(7)), std::out_of_range);
}

TEST_F(RewardTest, HeldItTellsWhatItIs)
{
    const auto hold = [this] {
        GameUiTest::Press(CenterOf(icon));
        Wait(0.4);
        // Copied before the release, which clears the title.
        const std::string seen = balloon->title;
        Release();
        EXPECT_EQ(balloon->title, "") << "only while it is held";
        return seen;
    };
    Show(RewardTypeCode::Honor);
    EXPECT_EQ(hold(), "kind 6");
    // The kind is the same as before, so it is canTap alone that keeps the balloon shut.
    Show(RewardTypeCode::Honor, false);
    EXPECT_EQ(hold(), "");
    Show(RewardTypeCode::Information);
    EXPECT_EQ(hold(), "");
}
