#include "tests/evening/Evening.h"

namespace k7n {

TEST_F(Evening, ANewPlayerSeesTheWholeGame)
{
    Play();
}

} // namespace k7n
