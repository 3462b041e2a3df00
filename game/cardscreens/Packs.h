#pragma once

#include "client/frame/packs/Cards.h"

/// The card screens share the names of their arguments with whoever opens them.
namespace k7n::CardScreens {

using Card::CardDetailsCostumeSceneDataPack;
using Card::CardDetailsSceneDataPack;
using Card::CardEnhanceSceneDataPack;
using Card::CardFullScreenSceneDataPack;
using Card::CardListSceneDataPack;
using Card::CardSelectorLayout;
using Card::CardSelectorSceneDataPack;
using Card::CardSelectorSceneHeaderTextType;
using Card::CardSortFilterSceneDataPack;
using Card::FilterType;
using Card::ICardSortFilterUpdater;
using Card::OpenTabType;
using Card::SortFilterWinType;
using Card::SortType;
using Card::WaittingRoomSceneDataPack;

} // namespace k7n::CardScreens
