#include "client/ui/icons/Companions.h"

#include "schema/messages/Home.h"
#include "tests/icons/IconsFixture.h"

using namespace k7n;

TEST_F(IconsTest, WhoIsAtHomeComesFirstAndThenColleagues)
{
    const auto one = [](std::uint32_t id, CharacterGroupCode group) {
        return MstCharacter{.CharacterId = CharacterId{id}, .CharacterGroupCode = group};
    };
    using enum CharacterGroupCode;
    Fill<MstCharacter>(services->Resolve<ITable>().MstCharacterTable,
                       {one(1, MainOffice), one(2, MainOffice), one(5, SimulationDept), one(13, WatchdogDept),
                        one(14, WatchdogDept)});
    services->Resolve<IUserData>().HomeSettingInfo = HomeSettingInfo{.LeftCharacterId = CharacterId{13}};
    const auto* companions = MakeIcon<Companions>("companions");
    const auto picture = [&](const char* place) {
        return companions->GetNode()
            .FindDeep(place)
            ->FindDeep("Picture")
            ->Get<engine::Image>()
            ->GetSprite()
            ->name;
    };
    EXPECT_EQ(picture("Left"), "characters/show_13");
    EXPECT_EQ(picture("Right"), "characters/cheer_14");
}
