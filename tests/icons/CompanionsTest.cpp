/*
 * Builds the companions icon twelve times for the same home setting and checks that the left
 * picture stays the chosen character while the right one changes.
 */
#include "client/ui/icons/Companions.h"

#include "schema/messages/Home.h"
#include "tests/icons/IconsFixture.h"

#include <set>

using namespace k7n;

TEST_F(IconsTest, WhoIsAtHomeComesFirstAndThenNotAlwaysTheSame)
{
    std::vector<MstCharacter> cast;
    for (const std::uint32_t id : {1, 2, 5, 13, 14})
        cast.push_back({.CharacterId = CharacterId{id}});
    Fill<MstCharacter>(services->Resolve<ITable>().MstCharacterTable, cast);
    services->Resolve<IUserData>().HomeSettingInfo = HomeSettingInfo{.LeftCharacterId = CharacterId{13}};
    std::set<std::string> others;
    // A single repeat proves nothing, so the names are gathered over twelve icons and two
    // different ones are enough.
    for (int time = 0; time < 12; ++time) {
        const auto* companions = MakeIcon<Companions>("companions");
        const auto picture = [&](const char* place) {
            const auto* node = companions->GetNode().FindDeep(place)->FindDeep("Picture");
            return node->Get<engine::Image>()->GetSprite()->name;
        };
        EXPECT_EQ(picture("Left"), "characters/show_13");
        // Character 13 already stands on the left.
        EXPECT_NE(picture("Right"), "characters/cheer_13");
        others.insert(picture("Right"));
    }
    EXPECT_GT(others.size(), 1U);
}
