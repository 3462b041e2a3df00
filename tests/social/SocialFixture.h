/*
 * Brings the app to the point where the social tests begin. The constructor starts it with a fixed
 * clock, so that nothing depends on the day of the run, then logs in, and only then reports the
 * tutorials as done and sends the cheats, which act on the logged-in player.
 */
#pragma once

#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Friends.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Profile.h"
#include "tests/play/GameTest.h"

namespace k7n {

/// A player who owns everything, behind the tutorials.
class SocialTest : public GameTest
{
protected:
    explicit SocialTest(engine::App::Settings settings = {})
        : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 24, 12)}, std::move(settings))
    {
        Start("UiGallery");
        LogIn();
        Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
        for (const TutorialSlideCode code :
             {TutorialSlideCode::Profile, TutorialSlideCode::Friend, TutorialSlideCode::Jukebox})
            Service<ITutorialUtil>().PostTutorialSlideAPI(code).Forget();
        Send<CheatCharacterCardAPI>(CheatCharacterCardInParam{.CardGiveCount = 5, .IsAllCardComplete = true});
        Send<CheatHonorAPI>(CheatHonorInParam{.IsAllHonorComplete = true});
        Send<CheatPinAPI>(CheatPinInParam{.Count = 2, .IsAllPinComplete = true});
        Send<CheatMusicAPI>(CheatMusicInParam{.IsAllHonorComplete = true});
    }
    // Follows the pointer in the user data at each call, so a login must have filled it before.
    const ProfileInfo& Profile() { return *Service<IUserData>().ProfileInfo; }
    SceneLoaderManager& Openings() { return Service<SceneLoaderManager>(); }
};

} // namespace k7n
