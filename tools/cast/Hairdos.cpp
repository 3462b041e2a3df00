/*
 * Turns the record of one person into a hairdo by asking for each key.
 */
#include "tools/cast/Hairdos.h"

#include "tools/cast/People.h"

namespace cast {

Hairdo HairdoOf(std::uint32_t id)
{
    const Person person = PersonOf(id);
    // C++20 demands that these names stand in the order in which Hairdo declares its fields, so a
    // field moved there must be moved here too.
    return {.behind = person.Text("behind"),
            .hangingBoth = person.Text("hangingBoth"),
            .hangingWidth = person.Number("hangingWidth", 30),
            .tufts = person.Text("tufts"),
            .tuftWidth = person.Number("tuftWidth", 56),
            .tail = person.Text("tail"),
            .tailWidth = person.Number("tailWidth", 42),
            .fringe = person.Text("fringe"),
            .sidesBoth = person.Text("sidesBoth"),
            .sideWidth = person.Number("sideWidth", 22),
            .stray = person.Text("stray"),
            .ribbon = person.Text("ribbon"),
            .flower = person.Text("flower")};
}

} // namespace cast
