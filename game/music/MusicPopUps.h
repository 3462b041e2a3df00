/*
 * Declares two question pop-ups around songs: one asks before a download, the other presents songs
 * just obtained. Both get their data through one call, Open or Init, and take the caller's
 * reaction as an Action. The second holds a single picture as well as a vertical list, whose
 * entries are of the same content class as that picture.
 */
#pragma once

#include "client/frame/services/MusicUtil.h"
#include "client/ui/LatePicture.h"
#include "client/ui/QuestionPopUp.h"
#include "client/ui/lists/LoopList.h"

namespace engine {
// Declaring these is enough, because here they only stand inside Ref and Inject; a source file
// that calls them needs their headers.
class Label;
}

namespace k7n {
class IDownLoadUtil;
class ITextUtil;
class ITutorialUtil;
class ISceneLoader;
} // namespace k7n

namespace k7n::Jukebox {

/// Whether to download a song.
class MusicDownloadPopUp : public QuestionPopUp
{
    COMPONENT(MusicDownloadPopUp)

public:
    // Both arguments come by value, so a coroutine body keeps its own copies across its waits.
    Task<> Open(std::string filename, Action onClickOkButton);

private:
    Task<std::string> GetDownloadSize(std::string filename);

    Inject<ITextUtil> textUtil;
    Inject<IDownLoadUtil> downLoadUtil;
    Ref<engine::Label> downloadSizeText;
};

class PersonalSongUnlockImageContent : public LoopContentBase<MusicId>
{
    COMPONENT(PersonalSongUnlockImageContent)

public:
    void ShowData();

private:
    Ref<engine::Image> personalSongImage;
    Own<engine::Sprite> defaultImage;
    LatePicture picture;
};

class PersonalSongUnlockImageContentLoop
    : public ShowingList<ContentLoopVertical<MusicId>, PersonalSongUnlockImageContent>
{
    COMPONENT(PersonalSongUnlockImageContentLoop)
};

/// Shows the personal songs that the player has just got. After a mission he may go and listen.
class PersonalSongUnlockPopUp : public QuestionPopUp
{
    COMPONENT(PersonalSongUnlockPopUp)

public:
    void Init(std::vector<MusicId> musicIds, PersonalSongUnlockPopUpLayout layout, Action onClose);

private:
    Inject<ITextUtil> textUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<ISceneLoader> sceneLoader;
    Ref<engine::Label> descriptionText;
    Ref<engine::Node> buttonPuzzleMapArea;
    Ref<engine::Node> buttonJukeboxArea;
    Ref<MainButton> puzzleMapCloseButton;
    Ref<PersonalSongUnlockImageContent> personalSongUnlockImage;
    Ref<PersonalSongUnlockImageContentLoop> personalSongUnlockImageContentLoop;
};

} // namespace k7n::Jukebox
