/*
 * Fills two pop-ups that ask a question about songs: one offers a download and names its size, the
 * other shows newly unlocked songs and leads to the jukebox. Both set their texts and pictures
 * first and then hand the action for the OK button to Open, so they appear complete. The first has
 * to wait for the asset list before it can do so.
 */
#include "game/music/MusicPopUps.h"

#include "client/assets/FileAssetListManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/packs/Menu.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "engine/text/Label.h"

#include <algorithm>

namespace k7n::Jukebox {

REGISTER_COMPONENT(MusicDownloadPopUp, QuestionPopUp, downloadSizeText)
REGISTER_COMPONENT(PersonalSongUnlockImageContent, LoopContent, personalSongImage, defaultImage)
REGISTER_COMPONENT(PersonalSongUnlockImageContentLoop, BasicLoopList)
REGISTER_COMPONENT(PersonalSongUnlockPopUp, QuestionPopUp, descriptionText, buttonPuzzleMapArea,
                   buttonJukeboxArea, puzzleMapCloseButton, personalSongUnlockImage,
                   personalSongUnlockImageContentLoop)

// Download

Task<> MusicDownloadPopUp::Open(std::string filename, Action onClickOkButton)
{
    // The file name is moved on, as it isn't needed after this. The pop-up opens only when the
    // size has come.
    const StringReplaceParam size[] = {{"{0}", co_await GetDownloadSize(std::move(filename))}};
    textUtil->SetLabelText(downloadSizeText, 90400004, size);
    QuestionPopUp::Open(std::move(onClickOkButton));
}

Task<std::string> MusicDownloadPopUp::GetDownloadSize(std::string filename)
{
    const auto catalogue = co_await FileAssetListManager::GetFileAssetList(false);
    // Stays empty if there is no catalogue or no entry of that name; the size is then worked out
    // from no files, and the pop-up opens all the same.
    std::vector<FileAssetList::Info> files;
    if (catalogue)
        std::ranges::copy_if(catalogue->Files(), std::back_inserter(files),
                             [&](const auto& info) { return info->filename == filename.c_str(); });
    co_return downLoadUtil->GetDownloadSizeDisplayText(DownloadSize(files));
}

// Unlocked songs

void PersonalSongUnlockImageContent::ShowData()
{
    picture.Show(personalSongImage.Get(), Util::GetPersonalSongUnlockImageFileName(info), defaultImage);
}

void PersonalSongUnlockPopUp::Init(std::vector<MusicId> musicIds, PersonalSongUnlockPopUpLayout layout,
                                   Action onClose)
{
    const bool isMission = layout == PersonalSongUnlockPopUpLayout::Mission;
    buttonPuzzleMapArea->SetActive(!isMission);
    buttonJukeboxArea->SetActive(isMission);
    puzzleMapCloseButton->OnClick.Set(Bind(this, &PersonalSongUnlockPopUp::Close));
    textUtil->SetLabelText(descriptionText, isMission ? 90400007 : 90400006);

    // Exactly one song gets the single picture. Any other number goes to the list, an empty one
    // included.
    const bool isOne = musicIds.size() == 1;
    personalSongUnlockImage->GetNode().SetActive(isOne);
    personalSongUnlockImageContentLoop->GetNode().SetActive(!isOne);
    if (isOne) {
        // The song has to be set first, since ShowData takes the picture's name from it.
        personalSongUnlockImage->SetInfo(musicIds.front());
        personalSongUnlockImage->ShowData();
    } else {
        personalSongUnlockImageContentLoop->Init(std::move(musicIds));
    }
    if (isMission)
        tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::PersonalSongUnlockPopUp, GetNode().Parent());
    // Also when the player has come from the jukebox: this one begins anew, with the new songs.
    Open(Lasting([loader = Ref(sceneLoader.Get()), tutorials = Ref(tutorialUtil.Get())] {
             loader
                 ->LoadSceneAsync("JukeboxTopScene", LoadSceneMode::Single,
                                  JukeboxTop::JukeboxTopSceneDataPack{
                                      tutorials->ShouldReadTutorialSlides(TutorialSlideCode::LyricsDisplay)})
                 .Forget();
         }),
         std::move(onClose));
}

} // namespace k7n::Jukebox
