/*
 * Declares the service that wipes a player from this device, either completely with DeleteUser or,
 * with ForgetPlayer, just the records and caches; the volumes are reset only in the complete case.
 */
#pragma once

#include "client/frame/services/TutorialUtil.h"

namespace k7n {

class AudioManager;
class ICardLists;
class IMusicUtil;
class IParamUtil;
class IResultUtil;
class IStoryUtil;
class IUserData;

class DeleteUserUtil final : public IDeleteUserUtil
{
public:
    void DeleteUser() override;
    void ForgetPlayer() override;

private:
    void ResetVolumes();

    Inject<AudioManager> audio;
    Inject<ICardLists> cardLists;
    Inject<IMusicUtil> musicUtil;
    Inject<IParamUtil> paramUtil;
    Inject<IResultUtil> resultUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<IUserData> userData;
};

} // namespace k7n
