#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Object.h"
#include "engine/math/Math.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Events.h"
#include "schema/enums/Home.h"
#include "schema/enums/Items.h"
#include "schema/enums/Shops.h"

#include <cstdint>
#include <string>

namespace k7n::Event {

using engine::DateTime;

/// Where an event stands in its life.
enum class EventStatus : std::int32_t
{
    BeforeStart = 0,
    Start = 1, ///< Announced, not yet playable.
    Open = 2,
    Aggregate = 3,
    Announcement = 4,
    End = 5
};

/// An event as screens show it.
struct EventData : engine::Object
{
    k7n::EventId EventId{};
    std::string Title;
    std::string BannerFileName;
    DateTime StartTime;
    DateTime AnnounceStartTime;
    DateTime openStartTime;
    DateTime aggregateStartTime;
    DateTime EndTime;
    EventFormat formatType{};
    // What only events of the format A have.
    ExchangeId exchangeId{};
    CharacterCardId cardId{};
    std::string bgFileName;
    std::string bgCharacterFileName;
    engine::Color accentColor;
    engine::Color mainColor;
    engine::Color spectrumColor;
    EventAType eventType_A{};
    ItemId eventPtItem{};
    ItemId eventStamina{};
    MusicCueId event_A_MusicCueId{};
};

} // namespace k7n::Event
