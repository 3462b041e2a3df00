/*
 * Builds small trees from template text, runs the staff timelines on them and checks what they do
 * to the nodes. The list timeline gets its targets from an IStaffList, played here by StaffList,
 * while the detail timeline finds its marks through the template. In both tests SetUp comes first,
 * then LoadTimeLine, then Play, and waiting lets the director move on.
 */
#include "client/media/StaffTimelines.h"

#include "schema/enums/Characters.h"
#include "tests/harness/AppTest.h"
#include "tests/media/Build.h"

using namespace k7n;
using namespace k7n::TimeLine;
using engine::CanvasGroup;
using engine::Node;

namespace {

/// Four entries, of which departments of three leave the last one out.
class StaffList final : public IStaffList
{
public:
    // Creates the nodes that the timeline will animate as children of the given one, which
    // therefore has to outlive this list.
    explicit StaffList(Node& parent) : arrows(parent.AddChild("Arrows")->AddComponent<CanvasGroup>())
    {
        note = parent.AddChild("Note")->AddComponent<engine::Label>();
        for (int i = 0; i < 4; ++i) {
            Node* entry = parent.AddChild("Entry");
            entries.push_back({.character = entry->AddComponent<engine::Image>(),
                               .group_1 = entry->AddChild("Shadow")->AddComponent<CanvasGroup>(),
                               .group_2 = entry->AddChild("Names")->AddComponent<CanvasGroup>(),
                               .line = entry->AddChild("Line"),
                               .name_Jp = entry->AddChild("NameJp"),
                               .name_En = entry->AddChild("NameEn")});
        }
    }
    std::vector<StaffListTracks> Tracks() const override { return entries; }
    CanvasGroup* ArrowGroup() const override { return arrows; }
    engine::Label* AnnortionText() const override { return note; }
    CharacterGroupCode CurrentGroup() const override { return group; }

    // Tests change this directly to turn to another department; the same value is handed to
    // LoadTimeLine.
    CharacterGroupCode group = CharacterGroupCode::MainOffice;
    std::vector<StaffListTracks> entries;
    CanvasGroup* arrows;
    engine::Label* note;
};

class StaffTimelinesTest : public AppTest
{
protected:
    Node* screen = app.Scenes().Persistent().AddRoot("Screen");
};

TEST_F(StaffTimelinesTest, AListPageComesInAndLeavesOnlyWhenItIsTold)
{
    Node* node = Build(R"(<template><node name="List">
            <Director/>
            <StaffListTimeLineController _director="." fadeOutCurtain="FadeOutCurtain"
                _timeLineDatas="StaffList-Animation_Start, StaffList-Animation_In_3, StaffList-Animation_In_4, StaffList-Animation_Out"/>
            <node name="FadeOutCurtain"><CanvasGroup/></node>
        </node></template>)",
                       screen);
    auto* timeline = node->Get<StaffListTimeLineController>();
    auto* curtain = node->Find("FadeOutCurtain")->Get<CanvasGroup>();
    const auto list = engine::New<StaffList>(*node);
    timeline->SetUp(list.Get());

    timeline->LoadTimeLine(TimeLineAssetType::Start, list->group);
    timeline->Play().Forget();
    // Neither 0 nor 1, the value serves as a mark: if it is still there later, the timeline has
    // not touched the fourth entry.
    list->entries[3].group_1->SetAlpha(0.5F);
    Wait(0.1);
    // Shortly after the start the entries are still fading in.
    EXPECT_LT(list->entries[0].group_1->Alpha(), 0.5F);
    Wait(2);
    for (const int shown : {0, 1, 2})
        EXPECT_EQ(list->entries[static_cast<std::size_t>(shown)].group_1->Alpha(), 1);
    EXPECT_EQ(list->entries[3].group_1->Alpha(), 0.5F) << "there is no fourth one in this department";
    EXPECT_EQ(list->arrows->Alpha(), 1);
    EXPECT_EQ(curtain->Alpha(), 1) << "the page stays until somebody turns it";

    // Nothing is loaded in between: once the page has come in, the next Play takes it out and
    // draws the curtain down to 0.
    timeline->Play().Forget();
    Wait(0.5);
    EXPECT_EQ(curtain->Alpha(), 0);

    list->group = CharacterGroupCode::SimulationDept;
    timeline->LoadTimeLine(TimeLineAssetType::In_4, list->group);
    // Loading alone already brings the curtain back, before a frame has run.
    EXPECT_EQ(curtain->Alpha(), 1);
    timeline->Play().Forget();
    Wait(1);
    // This department has four entries, so the one left at 0.5 before is now faded in as well.
    EXPECT_EQ(list->entries[3].group_1->Alpha(), 1);
}

TEST_F(StaffTimelinesTest, AProfilesBandIsAsWideAsItsSlogan)
{
    Node* node = Build(R"(<template><node name="Profile">
            <Director/>
            <StaffDetailTimeLineController _director="." _timeLineDatas="StaffDetail">
                <staffDetailTrackAsset slogan_Image_End="Mark1"/>
                <staffDetailTrackAsset slogan_Image_End="Mark2"/>
            </StaffDetailTimeLineController>
            <node name="Mark1"><Image/></node>
            <node name="Mark2"><Image/></node>
        </node></template>)",
                       screen);
    engine::TakeMissingFields(); // Only two of its tracks are looked at.
    auto* timeline = node->Get<StaffDetailTimeLineController>();
    auto* director = node->Get<engine::Director>();
    timeline->SetUp();
    // The slogan has ten characters and its band comes out 300 wide, so thirty for each. Loading
    // writes that width into the clips, which is why they can be checked before Play.
    timeline->LoadTimeLine(StaffDetailTimeLineAssetType::Main, "十文字のスローガンだ", nullptr);
    const auto clip = [&](const char* track, const char* name) {
        return *director->FindTrack(track)->FindClip(name);
    };
    for (const std::string slot : {"1", "2"}) {
        const std::string start = "slogan_Rect_Start_" + slot;
        const std::string end = "slogan_Rect_End_" + slot;
        // The band opens to the full width, keeps it through the first end clip and closes to 0 in
        // the second. Where one clip ends the next must begin, or the band would jump.
        EXPECT_EQ(clip(start.c_str(), (start + "_2").c_str()).EndSize().x, 300);
        EXPECT_EQ(clip(end.c_str(), (end + "_1").c_str()).StartSize().x, 300);
        EXPECT_EQ(clip(end.c_str(), (end + "_1").c_str()).EndSize().x, 300);
        EXPECT_EQ(clip(end.c_str(), (end + "_2").c_str()).StartSize().x, 300);
        EXPECT_EQ(clip(end.c_str(), (end + "_2").c_str()).EndSize().x, 0);
        // The mark stands at the end of the band, so its position equals the width.
        EXPECT_EQ(node->Find("Mark" + slot)->LocalPosition().x, 300);
    }

    timeline->Play().Forget();
    Wait(0.5);
    EXPECT_NEAR(director->Time(), 0.5, 0.05);
    // The reset is not awaited, so the short wait gives it time. Afterwards the time is still 0,
    // which shows that the director has stopped, and the marks have left the slogan's width for
    // their places at rest.
    timeline->ResetTimeLine(true).Forget();
    Wait(0.1);
    EXPECT_EQ(director->Time(), 0);
    EXPECT_FLOAT_EQ(node->Find("Mark1")->LocalPosition().x, 53.8F);
    EXPECT_FLOAT_EQ(node->Find("Mark2")->LocalPosition().x, 52);
}

} // namespace
