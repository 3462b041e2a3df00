#pragma once

#include "client/frame/services/Home.h"
#include "engine/core/DateTime.h"
#include "engine/core/Dictionary.h"
#include "schema/master/Voices.h"

#include <map>
#include <optional>
#include <string_view>

namespace k7n {

class ITable;
class IUserData;
struct MstSeason;

/// Whether a day lies in a season, which may go on over the end of the year.
bool IsInSeason(const MstSeason& season, engine::DateTime today);

/// Each character goes round through the kinds of lines: birthdays, what is only said these days, the season,
/// what belongs to the cards, this and that, a talk of two. His place is kept, so that nobody begins anew
/// each time. What is said at the first visit of a day has a round of its own, which ends with a greeting.
class HomeVoiceUtil final : public IHomeVoiceUtil
{
public:
    std::set<std::string> GetCueSheetList(CharacterCardId card, HomeSettingTypeCode type) override;
    int GetHomeVoiceIndex(CharacterCardId card1, CharacterCardId card2) override;
    HomeVoiceInfo GetHomeVoiceInfo(HomeSettingTypeCode type, CharacterCardId card1,
                                   CharacterCardId card2) override;

private:
    using Category = HomeVoiceCategory;
    using Voices = std::vector<const MstHomeVoice*>;
    /// The kind that comes next, and how many of its lines were said.
    using Place = std::pair<Category, std::int32_t>;
    using Places = engine::Dictionary<CharacterId, Place>;
    /// The round that is under way.
    struct Round
    {
        bool isGreeting = false;
        std::string_view Key() const
        {
            return isGreeting ? "home_played_voice_greeting" : "home_played_voice";
        }
        Place Start() const { return {isGreeting ? Category::ComebackLLogin : Category::UserBirthDay, 0}; }
    };
    static Round CurrentRound();

    CharacterId CharacterOf(CharacterCardId card) const;
    std::vector<CharacterCardId> GetDefaultCardList(CharacterCardId card, HomeSettingTypeCode type) const;
    TimeDivisionId GetTimeDivision() const;
    void SetGreeting(HomeVoiceCueInfo& line) const;
    Place GoRound(Place place, bool isGreeting);
    Category After(Category category, bool isGreeting) const;
    /// How many lines of that kind there are, after one was taken; none when it has nothing to say now.
    std::optional<int> CheckVoice(Category category, int index, bool isGreeting);

    Voices VoicesOf(CharacterId character, Category category) const;
    Voices Birthdays(Category category) const;
    Voices LimitedVoices(Category category) const;
    Voices SeasonVoices() const;
    Voices CardVoices() const;
    std::optional<int> TakeInOrder(const Voices& voices, int index);
    std::optional<int> TakeAtRandom(const Voices& voices, int index, Category category);
    std::optional<int> TakeDuo();
    void SetLine(HomeVoiceCueInfo& line, const MstHomeVoice& voice) const;

    Inject<ITable> table;
    Inject<IUserData> userData;

    // The choice that is being made.
    CharacterId chara1{};
    CharacterId chara2{};
    CharacterCardId card1{};
    HomeSettingTypeCode homeSettingType{};
    HomeVoiceInfo homeVoiceInfo;

    /// What is left to say in a random order.
    std::map<std::pair<CharacterId, Category>, Voices> bags;
    std::map<CharacterId, const MstHomeVoice*> lastSaid;
};

} // namespace k7n
