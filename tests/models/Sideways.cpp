/*
 * Checks how a puppet on the sideways stage answers to its zoom slider and to fingers on its area.
 * The fixture places the puppet, hands it to the move controller together with its face distance,
 * and waits a moment before a test begins. The tests then move the slider or send pointers and
 * compare the puppet's place with the one worked out.
 */
#include "client/models/PuppetSidewaysPuppetMoveController.h"
#include "client/ui/Sliders.h"
#include "engine/scene/Templates.h"
#include "tests/models/ModelTest.h"

namespace k7n {
namespace {

class SidewaysTest : public ModelTest
{
protected:
    SidewaysTest()
    {
        engine::Node* stage = engine::Instantiate("puppetSidewaysStage", screen);
        const auto* faces =
            engine::Instantiate("puppetFaceDistances", screen)->Get<PuppetFaceDistanceFromCenterData>();
        puppet = Make("akane_1", {-400, 0}, PuppetScene::Sideways, true);
        puppet->Fade(1, 0);
        mover = stage->Get<PuppetSidewaysPuppetMoveController>();
        face = faces->GetDistanceByCharacterId(CharacterId{1});
        mover->Init(puppet, face);
        slider = stage->GetInChildren<DraggableRangeSlider>();
        Wait(0.1);
    }
    // Dividing by the world factor gives the units in which Make() was told -400, so the two can
    // be compared.
    engine::Vec2 Place() const { return puppet->GetLocalPos() / manager->WorldFactor(); }

    PuppetController* puppet;
    PuppetSidewaysPuppetMoveController* mover;
    DraggableRangeSlider* slider;
    float face;
};

TEST_F(SidewaysTest, ZoomsAboutTheFace)
{
    EXPECT_EQ(slider->Value(), 1);
    EXPECT_EQ(slider->MaxValue(), 1.5F);
    const engine::Node& model = puppet->GetPuppet()->GetNode();
    const float size = model.Scale().x;
    // Taken before the zoom: at 1.5 this distance has to grow by half while the point at -400 +
    // face stays.
    const float toThroat = Place().x - (-400 + face);
    slider->SetValue(1.5F);
    EXPECT_NEAR(Place().x, -400 + face + toThroat * 1.5F, 0.5F);
    EXPECT_FLOAT_EQ(model.Scale().x, size * 1.5F);
    Screenshot("zoomed");
}

TEST_F(SidewaysTest, IsDraggedWithinItsArea)
{
    Drag("Area", {120, -60});
    EXPECT_NEAR(Place().x, -280, 1);
    EXPECT_NEAR(Place().y, -60, 1);
    Drag("Area", {0, 440});
    // From -60, a drag of 440 would lead to 380; the border holds it at 250.
    EXPECT_NEAR(Place().y, 450 - 200, 1) << "it stops at the border";

    const engine::Vec2 before = Place();
    engine::Input& input = engine::Input::Get();
    input.SetMultiTouchEnabled(true);
    input.PointerDown(0, {800, 450});
    input.PointerDown(1, {900, 450});
    Wait(0.05);
    // Both fingers are down before one moves, or this would be an ordinary drag.
    input.PointerMove(0, {700, 450});
    Wait(0.05);
    EXPECT_EQ(Place(), before) << "two fingers hold it";
    input.PointerUp(0, {700, 450});
    input.PointerUp(1, {900, 450});
}

} // namespace
} // namespace k7n
