#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Home.h"

#include <set>
#include <string>
#include <vector>

namespace k7n {

/// What one character says on the home screen.
struct HomeVoiceCueInfo
{
    k7n::CharacterId CharacterId{};
    k7n::CharacterCardId CharacterCardId{};
    k7n::HomeVoiceNo HomeVoiceNo{};
    std::string CueSheetName;
    std::string CueName; ///< Empty for nothing to say.
    bool IsCardVoice = false;
};
struct HomeVoiceInfo
{
    HomeVoiceCueInfo HomeVoiceCueInfo1;
    HomeVoiceCueInfo HomeVoiceCueInfo2; ///< The partner's answer, if there is one.
    double PartnerVoiceStart = 0;       ///< In seconds after the first line began.
};

/// Chooses what the characters on the home screen say. Each goes through all that he has to say: birthdays,
/// seasons, what belongs to the card, talks of two.
class IHomeVoiceUtil : public engine::Object
{
public:
    /// The sounds that a card's character needs.
    virtual std::set<std::string> GetCueSheetList(CharacterCardId, HomeSettingTypeCode) = 0;
    /// Which of two speaks next: 0 or 1.
    virtual int GetHomeVoiceIndex(CharacterCardId card1, CharacterCardId card2) = 0;
    /// The next line of the first one. The second is 0 when nobody else is there.
    virtual HomeVoiceInfo GetHomeVoiceInfo(HomeSettingTypeCode, CharacterCardId card1,
                                           CharacterCardId card2) = 0;
};

class IBackgroundUtil : public engine::Object
{
public:
    // Fetches ahead: the backgrounds that the player has, with their light; the pictures of cards, and their
    // moving ones; models.
    virtual Task<> BackgroundResourceLoad() = 0;
    virtual Task<> LiveClipResourceLoad(std::vector<CharacterCardId> cardList) = 0;
    virtual Task<> PuppetResourceLoad(std::vector<std::string> puppetList) = 0;

    // Pictures and light are those of this time of the day; empty when there are none.
    virtual std::string GetHomeBackgroundFileName(BackgroundId) = 0;
    virtual std::string GetHomeBackgroundFileName(BackgroundDetailId) = 0;
    virtual std::string GetHomeLightingFileName(BackgroundId) = 0;
    virtual std::string GetHomeBackgroundIconFileName(BackgroundId) = 0;
    /// With `isSetFormat` within its caption.
    virtual std::string GetHomeBackgroundName(BackgroundId, bool isSetFormat) = 0;
};

} // namespace k7n
