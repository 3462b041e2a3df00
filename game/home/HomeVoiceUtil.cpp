/*
 * Chooses what a character says at home and remembers how far he has come. GetHomeVoiceIndex tells
 * which of two should speak, and GetHomeVoiceInfo then picks the line. For that it stores the
 * characters, card and type in members which the helpers read, and lets GoRound try one kind after
 * another through CheckVoice. The Take methods write the chosen line into homeVoiceInfo and report
 * how many lines the kind has, from which GoRound works out the place to save. Places are saved
 * under a key for each round, while bags and lastSaid live in this object.
 */
#include "game/home/HomeVoiceUtil.h"

#include "client/frame/AssetNames.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/master/SystemTables.h"
#include "client/user/UserData.h"
#include "engine/device/Phone.h"
#include "engine/math/Random.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/System.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Profile.h"

#include <algorithm>

namespace k7n {

namespace {

constexpr std::string_view GreetedKey = "home_voice_is_greeting"; ///< The title screen removes it.

// A key for comparing dates, not a count of days: 5 March gives 305 and 31 December 1231. Order
// and equality hold, differences mean nothing.
int DayOfYear(int month, int day)
{
    return month * 100 + day;
}
int DayOfYear(engine::DateTime date)
{
    return DayOfYear(date.Month(), date.Day());
}

// Characters and cards share one type for targets, so their numbers can coincide. Each search must
// also name the matching HomeVoiceTypeCode.
HomeVoiceTargetId TargetOf(CharacterId character)
{
    return static_cast<HomeVoiceTargetId>(character);
}
HomeVoiceTargetId TargetOf(CharacterCardId card)
{
    return static_cast<HomeVoiceTargetId>(card);
}

// Counts on the order of the enum: whatever lies between these two values is looked for in the
// anniversary cue sheet.
bool IsAnniversaryVoice(HomeVoiceCategory category)
{
    return category >= HomeVoiceCategory::UserBirthDay && category <= HomeVoiceCategory::LimitedOther;
}

} // namespace

bool IsInSeason(const MstSeason& season, engine::DateTime today)
{
    const int start = DayOfYear(season.StartMonth, season.StartDay);
    const int end = DayOfYear(season.EndMonth, season.EndDay);
    const int day = DayOfYear(today);
    // Both ends belong to the season. From 1 December to 28 February, start is 1201 and end 228:
    // 15 January (115) passes by the end, 10 June (610) fails both tests.
    return start <= end ? start <= day && day <= end : start <= day || day <= end;
}

HomeVoiceUtil::Round HomeVoiceUtil::CurrentRound()
{
    // It is the presence of the key that counts, not its value: GetHomeVoiceInfo stores 0 there to
    // end the greeting round.
    return {.isGreeting = !Util::CheckPP(GreetedKey)};
}

CharacterId HomeVoiceUtil::CharacterOf(CharacterCardId card) const
{
    return card == CharacterCardId{} ? CharacterId{}
                                     : table->MstCharacterCardTable->FindByCharacterCardId(card).CharacterId;
}

// A character's first three cards are numbered so that his model also speaks for them.
std::vector<CharacterCardId> HomeVoiceUtil::GetDefaultCardList(CharacterCardId card,
                                                               HomeSettingTypeCode type) const
{
    const auto cast = static_cast<std::uint32_t>(
        std::ranges::count_if(table->MstCharacterTable->All(), [](const MstCharacter& character) {
            return character.CharacterGroupCode != CharacterGroupCode::Other;
        }));
    // Such a card speaks for itself alone, and is returned without asking whether the user owns
    // it.
    if (type != HomeSettingTypeCode::Model || static_cast<std::uint32_t>(card) > cast)
        return {card};
    std::vector<CharacterCardId> cards;
    for (std::uint32_t i = 0; i < 3; ++i) {
        // With a cast of 26 and character 5, the numbers are 5, 31 and 57. Cards the user lacks
        // are left out, so the list can be empty.
        const CharacterCardId id{static_cast<std::uint32_t>(CharacterOf(card)) + i * cast};
        if (userData->UserCharacterCardTable->FindById(id))
            cards.push_back(id);
    }
    return cards;
}

// These must cover the sheets SetLine can name for this character. CardVoices uses the same
// GetDefaultCardList, so the card sheets match if card and type are the same in both calls.
std::set<std::string> HomeVoiceUtil::GetCueSheetList(CharacterCardId card, HomeSettingTypeCode type)
{
    const CharacterId character = CharacterOf(card);
    std::set<std::string> sheets{Util::GetGeneralCharacterCueSheetName(character),
                                 Util::GetAnniversaryCharacterCueSheetName(character)};
    for (const CharacterCardId id : GetDefaultCardList(card, type))
        sheets.insert(Util::GetCardVoiceCueSheetName(id));
    return sheets;
}

int HomeVoiceUtil::GetHomeVoiceIndex(CharacterCardId firstCard, CharacterCardId secondCard)
{
    // Nothing is saved here, so this has to be asked before GetHomeVoiceInfo, which ends the
    // greeting round and moves the place on.
    const Round round = CurrentRound();
    const auto places = Util::LoadDict<CharacterId, Place>(round.Key());
    const auto placeOf = [&](CharacterCardId card) {
        const Place* place = places.Find(CharacterOf(card));
        return place ? *place : round.Start();
    };
    // Who is behind in his round has said less.
    const Place first = placeOf(firstCard);
    const Place second = placeOf(secondCard);
    // The result is 0 for the first and 1 for the second. Pairs compare by kind, then by index:
    // with the same kind and indexes 3 and 1, the second is behind and speaks.
    return first == second ? engine::Random::Common().Range(0, 2) : second < first;
}

HomeVoiceInfo HomeVoiceUtil::GetHomeVoiceInfo(HomeSettingTypeCode type, CharacterCardId firstCard,
                                              CharacterCardId secondCard)
{
    homeSettingType = type;
    card1 = firstCard;
    chara1 = CharacterOf(firstCard);
    chara2 = CharacterOf(secondCard);
    // Must be read before the key is saved in the next step, or the greeting round would be over
    // before it was used.
    const Round round = CurrentRound();
    Util::SaveInt(GreetedKey, 0);

    homeVoiceInfo = {};
    // A character without any voices gets an empty result, and his place stays as it was.
    if (!table->MstHomeVoiceTable
             ->FindByHomeVoiceTypeCodeAndHomeVoiceTargetId(HomeVoiceTypeCode::Character, TargetOf(chara1))
             .Any())
        return homeVoiceInfo;
    const auto blank = [](CharacterId character, CharacterCardId card) {
        HomeVoiceCueInfo line{.CharacterId = character, .CharacterCardId = card};
        if (character != CharacterId{})
            line.CueSheetName = Util::GetGeneralCharacterCueSheetName(character);
        return line;
    };
    homeVoiceInfo.HomeVoiceCueInfo1 = blank(chara1, firstCard);
    homeVoiceInfo.HomeVoiceCueInfo2 = blank(chara2, secondCard);
    // The greeting is set first as a fallback. If GoRound finds a special line for today, it
    // overwrites this one.
    if (round.isGreeting)
        SetGreeting(homeVoiceInfo.HomeVoiceCueInfo1);

    // A talk of two may begin with the other one; the place is that of who was asked.
    const CharacterId speaker = chara1;
    const Place place = Util::LoadDictValue(round.Key(), speaker, round.Start());
    // The line is chosen inside this call: GoRound fills homeVoiceInfo on the way and returns the
    // place for the next time.
    Util::SaveDictValue(round.Key(), speaker, GoRound(place, round.isGreeting));
    return homeVoiceInfo;
}

// Greetings

TimeDivisionId HomeVoiceUtil::GetTimeDivision() const
{
    // The greeting follows the clock of the phone, while birthdays and seasons go by the server's
    // time.
    return GetVoiceTimeDivision(*table, engine::Phone::Get().system->LocalTime());
}

void HomeVoiceUtil::SetGreeting(HomeVoiceCueInfo& line) const
{
    const Voices greetings = VoicesOf(chara1, Category::Greeting);
    if (greetings.empty())
        return;
    // If no greeting fits the hour, the one with the lowest number is taken, so the result doesn't
    // depend on the order of the table.
    const auto fitting = std::ranges::find(greetings, GetTimeDivision(), &MstHomeVoice::TimeDivisionId);
    SetLine(line, fitting != greetings.end()
                      ? **fitting
                      : **std::ranges::min_element(greetings, {}, &MstHomeVoice::HomeVoiceNo));
}

// The round

HomeVoiceUtil::Category HomeVoiceUtil::After(Category category, bool isGreeting) const
{
    // Adding one gives the next kind, so the enum must have no gaps along the round. The ordinary
    // round starts over after NormalDuo; the greeting round doesn't, since GoRound stops it at
    // Greeting.
    if (!isGreeting && category >= Category::NormalDuo)
        return Category::UserBirthDay;
    return static_cast<Category>(static_cast<int>(category) + 1);
}

HomeVoiceUtil::Place HomeVoiceUtil::GoRound(Place place, bool isGreeting)
{
    auto [category, index] = place;
    // Once around: who has nothing to say in any of them stays silent.
    constexpr int categories = static_cast<int>(Category::NormalDuo);
    for (int i = 0; i <= categories && !(isGreeting && category >= Category::Greeting); ++i) {
        // There are three outcomes. A count above 0 means a line was said and the kind goes on, 0
        // means it was said and the kind is finished, and nothing means that the next kind is
        // tried at once.
        const std::optional<int> count = CheckVoice(category, index, isGreeting);
        if (count && *count > 0)
            return {category, index + 1};
        // Leaving a kind drops its bag, so that it starts with all its lines when the round comes
        // back to it.
        bags.erase({chara1, category});
        category = After(category, isGreeting);
        index = 0;
        if (count)
            break;
    }
    return {category, index};
}

// The kinds handled by default, such as Greeting itself, have nothing to take here; SetGreeting
// deals with that one.
std::optional<int> HomeVoiceUtil::CheckVoice(Category category, int index, bool isGreeting)
{
    switch (category) {
    case Category::UserBirthDay:
    case Category::CharacterBirthDayOfMine:
    case Category::CharacterBirthDayOfOthers:
        // One line tells it all.
        return TakeInOrder(Birthdays(category), index) ? std::optional(0) : std::nullopt;
    case Category::LimitedGreeting:
        return isGreeting ? TakeInOrder(LimitedVoices(category), index) : std::nullopt;
    case Category::LimitedOther:
        return TakeInOrder(LimitedVoices(category), index);
    case Category::LimitedSeason:
        return TakeInOrder(SeasonVoices(), index);
    case Category::Card:
        return isGreeting ? std::nullopt : TakeAtRandom(CardVoices(), index, category);
    case Category::NormalSolo:
        return TakeAtRandom(VoicesOf(chara1, category), index, category);
    case Category::NormalDuo:
        return TakeDuo();
    default:
        return std::nullopt;
    }
}

// What there is to say

HomeVoiceUtil::Voices HomeVoiceUtil::VoicesOf(CharacterId character, Category category) const
{
    // The pointers lead to rows of the master table. The bags and lastSaid keep them between calls
    // and compare them by address, so the rows must not move while this object lives.
    Voices voices;
    for (const MstHomeVoice& voice :
         table->MstHomeVoiceTable->FindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceCategory(
             HomeVoiceTypeCode::Character, TargetOf(character), category))
        voices.push_back(&voice);
    return voices;
}

HomeVoiceUtil::Voices HomeVoiceUtil::Birthdays(Category category) const
{
    const int today = DayOfYear(TimeManager::GetActualServerTime());
    const auto isToday = [&](const auto& person) {
        return DayOfYear(person.BirthMonth, person.BirthDay) == today;
    };
    Voices voices = VoicesOf(chara1, category);
    if (category == Category::UserBirthDay)
        return userData->ProfileInfo && isToday(*userData->ProfileInfo) ? voices : Voices();
    if (category == Category::CharacterBirthDayOfMine)
        return isToday(table->MstCharacterTable->FindByCharacterId(chara1)) ? voices : Voices();

    const auto others = table->MstCharacterTable->All();
    // If several others have their birthday today, the first in the table is celebrated and the
    // rest are passed over.
    const auto celebrated = std::ranges::find_if(others, [&](const MstCharacter& other) {
        return other.CharacterGroupCode != CharacterGroupCode::Other && other.CharacterId != chara1 &&
               isToday(other);
    });
    if (celebrated == others.end())
        return {};
    // The speaker's lines for others are told apart by the name inside the cue. The closing
    // underscore keeps a number from matching a longer one that begins with it.
    const std::string name = Util::ConvertFileName("vo_home_{0}_", (*celebrated).CharacterId);
    std::erase_if(voices, [&](const MstHomeVoice* voice) {
        return std::string_view(voice->VoiceCueName).find(name) == std::string_view::npos;
    });
    return voices;
}

HomeVoiceUtil::Voices HomeVoiceUtil::LimitedVoices(Category category) const
{
    Voices voices = VoicesOf(chara1, category);
    std::erase_if(voices, [&](const MstHomeVoice* voice) {
        const auto* period = table->MstCharacterHomeVoiceLimitedTable->TryFindByCharacterIdAndHomeVoiceNo(
            chara1, voice->HomeVoiceNo);
        // A line without a period of its own counts as not available, rather than as unlimited.
        return !period || !TimeManager::ValidTimeCheck(period->StartTime, period->EndTime);
    });
    return voices;
}

HomeVoiceUtil::Voices HomeVoiceUtil::SeasonVoices() const
{
    Voices voices;
    const engine::DateTime today = TimeManager::GetActualServerTime();
    // Seasons may overlap, and then the lines of each are added in turn. The saved index points
    // into this list, so its order has to stay the same between calls.
    for (const MstSeason& season : table->MstSeasonTable->All()) {
        if (!IsInSeason(season, today))
            continue;
        for (const auto& line : table->MstCharacterHomeVoiceSeasonTable->FindByCharacterId(chara1)) {
            const auto* voice =
                table->MstHomeVoiceTable->TryFindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceNo(
                    HomeVoiceTypeCode::Character, TargetOf(chara1), line.HomeVoiceNo);
            if (line.SeasonId == season.SeasonId && voice)
                voices.push_back(voice);
        }
    }
    return voices;
}

HomeVoiceUtil::Voices HomeVoiceUtil::CardVoices() const
{
    Voices voices;
    for (const CharacterCardId card : GetDefaultCardList(card1, homeSettingType)) {
        const auto info = userData->UserCharacterCardTable->FindById(card);
        // A card the user doesn't own counts as rank 0. With rank 2, the lines with key values 0,
        // 1 and 2 are open.
        const auto rank = info ? static_cast<std::uint32_t>(info->RevisionRank) : 0;
        for (const MstHomeVoice& voice :
             table->MstHomeVoiceTable->FindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceCategory(
                 HomeVoiceTypeCode::Card, TargetOf(card), Category::Card)) {
            if (voice.KeyTargetValue <= rank)
                voices.push_back(&voice);
        }
    }
    return voices;
}

// Taking a line

void HomeVoiceUtil::SetLine(HomeVoiceCueInfo& line, const MstHomeVoice& voice) const
{
    line.CueName = voice.VoiceCueName;
    line.HomeVoiceNo = voice.HomeVoiceNo;
    // A model can speak for several cards, so the card in the line is replaced by the one the
    // voice belongs to.
    if (voice.HomeVoiceTypeCode == HomeVoiceTypeCode::Card) {
        line.IsCardVoice = true;
        line.CharacterCardId = static_cast<CharacterCardId>(voice.HomeVoiceTargetId);
        line.CueSheetName = Util::GetCardVoiceCueSheetName(line.CharacterCardId);
        return;
    }
    line.CueSheetName = IsAnniversaryVoice(voice.HomeVoiceCategory)
                            ? Util::GetAnniversaryCharacterCueSheetName(line.CharacterId)
                            : Util::GetGeneralCharacterCueSheetName(line.CharacterId);
}

std::optional<int> HomeVoiceUtil::TakeInOrder(const Voices& voices, int index)
{
    // The skip below changes a local index, while GoRound adds one to the saved one. With A, B, C
    // and A said last, place 0 says B, place 1 skips B and says C, and place 2 skips C and ends
    // the kind.
    const MstHomeVoice*& last = lastSaid[chara1];
    // The round after a greeting begins with what the greeting may have ended with.
    if (index < static_cast<int>(voices.size()) && voices[static_cast<std::size_t>(index)] == last)
        ++index;
    if (index >= static_cast<int>(voices.size()))
        return std::nullopt;
    last = voices[static_cast<std::size_t>(index)];
    SetLine(homeVoiceInfo.HomeVoiceCueInfo1, *last);
    return static_cast<int>(voices.size());
}

std::optional<int> HomeVoiceUtil::TakeAtRandom(const Voices& voices, int index, Category category)
{
    // The index counts the draws, so a kind ends after as many lines as it has. Past this check
    // voices isn't empty, so neither is the bag after refilling.
    if (index >= static_cast<int>(voices.size()))
        return std::nullopt;
    Voices& bag = bags[{chara1, category}];
    const auto isGone = [&](const MstHomeVoice* voice) { return std::ranges::count(voices, voice) == 0; };
    std::erase_if(bag, isGone); // Another card, another rank.
    if (bag.empty())
        bag = voices;
    auto& random = engine::Random::Common();
    auto drawn = static_cast<std::size_t>(random.Range(0, static_cast<int>(bag.size())));
    const MstHomeVoice*& last = lastSaid[chara1];
    // Avoids saying the same line twice running: in a bag of three, 2 becomes 0. When it's the
    // only one left, it is said again.
    if (bag[drawn] == last)
        drawn = (drawn + 1) % bag.size();
    last = bag[drawn];
    SetLine(homeVoiceInfo.HomeVoiceCueInfo1, *last);
    bag.erase(bag.begin() + static_cast<std::ptrdiff_t>(drawn));
    return static_cast<int>(voices.size());
}

std::optional<int> HomeVoiceUtil::TakeDuo()
{
    if (chara2 == CharacterId{})
        return std::nullopt;
    const auto& duos = table->MstCharacterHomeVoiceDuoTable->All();
    const auto find = [&](CharacterId first, CharacterId second) {
        const auto found = std::ranges::find_if(duos, [&](const MstCharacterHomeVoiceDuo& duo) {
            return duo.CharacterId == first && duo.PartnerCharacterId == second;
        });
        return found == duos.end() ? nullptr : &*found;
    };
    HomeVoiceCueInfo& first = homeVoiceInfo.HomeVoiceCueInfo1;
    HomeVoiceCueInfo& second = homeVoiceInfo.HomeVoiceCueInfo2;
    // The table may list the pair in either order. If just the reverse is there, the partner has
    // the first word and goes into the first line.
    const MstCharacterHomeVoiceDuo* duo = find(chara1, chara2);
    if (!duo)
        duo = find(chara2, chara1);
    if (!duo)
        return std::nullopt;
    const auto voice = [&](CharacterId character, HomeVoiceNo number) {
        return table->MstHomeVoiceTable->TryFindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceNo(
            HomeVoiceTypeCode::Character, TargetOf(character), number);
    };
    const MstHomeVoice* word = voice(duo->CharacterId, duo->HomeVoiceNo);
    const MstHomeVoice* answer = voice(duo->PartnerCharacterId, duo->PartnerHomeVoiceNo);
    // Both lines are looked up before anything is written, so a talk with one half missing leaves
    // the result untouched.
    if (!word || !answer)
        return std::nullopt;
    // SetLine takes the cue sheet from the character in the line, so both characters have to be
    // set before it is called.
    first.CharacterId = duo->CharacterId;
    second.CharacterId = duo->PartnerCharacterId;
    homeVoiceInfo.PartnerVoiceStart = duo->PartnerVoiceStart;
    SetLine(first, *word);
    SetLine(second, *answer);
    // The talk is one piece, so 0 tells GoRound to move on to the next kind.
    return 0;
}

} // namespace k7n
