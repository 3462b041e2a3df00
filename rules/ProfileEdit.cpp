/*
 * Carries a profile's editable parts both ways: PartsOf reads them out as a set of changes, and
 * Apply writes such a set back. Each part is taken or left as a whole, so within a part that is
 * present, empty fields overwrite too.
 */
#include "rules/ProfileEdit.h"

#include "schema/messages/Profile.h"
#include "schema/messages/PuzzleRecords.h"

#include <utility>

namespace k7n {

void Apply(const ProfileEditInParam& changes, ProfileInfo& profile)
{
    if (const auto& settings = changes.ProfileSettings) {
        profile.ProfileCharacterCardId = settings->ProfileCharacterCardId;
        profile.IsLiveClip = settings->IsLiveClip;
        profile.UserName = settings->UserName;
        profile.Comment = settings->Comment;
        // Copies of a profile share its results.
        auto results =
            profile.PuzzleAchievementInfo ? *profile.PuzzleAchievementInfo : PuzzleAchievementInfo{};
        // Only the character changes. The other results come along in the copy, which then
        // replaces the shared object instead of altering it.
        results.CharacterId = settings->PuzzleAchievementCharacterId;
        profile.PuzzleAchievementInfo = std::move(results);
    }
    if (changes.HonorSettings)
        profile.HonorId = changes.HonorSettings->HonorId;
    // The part itself is handed over here, not a field of it; a missing one doesn't clear the
    // pins.
    if (changes.PinSettings)
        profile.PinSettings = changes.PinSettings;
    if (changes.ProfilePublicSettings)
        profile.PrivateSettingCodes = changes.ProfilePublicSettings->PrivateSettingCodes;
    if (changes.ProfileBgmSettings)
        profile.MusicId = changes.ProfileBgmSettings->MusicId;
}

ProfileEditInParam PartsOf(const ProfileInfo& profile)
{
    // A profile may have no results, and then the character is the default one. Applied back, this
    // gives the profile a results object.
    const auto& results = profile.PuzzleAchievementInfo;
    return {
        .ProfileSettings =
            ProfileSettings{.ProfileCharacterCardId = profile.ProfileCharacterCardId,
                            .IsLiveClip = profile.IsLiveClip,
                            .UserName = profile.UserName,
                            .Comment = profile.Comment,
                            .PuzzleAchievementCharacterId = results ? results->CharacterId : CharacterId{}},
        .HonorSettings = HonorSettings{.HonorId = profile.HonorId},
        .PinSettings = profile.PinSettings,
        .ProfilePublicSettings = ProfilePublicSettings{.PrivateSettingCodes = profile.PrivateSettingCodes},
        .ProfileBgmSettings = ProfileBgmSettings{.MusicId = profile.MusicId}};
}

} // namespace k7n
