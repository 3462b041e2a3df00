/*
 * Compares a list's view height with its content height each frame, and shows, replaces or lowers
 * a picture to suit the space left.
 */
#include "client/ui/lists/RoomBelow.h"

#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace k7n {

REGISTER_COMPONENT(RoomBelow, Component, list, company, instead, least)

void RoomBelow::LateUpdate()
{
    const float room = list->ViewRect().Size().y - list->content->Size().y;
    company->SetActive(room >= least);
    if (instead)
        instead->SetActive(room < least);
    // With 200 of room and a node 340 high the picture goes to -140; with 340 or more it stays at
    // 0.
    company->SetAnchoredPosition({0, std::min(room - GetNode().Size().y, 0.0F)});
}

} // namespace k7n
