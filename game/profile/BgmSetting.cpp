/*
 * Lets the player pick the song for the profile and hear it at once. A tap on a row goes through
 * the loop's callback to Select, which moves currentMusicId, marks the matching song, redraws the
 * rows and starts PlayBgm. When the audio player is ready, PlayBgm hooks it to the spectrum of the
 * chosen row. Nothing is saved here: GetProfileBgmSettings only reports a choice that differs from
 * the saved profile.
 */
#include "client/frame/TextUtil.h"
#include "client/frame/services/MusicUtil.h"
#include "client/master/MusicTables.h"
#include "client/media/AudioSpectrum.h"
#include "client/ui/Sound.h"
#include "client/ui/TextScroll.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Loop.h"
#include "game/profile/ProfileSettings.h"
#include "schema/ITable.h"
#include "schema/master/Music.h"

#include <algorithm>

namespace k7n::Profile {

REGISTER_COMPONENT(BgmSettingContent, LoopContent, bgmButton, bgmTitleText, selectFrame, spectrum)
REGISTER_COMPONENT(BgmSettingContentLoop, ContentLoopVertical<Own<ProfileMusicData>>)
REGISTER_COMPONENT(ProfileBgmSetting, ProfileSettingItem, bgmSettingContentLoop)

// Rows

void BgmSettingContent::Init(const Callbacks& funcList)
{
    // Reads info at the tap and not now, so the handler stays right when the row is given other
    // data. funcList must hold a callback.
    bgmButton->OnClick.Set(Bind(this, [this, tap = funcList.front()] { tap(info); }));
    spectrum->SetColor(engine::Color::FromRgb(0x33FFCC));
}

void BgmSettingContent::ShowData()
{
    selectFrame->SetActive(info->IsSelect);
    spectrum->GetNode().SetActive(info->IsSelect);
    // The zero id is a choice of its own, with a fixed text; PlayBgm answers it with the home
    // music.
    bgmTitleText->SetText(info->MusicId == MusicId{} ? textUtil->GetText(10800069)
                                                     : MusicLine(*musicUtil, info->MusicId));
}

void BgmSettingContent::SetSoundPlayer(engine::AudioPlayer* player)
{
    spectrum->StopSoundPlayer();
    spectrum->SetSoundPlayer(player);
    spectrum->SetStrength(0).Forget();
    spectrum->SetStrength(5, 10).Forget();
}

BgmSettingContent* BgmSettingContentLoop::FindRow(MusicId music) const
{
    // Only the rows that Shown gives are searched, so a song in the list can still have none.
    const auto rows = Shown<BgmSettingContent>();
    const auto found =
        std::ranges::find(rows, music, [](const BgmSettingContent* row) { return row->info->MusicId; });
    return found == rows.end() ? nullptr : *found;
}

// The page

void ProfileBgmSetting::Initialize(const ProfileInfo& shown)
{
    currentMusicId = shown.MusicId;
    std::vector<Own<ProfileMusicData>> songs;
    for (const MstMusicOutGame* song : GetMusicOutGameList(*table, userData->UserMusicTable->GetAllData()))
        songs.push_back(engine::New<ProfileMusicData>(song->MusicId));
    for (const auto& song : songs)
        song->IsSelect = song->MusicId == currentMusicId;
    bgmSettingContentLoop->Init(std::move(songs), {Bind(this, &ProfileBgmSetting::Select)});
    // The player has chosen it before he was elsewhere. The screen below plays the saved one.
    if (currentMusicId != userData->ProfileInfo->MusicId)
        PlayBgm(false).Forget();
}

void ProfileBgmSetting::OnShowSettingContent()
{
    const auto& songs = bgmSettingContentLoop->InfoList();
    const auto chosen = std::ranges::find(songs, currentMusicId, &ProfileMusicData::MusicId);
    if (chosen != songs.end())
        bgmSettingContentLoop->SetSpecifiedInfo(*chosen);
    PlayBgm(false).Forget();
}

void ProfileBgmSetting::Select(const Own<ProfileMusicData>& music)
{
    constexpr double Pause = 0.7;
    const double now = engine::Loop::Get().UnscaledTime();
    // A tap at 10.0 locks until 10.7; one at 10.5 is dropped and does not lengthen the lock.
    if (now < lockedUntil)
        return;
    lockedUntil = now + Pause;
    // Has to be asked before currentMusicId changes. A second tap on the same song restarts it,
    // without the select sound.
    const bool isAgain = music->MusicId == currentMusicId;
    if (!isAgain)
        PlaySE(CommonSE::Select);
    currentMusicId = music->MusicId;
    for (const auto& song : bgmSettingContentLoop->InfoList())
        song->IsSelect = song->MusicId == currentMusicId;
    bgmSettingContentLoop->UpdateContentList();
    PlayBgm(isAgain).Forget();
}

/// The row that is chosen shows what sounds.
Task<> ProfileBgmSetting::PlayBgm(bool shouldRestart)
{
    // The choice may change during the wait. If A was asked for and B is chosen meanwhile, A's
    // player gets no row and the spectrum is left to B's call.
    const MusicId music = currentMusicId;
    const auto player = co_await (
        music == MusicId{} ? musicUtil->PlayHomeMusic()
                           : musicUtil->PlayMusicAudio(music, MusicOutType::Profile, {}, {}, shouldRestart));
    BgmSettingContent* row = music == currentMusicId ? bgmSettingContentLoop->FindRow(music) : nullptr;
    if (row && player)
        row->SetSoundPlayer(player);
}

engine::Shared<ProfileBgmSettings> ProfileBgmSetting::GetProfileBgmSettings() const
{
    // Null tells the caller that the choice equals the saved one.
    if (currentMusicId == userData->ProfileInfo->MusicId)
        return nullptr;
    return ProfileBgmSettings{.MusicId = currentMusicId};
}

} // namespace k7n::Profile
