#include "tests/evening/Evening.h"

#include "engine/anim/Missing.h"

#include <gmock/gmock.h>

namespace k7n {

TEST_F(Evening, ANewPlayerSeesTheWholeGame)
{
    Play();
    EXPECT_THAT(engine::TakeMissingAnimations(), testing::IsEmpty());
    // Some voices have several names.
    EXPECT_THAT(sandbox.FilesMadeLate(), testing::Each(testing::StartsWith("Musics/voice_")));
}

} // namespace k7n
