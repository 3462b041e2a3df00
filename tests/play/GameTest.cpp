#include "tests/play/GameTest.h"

#include "client/frame/Settings.h"
#include "engine/io/Files.h"

namespace k7n {

GameTest::GameTest()
{
    Settings::Get().Read(engine::ContentPath("settings.json"));
    Settings::Get().UseServer(sandbox.Url());
}

GameTest::~GameTest() = default;

} // namespace k7n
